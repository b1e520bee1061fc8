using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Freezes the picture of the first camera that draws. Cameras with a <see cref="CVFrameWatcher"/> freeze along with it.</summary>
public static class CVStickyFrameFeature
{
    private static readonly Stage.PerEngine<FrameHold> _hold = new(static () => new FrameHold(static _ => true));

    public static bool isRunning
    {
        get => Stage.Engine.Running is not null && _hold.Current.IsRunning;
        set
        {
            if (Stage.Engine.Running is not null) _hold.Current.IsRunning = value;
        }
    }
}

/// <summary>Holds the picture of its camera while frames are sticky, and a moment longer: until what comes next has been set up.</summary>
public class CVFrameWatcher : Stage.ScriptBehaviour, IImageHook, IEpisodePicture
{
    /// <summary>In frames.</summary>
    private const uint ResumeAfter = 30;

    private RenderTarget? _lastFrame;
    private uint _resumeDelay;

    public void WhenPictureDrawn(RenderTarget source, RenderTarget destination)
    {
        if (CVStickyFrameFeature.isRunning)
        {
            if (_lastFrame is null)
            {
                _lastFrame = new RenderTarget(source.Width, source.Height);
                _lastFrame.Copy(source);
            }
        }
        else if (_lastFrame is not null && ++_resumeDelay == ResumeAfter)
        {
            Restore();
        }

        destination.Copy(_lastFrame ?? source);
    }

    public void Restore()
    {
        _lastFrame?.DestroyNow();
        (_lastFrame, _resumeDelay) = (null, 0);
    }

    protected override void WhenDestroyed() => Restore();
}
