using System;
using System.Numerics;
using Silk.NET.OpenGL;
using Stage.Device;
using Stage.Platform;

namespace Stage.Drawing;

/// <summary>
/// The picture of each frame. All drawing goes into a target of the screen's own size; the window then shows it, scaled and
/// centred. So the picture doesn't depend on the window, and can be read back wherever the program runs. One that would be the same
/// isn't drawn again.
/// </summary>
public sealed class Display : IDisposable
{
    /// <summary>
    /// The orders of the steps that draw cameras and the overlay. A step between them draws above the scene and below the overlay.
    /// </summary>
    private const int CameraOrder = -1000, OverlayOrder = 1000;

    private readonly Engine _engine;
    private readonly IPlatform _platform;
    private readonly FrameSteps _steps;
    private readonly SceneDrawing _drawing;
    private readonly int _ownSteps;

    /// <summary>The picture that the window shows; null where that isn't known.</summary>
    private (ulong Scene, Rect Area, int Width, int Height)? _shown;

    private int _shownVersion;

    /// <summary>Hangs itself into the engine's frames, around everything else that draws.</summary>
    public Display(Engine engine)
    {
        (_engine, _platform, _steps) = (engine, engine.Platform, engine.Steps);
        Device = new GraphicsDevice(_platform.Graphics ?? throw new ArgumentException("Nothing can be drawn on this platform.", nameof(engine)));
        Target = new RenderTarget(Screen.Width, Screen.Height, depth: 24) { Name = "Screen" };
        _drawing = engine.Drawn.Drawing = new SceneDrawing(engine.Drawn, Device, Target);
        engine.Steps.Add(FrameSlot.Draw, int.MinValue, Begin);
        engine.Steps.Add(FrameSlot.Draw, CameraOrder, _drawing.DrawCameras);
        engine.Steps.Add(FrameSlot.Draw, OverlayOrder, _drawing.DrawOverlay);
        engine.Steps.Add(FrameSlot.Draw, int.MaxValue, Show);
        _ownSteps = _steps.Count(FrameSlot.Draw);
        engine.Drawn.Display = this;
    }

    public GraphicsDevice Device { get; }

    public RenderTarget Target { get; }

    /// <summary>Whether frames without a change are drawn, too: to measure and to compare.</summary>
    public bool DrawsEachFrame { get; set; }

    /// <summary>Whether the latest frame had nothing new to show.</summary>
    public bool IsResting { get; private set; }

    /// <summary>The latest picture. Waits until it is finished.</summary>
    public Picture Capture() => Target.Read();

    public void Dispose()
    {
        _drawing.Dispose();
        Target.DestroyNow();
    }

    /// <summary>The next frame is drawn in any case: the window may have lost its picture.</summary>
    internal void Forget() => _shown = null;

    /// <summary>
    /// Does what each frame has to, and gives whether a picture is to follow. What others draw in its steps can't be foreseen, and neither can what
    /// was drawn over the last one.
    /// </summary>
    internal bool Prepare()
    {
        Target.Resize(Screen.Width, Screen.Height);
        if (Target.Version != _shownVersion) Forget();
        // Before the new frame begins, so that its counts leave these preparations out.
        _drawing.DrawExpected(_engine.Hurries);
        Device.BeginFrame();
        _shownVersion = Target.Version;
        ulong? scene = _steps.Count(FrameSlot.Draw) == _ownSteps ? _drawing.Foresee() : null;
        (ulong, Rect, int, int)? next = scene is null ? null : (scene.Value, Screen.Area, _platform.Width, _platform.Height);
        IsResting = next is not null && next == _shown;
        _shown = next;
        return !IsResting || DrawsEachFrame;
    }

    private void Begin()
    {
        Device.Target = Target;
        Device.Clear(Colour.Black);
    }

    private void Show()
    {
        GL gl = Device.Gl;
        Rect area = Screen.Area;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Target.Finished(Device));
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        Device.SetArea(new Rect(0, 0, _platform.Width, _platform.Height));
        if (area.Size != new Vector2(_platform.Width, _platform.Height)) Device.Clear(Colour.Black);
        gl.BlitFramebuffer(0, 0, Target.Width, Target.Height,
            (int)area.X, (int)area.Y, (int)(area.X + area.Width), (int)(area.Y + area.Height), ClearBufferMask.ColorBufferBit,
            area.Width == Target.Width ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear);
        Device.Target = null;
        _shownVersion = Target.Version;
    }
}
