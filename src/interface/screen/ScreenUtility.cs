using System;
using System.Collections.Generic;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>The size and shape of the picture, looked at once a frame. Those that listen hear of changes.</summary>
public static class ScreenUtility
{
    /// <summary>In inches across: what is below counts as small.</summary>
    public const float ThresholdSmall = 7.5f;

    // Width by height: from where on a screen counts as narrow or wide, and an upright one as tall or short.
    public const float ThresholdNarrow = 1.5f, ThresholdWide = 1.8888888f, ThresholdTall = 0.5294118f, ThresholdShort = 0.6666667f;

    private static readonly PerEngine<State> _state = new(static () => new State());

    /// <summary>The properties that have changed, while listeners are told.</summary>
    public static ChangedProperty StateChanges => Now.Changes;

    public static (int Width, int Height) ScreenSize
    {
        get
        {
            SingletonInit();
            return Now.Size;
        }
    }

    /// <summary>The part of the screen that no notch or system bar covers, in pixels from the lower left corner.</summary>
    public static Rect SafeArea
    {
        get
        {
            SingletonInit();
            return Now.LastSafeArea;
        }
    }

    /// <summary>How far that is from each edge of the screen, in pixels.</summary>
    public static (int Left, int Right, int Top, int Bottom) SafeOffset
    {
        get
        {
            SingletonInit();
            return Now.SafeOffset;
        }
    }

    /// <summary>Unknown until something else has been asked for.</summary>
    public static ScreenOrientation Orientation => Now.Orientation;

    private static State Now => _state.Current;

    /// <summary>Width by height.</summary>
    public static float ScreenAspect() => (float)ScreenSize.Width / ScreenSize.Height;

    public static bool IsNarrow() => ScreenAspect() <= ThresholdNarrow;

    public static bool IsWide() => ScreenAspect() >= ThresholdWide;

    public static bool IsTall() => ScreenAspect() <= ThresholdTall;

    public static bool IsShort() => ScreenAspect() >= ThresholdShort;

    public static bool IsSmall()
    {
        (float width, float height) = (ScreenSize.Width, ScreenSize.Height);
        return MathF.Sqrt(width * width + height * height) / Now.Density < ThresholdSmall;
    }

    public static bool IsLarge() => !IsSmall();

    /// <param name="invokeNow">Whether the action also runs at once.</param>
    /// <param name="forceFirst">Puts it behind the others, and not before them.</param>
    public static void RegisterScreenEvents(Action action, bool invokeNow = true, bool forceFirst = false)
    {
        SingletonInit();
        Now.Listeners.Insert(forceFirst ? Now.Listeners.Count : 0, action);
        if (invokeNow && Now.LastSize.Width != 0) action();
    }

    public static void UnScreenEvents(Action action) => Now.Listeners.Remove(action);

    /// <summary>Begins to look, once.</summary>
    public static void SingletonInit()
    {
        if (Now.IsLooking) return;
        Now.IsLooking = true;
        // After all updates, and before anything is laid out.
        Stage.Engine.Current.Steps.Add(FrameSlot.Tweens, int.MinValue, Look);
        Look();
    }

    private static void Look()
    {
        State now = Now;
        Rect safe = Screen.SafeArea;
        if (safe.Width == 0) return;
        now.Size = (Screen.Width, Screen.Height);
        now.Density = Screen.Density > 0 ? Screen.Density : 72;
        bool isWide = now.Size.Height < now.Size.Width;
        now.Orientation = (Screen.Orientation, isWide) switch
        {
            (ScreenOrientation.LandscapeRight, true) => ScreenOrientation.LandscapeRight,
            (ScreenOrientation.PortraitUpsideDown, false) => ScreenOrientation.PortraitUpsideDown,
            _ => isWide ? ScreenOrientation.LandscapeLeft : ScreenOrientation.Portrait,
        };
        if (now.Orientation != now.LastOrientation) now.Changes |= ChangedProperty.Orientation;
        if (now.Size != now.LastSize) now.Changes |= ChangedProperty.Size;
        if (safe != now.LastSafeArea) now.Changes |= ChangedProperty.SafeArea;
        if (now.Changes == ChangedProperty.None) return;
        (now.LastSize, now.LastOrientation, now.LastSafeArea) = (now.Size, now.Orientation, safe);
        now.SafeOffset = (Round(safe.X), Round(now.Size.Width - safe.Max.X), Round(now.Size.Height - safe.Max.Y), Round(safe.Y));
        Log.Info($"{Machine.Model} changed to {now.Orientation}, {now.Size} \n Safe Area:{safe} {now.SafeOffset}");
        foreach (Action listener in (Action[])[.. now.Listeners]) Guarded.Run(listener);
        now.Changes = ChangedProperty.None;

        static int Round(float pixels) => (int)MathF.Round(pixels);
    }

    [Flags]
    public enum ChangedProperty
    {
        None = 0,
        Orientation = 1,
        Size = 2,
        SafeArea = 4,
    }

    private sealed class State
    {
        public List<Action> Listeners { get; } = [];

        public bool IsLooking { get; set; }

        public ChangedProperty Changes { get; set; }

        public (int Width, int Height) Size { get; set; }

        public (int Width, int Height) LastSize { get; set; }

        public float Density { get; set; } = 72;

        public Rect LastSafeArea { get; set; }

        public (int Left, int Right, int Top, int Bottom) SafeOffset { get; set; }

        public ScreenOrientation Orientation { get; set; }

        public ScreenOrientation LastOrientation { get; set; }
    }
}
