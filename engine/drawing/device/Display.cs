using System;
using System.Numerics;
using Silk.NET.OpenGL;
using Stage.Device;
using Stage.Platform;

namespace Stage.Drawing;

/// <summary>
/// The picture of each frame. All drawing goes into a target of the screen's own size; the window then shows it, scaled and
/// centred. So the picture doesn't depend on the window, and can be read back wherever the program runs.
/// </summary>
public sealed class Display : IDisposable
{
    /// <summary>What is drawn without a camera, in a step between these two, lies above the scene and below the overlay.</summary>
    private const int CameraOrder = -1000, OverlayOrder = 1000;

    private readonly IPlatform _platform;
    private readonly SceneDrawing _drawing;

    /// <summary>Hangs itself into the engine's frames, around everything else that draws.</summary>
    public Display(Engine engine)
    {
        _platform = engine.Platform;
        Device = new GraphicsDevice(_platform.Graphics ?? throw new ArgumentException("Nothing can be drawn on this platform.", nameof(engine)));
        Target = new RenderTarget(Screen.Width, Screen.Height, depth: 24) { Name = "Screen" };
        _drawing = engine.Drawn.Drawing = new SceneDrawing(engine.Drawn, Device, Target);
        engine.Steps.Add(FrameSlot.Draw, int.MinValue, Begin);
        engine.Steps.Add(FrameSlot.Draw, CameraOrder, _drawing.DrawCameras);
        engine.Steps.Add(FrameSlot.Draw, OverlayOrder, _drawing.DrawOverlay);
        engine.Steps.Add(FrameSlot.Draw, int.MaxValue, Show);
    }

    public GraphicsDevice Device { get; }

    public RenderTarget Target { get; }

    /// <summary>The latest picture. Waits until it is finished.</summary>
    public Picture Capture() => Target.Read();

    public void Dispose()
    {
        _drawing.Dispose();
        Target.DestroyNow();
    }

    private void Begin()
    {
        // What this draws doesn't count.
        _drawing.DrawExpected();
        Device.BeginFrame();
        Target.Resize(Screen.Width, Screen.Height);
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
    }
}
