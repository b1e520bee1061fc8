using System;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>A texture that can be drawn into. Depth is the number of bits for the distance of each pixel: 0, 16, or 24 with masks.</summary>
public sealed class RenderTarget(int width, int height, int depth = 0, TextureFormat format = TextureFormat.Rgba32) : Texture(width, height, format)
{
    private GraphicsObject? _framebuffer, _depthBuffer;

    /// <summary>What the window shows; null where there is no picture. It stays until the next frame is drawn.</summary>
    public static RenderTarget? Screen => Drawing?.Screen;

    /// <summary>What is drawn into at the moment; the screen, unless it is set.</summary>
    public static RenderTarget? Active
    {
        get => Drawing?.Device.Target ?? Screen;
        set
        {
            if (Drawing is { } drawing) drawing.Device.Target = value;
        }
    }

    public int Depth => IsAlive ? depth : 0;

    private static SceneDrawing? Drawing => Engine.Running?.Drawn.Drawing;

    /// <summary>One for a short time, with any picture in it. The caller gives it back.</summary>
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
        Drop();
        (Width, Height) = (width, height);
    }

    /// <summary>Frees the memory; the picture is lost. It can still be drawn into.</summary>
    public void Release() => Drop();

    /// <summary>Copies the picture into memory. Waits until it is finished; black where nothing is drawn.</summary>
    public Picture Read()
    {
        var picture = new Picture(Width, Height);
        if (Drawing?.Device is not { } device) return picture;
        RenderTarget? before = device.Target;
        device.Target = this;
        device.Gl.ReadPixels(0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, picture.Pixels.AsSpan());
        device.Target = before;
        return picture;
    }

    /// <summary>Copies the picture into a texture, its lower left corner to a place there. What finds no room is left out.</summary>
    public void CopyTo(Texture texture, int x = 0, int y = 0)
    {
        if (!IsAlive || !texture.IsAlive || Drawing?.Device is not { } device) return;
        RenderTarget? before = device.Target;
        device.Target = this;
        texture.Bind(device);
        uint width = (uint)Math.Clamp(texture.Width - x, 0, Width), height = (uint)Math.Clamp(texture.Height - y, 0, Height);
        device.Gl.CopyTexSubImage2D(TextureTarget.Texture2D, 0, x, y, 0, 0, width, height);
        device.Target = before;
    }

    internal uint Framebuffer(GraphicsDevice device)
    {
        if (_framebuffer?.Device == device) return _framebuffer.Id;
        GL gl = device.Gl;
        uint colours = Bind(device);
        _framebuffer = new GraphicsObject(device, gl.GenFramebuffer(), static (gl, id) => gl.DeleteFramebuffer(id));
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, _framebuffer.Id);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, colours, 0);
        if (depth == 0) return _framebuffer.Id;

        _depthBuffer = new GraphicsObject(device, gl.GenRenderbuffer(), static (gl, id) => gl.DeleteRenderbuffer(id));
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, _depthBuffer.Id);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer,
            depth == 16 ? InternalFormat.DepthComponent16 : InternalFormat.Depth24Stencil8, (uint)Width, (uint)Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer,
            depth == 16 ? FramebufferAttachment.DepthAttachment : FramebufferAttachment.DepthStencilAttachment,
            RenderbufferTarget.Renderbuffer, _depthBuffer.Id);
        return _framebuffer.Id;
    }

    private protected override void Drop()
    {
        base.Drop();
        _framebuffer?.Dispose();
        _depthBuffer?.Dispose();
        (_framebuffer, _depthBuffer) = (null, null);
    }
}
