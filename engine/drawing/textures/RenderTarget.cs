using System;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>A texture that can be drawn into. Depth is the number of bits for the distance of each pixel: 0, 16, or 24 with masks.</summary>
public sealed class RenderTarget(int width, int height, int depth = 0) : Texture(width, height)
{
    private GraphicsObject? _framebuffer, _depthBuffer;

    public int Depth => depth;

    /// <summary>Changes the size; the picture is lost if it is another one.</summary>
    public void Resize(int width, int height)
    {
        if (width == Width && height == Height) return;
        Release();
        (Width, Height) = (width, height);
    }

    /// <summary>Copies the picture into memory. Waits until it is finished.</summary>
    public Picture Read(GraphicsDevice device)
    {
        var picture = new Picture(Width, Height);
        RenderTarget? before = device.Target;
        device.Target = this;
        device.Gl.ReadPixels(0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, picture.Pixels.AsSpan());
        device.Target = before;
        return picture;
    }

    internal uint Framebuffer(GraphicsDevice device)
    {
        if (_framebuffer is not null) return _framebuffer.Id;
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

    private protected override void Release()
    {
        base.Release();
        _framebuffer?.Dispose();
        _depthBuffer?.Dispose();
        (_framebuffer, _depthBuffer) = (null, null);
    }
}
