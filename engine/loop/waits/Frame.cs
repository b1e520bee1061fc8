using System;

namespace Stage;

/// <summary>Awaits that end on the main thread in a later frame, in the order in which they began.</summary>
public static class Frame
{
    public static FrameAwait Next() => new(null);

    public static FrameAwait Count(int frames)
    {
        long due = Time.Frame + frames;
        return new FrameAwait(() => Time.Frame >= due);
    }

    public static FrameAwait End() => new(null);

    /// <summary>Scaled time.</summary>
    public static FrameAwait Seconds(float seconds)
    {
        float start = Time.Now;
        return new FrameAwait(() => Time.Now - start >= seconds);
    }

    public static FrameAwait RealSeconds(float seconds)
    {
        float start = Time.RealNow;
        return new FrameAwait(() => Time.RealNow - start >= seconds);
    }

    /// <summary>The condition is asked once a frame.</summary>
    public static FrameAwait Until(Func<bool> condition) => new(condition);

    /// <summary>Goes on in the thread pool.</summary>
    public static ThreadSwitch ToWorker() => new(false);

    /// <summary>Goes on in the main thread: at once where it runs there already.</summary>
    public static ThreadSwitch ToMain() => new(true);
}
