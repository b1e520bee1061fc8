using System;
using System.Numerics;
using Silk.NET.OpenGL;
using Stage.Device;
using Stage.Platform;

namespace Stage.Drawing;

/// <summary>
/// The picture of each frame. All drawing goes into a target of the screen's own size; the window then shows it, scaled and
/// centred. So the picture doesn't depend on the window, and can be read back wherever the program runs. Only what has changed since the last
/// one is drawn.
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

    /// <summary>The place of the last picture, and the size of its window.</summary>
    private (Rect Area, int Width, int Height) _shownIn;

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

    /// <summary>Whether all of the picture is drawn in each frame, also where nothing has changed: to measure and to compare.</summary>
    public bool DrawsEachFrame { get; set; }

    /// <summary>
    /// A camera whose picture has clearly more pixels draws a smaller one, which is enlarged: for machines where the processor draws. What lies
    /// above the scene, such as texts and buttons, keeps all of them.
    /// </summary>
    public float MostScenePixels { get => _drawing.MostScenePixels; set => _drawing.MostScenePixels = value; }

    /// <summary>Whether the latest frame had nothing new to show.</summary>
    public bool IsResting { get; private set; }

    /// <summary>The latest picture. Waits until it is finished.</summary>
    public Picture Capture() => Target.Read();

    /// <summary>Draws all of the picture once more, at the end of its frame: to compare.</summary>
    public void DrawAgain() => _steps.Run(FrameSlot.Draw);

    public void Dispose()
    {
        _drawing.Dispose();
        Target.DestroyNow();
    }

    /// <summary>The next picture is drawn in any case, and all of it: the window may have lost the last one.</summary>
    internal void Forget() => _drawing.ForgetPicture();

    /// <summary>
    /// Does what each frame has to, and gives whether a picture is to follow. What others draw in its steps can't be foreseen, and neither can what
    /// was drawn over the last one.
    /// </summary>
    internal bool Prepare()
    {
        Target.Resize(Screen.Width, Screen.Height);
        var window = (Screen.Area, _platform.Width, _platform.Height);
        if (Target.Version != _shownVersion || window != _shownIn) Forget();
        // Before the new frame begins, so that its counts leave these preparations out.
        _drawing.DrawExpected(_engine.Hurries);
        Device.BeginFrame();
        (_shownVersion, _shownIn) = (Target.Version, window);
        Rect? changed = null;
        if (_steps.Count(FrameSlot.Draw) == _ownSteps) changed = _drawing.Foresee();
        else Forget();
        IsResting = changed is { Width: 0 };
        if (DrawsEachFrame) changed = null;
        Vector2 size = changed?.Size ?? new(Target.Width, Target.Height);
        Device.Counts.Pixels = size.X * size.Y;
        // Whoever draws over a picture that rests reaches all of it.
        Target.Changed = IsResting ? null : changed;
        return !IsResting || DrawsEachFrame;
    }

    private void Begin()
    {
        _drawing.DrawSmaller();
        Device.Target = Target;
        Device.Clear(Colour.Black);
    }

    private void Show()
    {
        GL gl = Device.Gl;
        Rect area = Screen.Area;
        // The window gets all of the picture, and so does whoever draws over it from now on.
        Target.Changed = null;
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
