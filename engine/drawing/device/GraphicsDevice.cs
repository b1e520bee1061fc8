using System;
using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>How new pixels join those that are there.</summary>
public enum Blending
{
    Replace,
    Alpha,
    /// <summary>For light: it only ever brightens.</summary>
    Add,
}

/// <summary>The graphics card, and the state that all drawing shares. Everything here belongs to the main thread.</summary>
public sealed class GraphicsDevice
{
    private readonly ConcurrentQueue<(uint Id, Action<GL, uint> Delete)> _deleted = new();
    private RenderTarget? _target;
    private Blending? _blending;

    public GraphicsDevice(GL gl)
    {
        Gl = gl;
        Name = gl.GetStringS(StringName.Renderer);
        Version = gl.GetStringS(StringName.Version);
        TextureLimit = gl.GetInteger(GetPName.MaxTextureSize);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
    }

    public GL Gl { get; }

    public string Name { get; }

    public string Version { get; }

    /// <summary>The longest side that a texture can have.</summary>
    public int TextureLimit { get; }

    public DrawCounts Counts { get; } = new();

    /// <summary>What is drawn into; nothing between frames.</summary>
    public RenderTarget? Target
    {
        get => _target;
        set
        {
            _target = value;
            Gl.BindFramebuffer(FramebufferTarget.Framebuffer, value?.Framebuffer(this) ?? 0);
            if (value is not null) Gl.Viewport(0, 0, (uint)value.Width, (uint)value.Height);
        }
    }

    public Blending Blending
    {
        get => _blending ?? Blending.Replace;
        set
        {
            if (_blending == value) return;
            _blending = value;
            if (value == Blending.Replace)
            {
                Gl.Disable(EnableCap.Blend);
                return;
            }

            Gl.Enable(EnableCap.Blend);
            BlendingFactor under = value == Blending.Add ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha;
            Gl.BlendFuncSeparate(BlendingFactor.SrcAlpha, under, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        }
    }

    public void Clear(Colour colour)
    {
        Gl.ClearColor(colour.R, colour.G, colour.B, colour.A);
        Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
    }

    /// <summary>Begins a frame: lets go of what was disposed of or forgotten since, and counts anew.</summary>
    public void BeginFrame()
    {
        while (_deleted.TryDequeue(out (uint Id, Action<GL, uint> Delete) one)) one.Delete(Gl, one.Id);
        Counts.Reset();
    }

    internal void DeleteLater(uint id, Action<GL, uint> delete) => _deleted.Enqueue((id, delete));
}
