using CV.Core;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Lets scripts freeze the picture of the main camera. What lies above it goes on: a dialog, for one. Offered to stories.
/// </summary>
public class CVFrameGrabber : InspectableBehaviour, IEpisodePicture
{
    private static readonly ScriptMembers<CVFrameGrabber> _members = new ScriptMembers<CVFrameGrabber>()
        .Value("frame_captured", it => it.frameCaptured)
        .Function("frame_grab", it => it.FrameGrab);

    private static readonly PerEngine<Grab> _grab = new(static () => new Grab());

    /// <summary>Whether the last call asked for a frozen picture.</summary>
    [Authored(false)]
    public bool frameCaptured;

    protected override ScriptMembers Members => _members;

    public void FrameGrab(bool activate)
    {
        frameCaptured = activate;
        (_grab.Current.Hold.IsRunning, _grab.Current.Holder) = (activate, activate ? this : null);
    }

    public void Restore()
    {
        if (frameCaptured) FrameGrab(false);
    }

    /// <summary>Without it, no script could end the hold.</summary>
    protected override void WhenDestroyed()
    {
        if (frameCaptured && _grab.Current.Holder == this) FrameGrab(false);
    }

    private sealed class Grab
    {
        public FrameHold Hold { get; } = new(static camera => camera == Camera.Main);

        public CVFrameGrabber? Holder { get; set; }
    }
}
