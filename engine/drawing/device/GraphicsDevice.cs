using System;
using System.Collections.Concurrent;
using System.Numerics;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>The graphics card, and the state that all drawing shares. Everything here belongs to the main thread.</summary>
public sealed class GraphicsDevice
{
    /// <summary>In kilobytes, for <see cref="GL.GetInteger(GetPName)"/> with the extension that tells it.</summary>
    private const int DedicatedMemory = 0x9047;

    /// <summary>Parts of the names that devices have when the processor draws in place of a graphics card.</summary>
    private static readonly string[] _software = ["llvmpipe", "softpipe", "Software", "SwiftShader", "GDI Generic", "Basic Render"];

    private readonly ConcurrentQueue<(uint Id, Action<GL, uint> Delete)> _deleted = new();
    private RenderTarget? _target;
    private Blending? _blending;
    private DepthUse? _depth;
    private (int Level, MaskStep Step) _mask;
    private bool _isClipping;
    private float? _fixedDepth;

    public GraphicsDevice(GL gl)
    {
        Gl = gl;
        Name = gl.GetStringS(StringName.Renderer);
        Version = gl.GetStringS(StringName.Version);
        TextureLimit = gl.GetInteger(GetPName.MaxTextureSize);
        ShaderLevel = ReadShaderLevel(gl.GetStringS(StringName.ShadingLanguageVersion));
        MemorySize = gl.IsExtensionPresent("GL_NVX_gpu_memory_info") ? gl.GetInteger((GetPName)DedicatedMemory) / 1024 : 0;
        IsCard = !Array.Exists(_software, part => Name.Contains(part, StringComparison.OrdinalIgnoreCase));
        Samples = IsCard ? Math.Min(4, gl.GetInteger(GLEnum.MaxSamples)) : 0;
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.DepthRange(0, 1);
        gl.Enable(EnableCap.ScissorTest);

        // Another device may have drawn here before.
        gl.Disable(EnableCap.StencilTest);
        for (int i = 0; i < 4; i++) gl.Disable(EnableCap.ClipDistance0 + i);
        ShowColours(true);
    }

    public GL Gl { get; }

    public string Name { get; }

    public string Version { get; }

    /// <summary>False where the processor draws.</summary>
    public bool IsCard { get; }

    /// <summary>The name of the drawing interface.</summary>
    public string Api => "OpenGL";

    /// <summary>The newest version of the shader language: 330 is 3.30.</summary>
    public int ShaderLevel { get; }

    /// <summary>In megabytes; 0 where the driver doesn't tell.</summary>
    public int MemorySize { get; }

    /// <summary>The longest side that a texture can have.</summary>
    public int TextureLimit { get; }

    /// <summary>
    /// How many samples a pixel of a scene has, for smooth edges; 0 for none. Where the processor draws, four would more than double the
    /// time of a picture. A change counts for targets that weren't drawn into yet.
    /// </summary>
    public int Samples { get; set; }

    public DrawCounts Counts { get; } = new();

    /// <summary>Counts the pictures.</summary>
    public long Frame { get; private set; }

    /// <summary>The target that is drawn into; none between frames.</summary>
    public RenderTarget? Target
    {
        get => _target;
        set
        {
            _target = value;
            BindTarget();
            if (value is null) return;
            SetArea(new Rect(0, 0, value.Width, value.Height));
            value.Version++;
        }
    }

    public Blending Blending
    {
        get => _blending ?? Blending.Replace;
        set
        {
            if (_blending == value) return;
            if ((_blending == Blending.Keep) != (value == Blending.Keep)) ShowColours(value != Blending.Keep);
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

    public DepthUse Depth
    {
        get => _depth ?? DepthUse.Off;
        set
        {
            if (_depth == value) return;
            _depth = value;
            if (value == DepthUse.Off) Gl.Disable(EnableCap.DepthTest);
            else Gl.Enable(EnableCap.DepthTest);
            Gl.DepthMask(value == DepthUse.Write);
        }
    }

    /// <summary>The depth of all that is drawn, from 0 to 1, in place of its distance.</summary>
    internal float? FixedDepth
    {
        set
        {
            if (_fixedDepth == value) return;
            _fixedDepth = value;
            Gl.DepthRange(value ?? 0, value ?? 1);
        }
    }

    /// <summary>Whether programs are asked for the four planes that they clip by.</summary>
    internal bool IsClipping
    {
        set
        {
            if (_isClipping == value) return;
            _isClipping = value;
            for (int i = 0; i < 4; i++)
            {
                if (value) Gl.Enable(EnableCap.ClipDistance0 + i);
                else Gl.Disable(EnableCap.ClipDistance0 + i);
            }
        }
    }

    /// <summary>Goes on with the target, after something else was bound.</summary>
    internal void BindTarget() => Gl.BindFramebuffer(FramebufferTarget.Framebuffer, _target?.Framebuffer(this) ?? 0);

    /// <summary>The part of the target that is drawn into, in pixels; all of it after each change of the target.</summary>
    public void SetArea(Rect area)
    {
        (int x, int y, uint width, uint height) = Round(area.Min, area.Max);
        Gl.Viewport(x, y, width, height);
        if (_target?.Changed is { } changed)
            (x, y, width, height) = Round(Vector2.Max(area.Min, changed.Min), Vector2.Min(area.Max, changed.Max));
        Gl.Scissor(x, y, width, height);

        static (int X, int Y, uint Width, uint Height) Round(Vector2 min, Vector2 max)
        {
            (int x, int y) = ((int)MathF.Round(min.X), (int)MathF.Round(min.Y));
            return (x, y, (uint)Math.Max(0, MathF.Round(max.X) - x), (uint)Math.Max(0, MathF.Round(max.Y) - y));
        }
    }

    /// <summary>Begins the picture anew, where there is a colour, and forgets distances and masks.</summary>
    public void Clear(Colour? colour)
    {
        Blending = Blending.Replace;
        Depth = DepthUse.Write;
        ClearBufferMask what = ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit;
        if (colour is { } c)
        {
            Gl.ClearColor(c.R, c.G, c.B, c.A);
            what |= ClearBufferMask.ColorBufferBit;
        }

        Gl.Clear(what);
    }

    /// <summary>Draws only where so many masks are, and changes them with what is drawn.</summary>
    internal void SetMask(int level, MaskStep step)
    {
        if (_mask == (level, step)) return;
        _mask = (level, step);
        if (_mask == default)
        {
            Gl.Disable(EnableCap.StencilTest);
            return;
        }

        Gl.Enable(EnableCap.StencilTest);
        Gl.StencilFunc(StencilFunction.Equal, step == MaskStep.End ? level + 1 : level, 0xff);
        Gl.StencilOp(StencilOp.Keep, StencilOp.Keep, step switch
        {
            MaskStep.None => StencilOp.Keep,
            MaskStep.End => StencilOp.Decr,
            _ => StencilOp.Incr,
        });
    }

    /// <summary>Begins a frame: lets go of what was disposed of or forgotten since, and counts anew.</summary>
    public void BeginFrame()
    {
        while (_deleted.TryDequeue(out (uint Id, Action<GL, uint> Delete) one)) one.Delete(Gl, one.Id);
        Counts.Reset();
        Frame++;
    }

    /// <summary>The text begins with a version like "4.60"; some drivers add their name.</summary>
    private static int ReadShaderLevel(string version)
    {
        int level = 0;
        foreach (char sign in version.AsSpan(0, Math.Min(4, version.Length)))
        {
            if (char.IsAsciiDigit(sign)) level = level * 10 + sign - '0';
        }

        return level;
    }

    private void ShowColours(bool shows) => Gl.ColorMask(shows, shows, shows, shows);

    internal void DeleteLater(uint id, Action<GL, uint> delete) => _deleted.Enqueue((id, delete));
}

/// <summary>The cost of a frame so far, for tests and measurements.</summary>
public sealed class DrawCounts
{
    public int DrawCalls { get; internal set; }

    /// <summary>Textures that were sent to the graphics card, whole or in part.</summary>
    public int Uploads { get; internal set; }

    /// <summary>The pixels of the screen that are drawn anew.</summary>
    public float Pixels { get; internal set; }

    internal void Reset() => (DrawCalls, Uploads, Pixels) = (0, 0, 0);
}
