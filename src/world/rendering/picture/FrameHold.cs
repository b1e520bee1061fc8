using System;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Freezes what one camera shows: takes a frame, and draws it over all that follow until it is told to stop.</summary>
/// <param name="choose">Says of a camera for the player whether its picture is wanted. The first one of which that is true is held.</param>
public sealed class FrameHold(Func<Camera, bool> choose) : DrawFeature
{
    public enum States
    {
        kNone = 0,
        /// <summary>The next frame is taken.</summary>
        kCapture = 1,
        kRender = 2,
        /// <summary>The held picture ends with the next frame.</summary>
        kFinish = 3,
    }

    private Pass? _copyFrame, _copyBack;
    private Camera? _camera;
    private RenderTarget? _held;

    public States State { get; private set; }

    /// <summary>
    /// Whether a frame is held. It stays true until the first frame that is live again. Set while a frame is held, it takes another.
    /// </summary>
    public bool IsRunning
    {
        get => State != States.kNone;
        set
        {
            if (!value && State == States.kNone) return;
            State = value ? States.kCapture : States.kFinish;
            if (value && !All.Contains(this)) All.Add(this);
        }
    }

    public override void AddPasses(PassRequest request)
    {
        if (request.Camera.Purpose != CameraKind.Game) return;
        switch (State)
        {
            case States.kFinish:
                State = States.kNone;
                _held?.DestroyNow();
                (_held, _camera) = (null, null);
                // The features mustn't change now, while they are being asked.
                MainThread.Post(Leave);
                break;
            case States.kRender when request.Camera == _camera:
                request.Add(_copyBack ??= new Pass(this, takes: false));
                break;
            case States.kCapture when choose(request.Camera):
                _camera = request.Camera;
                request.Add(_copyFrame ??= new Pass(this, takes: true));
                State = States.kRender;
                break;
        }
    }

    private void Leave()
    {
        if (State == States.kNone) All.Remove(this);
    }

    /// <summary>Comes after everything that changes the picture, or that would work on a frozen one a second time.</summary>
    private sealed class Pass : DrawPass
    {
        private readonly FrameHold _hold;
        private readonly bool _takes;

        public Pass(FrameHold hold, bool takes) => (_hold, _takes, Event) = (hold, takes, Last);

        public override void Draw(Camera camera)
        {
            CommandBuffer commands = CommandBuffer.Take(_takes ? "CopyFramePass" : "PresentCopy");
            if (_takes)
            {
                (int width, int height) = (Math.Max(camera.PixelWidth, 1), Math.Max(camera.PixelHeight, 1));
                if (_hold._held is { IsAlive: true } held) held.Resize(width, height);
                else _hold._held = new RenderTarget(width, height);
                commands.Copy(TargetRef.Active, _hold._held);
            }
            else if (_hold._held is { IsAlive: true } held)
            {
                commands.Copy(held, TargetRef.Active);
            }

            commands.Run();
            commands.GiveBack();
        }
    }
}
