using System;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>A texture that can be drawn into. Depth is the number of bits for the distance of each pixel: 0, 16, or 24 with masks.</summary>
public sealed class RenderTarget(int width, int height, int depth = 0, TextureFormat format = TextureFormat.Rgba32) : Texture(width, height, format)
{
    /// <summary>The framebuffer of the finished picture, and the buffer for the distances of everything drawn.</summary>
    private GraphicsObject? _framebuffer, _depthBuffer;

    /// <summary>The framebuffer that is drawn into where pixels have several samples, and its colours.</summary>
    private GraphicsObject? _sampled, _samples;

    /// <summary>Whether there are samples that the finished picture doesn't show yet.</summary>
    private bool _isDrawn;

    /// <summary>The picture that the window shows; null where there is none. It stays until the next frame is drawn.</summary>
    public static RenderTarget? Screen => Drawing?.Screen;

    /// <summary>The target that is drawn into at the moment; the screen, unless another one is set.</summary>
    public static RenderTarget? Active
    {
        get => Drawing?.Device.Target ?? Screen;
        set
        {
            if (Drawing is { } drawing) drawing.Device.Target = value;
        }
    }

    public int Depth => IsAlive ? depth : 0;

    /// <summary>Whether edges in it are smooth, where the device draws several samples a pixel.</summary>
    internal bool IsSmooth { get; init; } = depth > 0;

    /// <summary>The part that is drawn anew, in pixels: elsewhere the picture stays as it is. Null for all of it.</summary>
    internal Rect? Changed { get; set; }

    private static SceneDrawing? Drawing => Engine.Running?.Drawn.Drawing;

    /// <summary>A target for a short time, with any picture in it. The caller gives it back.</summary>
    public static RenderTarget Take(int width, int height, int depth = 0, TextureFormat format = TextureFormat.Rgba32) =>
        Engine.Current.Drawn.Targets.Take(width, height, depth, format);

    public void GiveBack() => Engine.Running?.Drawn.Targets.GiveBack(this);

    /// <summary>Draws a texture over the whole of this target, as it is or as a material shows it.</summary>
    public void Copy(Texture source, Material? material = null) => Drawing?.Copy(source, this, material);

    /// <summary>Changes the size; the picture is lost if it is another one.</summary>
    public void Resize(int width, int height)
    {
        (width, height) = (Fit(width), Fit(height));
        if (width == Width && height == Height) return;
        Release();
        (Width, Height) = (width, height);
    }

    /// <summary>Frees the memory; the picture is lost. It can still be drawn into.</summary>
    public void Release()
    {
        Drop();
        Version++;
    }

    /// <summary>Copies the picture into memory. Waits until it is finished; black where nothing is drawn.</summary>
    public Picture Read()
    {
        var picture = new Picture(Width, Height);
        if (Drawing?.Device is not { } device) return picture;
        device.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Finished(device));
        // Where the processor draws, it would be read with holes: on a busy machine some parts come late.
        device.Gl.Finish();
        device.Gl.ReadPixels(0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, picture.Pixels.AsSpan());
        device.BindTarget();
        return picture;
    }

    /// <summary>Copies the picture into a texture, its lower left corner to a place there. What finds no room is left out.</summary>
    public void CopyTo(Texture texture, int x = 0, int y = 0)
    {
        if (!IsAlive || !texture.IsAlive || Drawing?.Device is not { } device) return;
        uint picture = Finished(device);
        texture.Bind(device);
        device.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, picture);
        uint width = (uint)Math.Clamp(texture.Width - x, 0, Width), height = (uint)Math.Clamp(texture.Height - y, 0, Height);
        device.Gl.CopyTexSubImage2D(TextureTarget.Texture2D, 0, x, y, 0, 0, width, height);
        texture.Version++;
        device.BindTarget();
    }

    /// <summary>The framebuffer to bind for drawing into the target.</summary>
    internal uint Framebuffer(GraphicsDevice device)
    {
        Allocate(device);
        if (_sampled is null) return _framebuffer!.Id;
        _isDrawn = true;
        return _sampled.Id;
    }

    /// <summary>The framebuffer to bind for reading the picture as it is now, with one sample a pixel.</summary>
    internal uint Finished(GraphicsDevice device)
    {
        Allocate(device);
        Finish(device);
        return _framebuffer!.Id;
    }

    /// <summary>Mixes the samples of each pixel, where something was drawn since the last time.</summary>
    private protected override void Finish(GraphicsDevice device)
    {
        if (!_isDrawn || _sampled?.Device != device) return;
        _isDrawn = device.Target == this;
        GL gl = device.Gl;
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, _sampled.Id);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, _framebuffer!.Id);
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        gl.Enable(EnableCap.ScissorTest);
        device.BindTarget();
    }

    private protected override void Drop()
    {
        base.Drop();
        foreach (GraphicsObject? held in (ReadOnlySpan<GraphicsObject?>)[_framebuffer, _depthBuffer, _sampled, _samples]) held?.Dispose();
        (_framebuffer, _depthBuffer, _sampled, _samples, _isDrawn) = (null, null, null, null, false);
    }

    private void Allocate(GraphicsDevice device)
    {
        if (_framebuffer?.Device == device) return;
        GL gl = device.Gl;
        uint colours = Bind(device);
        _framebuffer = MakeFramebuffer(device);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, colours, 0);
        int samples = IsSmooth ? device.Samples : 0;
        if (samples > 0)
        {
            _sampled = MakeFramebuffer(device);
            _samples = Attach(device, FramebufferAttachment.ColorAttachment0, InternalFormatOf(Format), samples);
        }

        if (depth == 16) _depthBuffer = Attach(device, FramebufferAttachment.DepthAttachment, InternalFormat.DepthComponent16, samples);
        else if (depth > 0) _depthBuffer = Attach(device, FramebufferAttachment.DepthStencilAttachment, InternalFormat.Depth24Stencil8, samples);
    }

    private static GraphicsObject MakeFramebuffer(GraphicsDevice device)
    {
        var made = new GraphicsObject(device, device.Gl.GenFramebuffer(), static (gl, id) => gl.DeleteFramebuffer(id));
        device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, made.Id);
        return made;
    }

    /// <summary>Gives the framebuffer that was made last a buffer of the target's size.</summary>
    private GraphicsObject Attach(GraphicsDevice device, FramebufferAttachment attachment, InternalFormat format, int samples)
    {
        GL gl = device.Gl;
        var buffer = new GraphicsObject(device, gl.GenRenderbuffer(), static (gl, id) => gl.DeleteRenderbuffer(id));
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer.Id);
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, format, (uint)Width, (uint)Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, attachment, RenderbufferTarget.Renderbuffer, buffer.Id);
        return buffer;
    }
}
