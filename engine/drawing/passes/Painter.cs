using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>How something is drawn. What follows each other in the same way is drawn at once.</summary>
internal record struct Paint(Material Material, Texture? Texture = null)
{
    /// <summary>None for the shader's.</summary>
    public Blending? Blending { get; set; }

    /// <summary>Whether the shape lies above everything that was drawn before, at any distance.</summary>
    public bool IsFlat { get; set; }

    /// <summary>See <see cref="DrawnMesh.Clip"/>.</summary>
    public Rect? Clip { get; set; }

    /// <summary>See <see cref="DrawnMesh.Mask"/>.</summary>
    public PictureMask? Mask { get; set; }

    /// <summary>From the space of the clip and the mask to the world; only set where there is one.</summary>
    public Matrix4x4 ClipToWorld { get; set; }

    /// <summary>A fixed depth in the picture, from 0 in front to 1; none for the distance from the camera.</summary>
    public float? Depth { get; init; }

    /// <summary>Whether these are only the insides of sprites.</summary>
    public bool IsInside { get; init; }

    /// <summary>Whether this is only a shadow that is to be kept.</summary>
    public bool IsShadow { get; init; }

    /// <summary>The kept shadow; none where the shader has to blur it anew.</summary>
    public ShadowPage? Shadow { get; init; }

    public int MaskLevel { get; set; }

    public MaskStep MaskStep { get; set; }

    /// <summary>A bit for each light that shines on it.</summary>
    public int Lights { get; init; }

    public bool IsInFog { get; init; }

    public Texture? LightMap { get; init; }

    public Vector4 LightMapTiling { get; init; }

    /// <summary>The one that throws this onto a shape.</summary>
    public Projector? Projector { get; init; }
}

/// <summary>Puts shapes into the device's target.</summary>
internal sealed class Painter(GraphicsDevice device) : IDisposable
{
    /// <summary>Larger meshes aren't worth moving by hand, to be drawn together with others.</summary>
    private const int MostGathered = 300;

    private readonly GatheredTriangles _gathered = new(device);
    private Shader? _replacement;
    private Paint _paint;

    /// <summary>From where the picture is seen.</summary>
    public Viewpoint Viewpoint { get; private set; } = null!;

    /// <summary>Notes the shapes in place of drawing them, where there is one.</summary>
    public PictureChanges? Changes { get; set; }

    /// <param name="viewpoint">Stays as it is until the end.</param>
    /// <param name="replacement">Draws everything, with the values of its materials.</param>
    public void Begin(Viewpoint viewpoint, Shader? replacement = null)
    {
        (Viewpoint, _replacement, _paint) = (viewpoint, replacement, default);
        _gathered.Clear();
        Changes?.Look(viewpoint);
    }

    /// <summary>
    /// Sets how all shapes of the scene are drawn from now on: with its light and its fog. Shapes that are drawn with another shader than
    /// their own stay clear of fog.
    /// </summary>
    /// <param name="renderer">The one whose light map is used; null without any.</param>
    public void Use(in Paint paint, PictureLight light, int layer, Renderer? renderer = null)
    {
        bool isLit = (_replacement ?? paint.Material.Shader)?.Text.IsLit == true;
        Texture? lightMap = isLit && renderer is not null ? LightMaps.At(renderer.LightMapIndex) : null;
        Use(paint with
        {
            Lights = isLit ? light.ShiningOn(layer, renderer) : 0,
            IsInFog = _replacement is null && RenderSettings.Current.Fog,
            LightMap = lightMap,
            LightMapTiling = lightMap is null ? default : renderer!.LightMapTiling,
        });
    }

    /// <summary>Sets how all shapes are drawn from now on.</summary>
    public void Use(in Paint paint)
    {
        if (_paint == paint) return;
        Flush();
        _paint = paint;
        Changes?.Use(paint);
    }

    /// <summary>Room for the corners of a quad in the world, in turn.</summary>
    public Span<Vertex> AddQuad() => _gathered.AddQuad();

    public void Add(Mesh mesh, int part, in Matrix4x4 objectToWorld)
    {
        if (Changes is not null)
        {
            Flush();
            Changes.Add(mesh, part, objectToWorld);
            return;
        }

        if (mesh.VertexCount <= MostGathered)
        {
            _gathered.Add(mesh, part, objectToWorld);
            return;
        }

        Flush();
        if (Prepare() is not { } program) return;
        program.SetObjectToWorld(objectToWorld);
        mesh.DrawPart(device, part);
    }

    /// <summary>Draws what has gathered.</summary>
    public void Flush()
    {
        if (_gathered.IsEmpty) return;
        if (Changes is not null)
        {
            Changes.Add(_gathered.Vertices);
            _gathered.Clear();
            return;
        }

        if (Prepare() is not { } program)
        {
            _gathered.Clear();
            return;
        }

        program.SetObjectToWorld(Matrix4x4.Identity);
        _gathered.Draw();
    }

    public void Dispose() => _gathered.Dispose();

    private ShaderProgram? Prepare()
    {
        Shader? shader = _replacement ?? _paint.Material.Shader;
        if (shader is null) return null;
        ShaderUse uses = (_paint.Clip is null ? 0 : ShaderUse.Clipped) | (_paint.MaskStep == MaskStep.None ? 0 : ShaderUse.Mask)
            | (_paint.Mask is null ? 0 : _paint.Mask.Outer is null ? ShaderUse.Masked : ShaderUse.Masked | ShaderUse.MaskedTwice);
        if (shader.Text.CanBePlain && _paint.Texture == Texture.White) uses |= ShaderUse.Plain;
        if (_paint.IsInFog) uses |= shader.Blending == Blending.Add ? ShaderUse.FadingInFog : ShaderUse.Fogged;
        if (_paint.LightMap is not null) uses |= ShaderUse.LightMapped;
        if (_paint.IsInside) uses |= ShaderUse.Inside;
        if (_paint.IsShadow) uses |= ShaderUse.Shadow;
        if (_paint.Shadow is not null) uses |= ShaderUse.Shadowed;
        if (shader.Text.CanBeUnlit && !_paint.IsShadow && (_paint.Lights != 0 || _paint.LightMap is not null || HasLamp(shader))) uses |= ShaderUse.Shone;
        ShaderProgram program = shader.ProgramFor(device, _paint.Material, uses);
        program.Use(Viewpoint, _paint.Material, shader.Text.Defaults, _paint.Texture);
        program.SetLights(_paint.Lights);
        if (_paint.Projector is { } projector) program.SetProjector(projector.View.ViewProjection);
        if (_paint.LightMap is { } lightMap) program.SetLightMap(lightMap, _paint.LightMapTiling);
        if (_paint.Shadow is { } shadow) program.SetShadow(shadow);
        device.Blending = _paint.MaskStep is MaskStep.BeginUnseen or MaskStep.End ? Blending.Keep
            : _paint.IsInside || _paint.IsShadow ? Blending.Replace : _paint.Blending ?? shader.Blending;
        device.FixedDepth = _paint.Depth;
        device.Depth = _paint.IsFlat ? DepthUse.Off : _paint.IsInside ? DepthUse.Write
            : shader.Text.Depth ?? (_paint.Material.Queue < RenderQueue.FarToNear ? DepthUse.Write : DepthUse.Read);
        device.SetMask(_paint.MaskLevel, _paint.MaskStep);
        device.IsClipping = _paint.Clip is not null;
        if (_paint.Clip is not null || _paint.Mask is not null) Clip(program);
        return program;
    }

    private bool HasLamp(Shader shader) =>
        shader.Text.Lamp is { } lamp && ShaderProgram.Find(_paint.Material, lamp, shader.Text.Defaults).Numbers.W != 0;

    /// <summary>Clip and masks are planes, taken from the space of the mesh to that of the picture.</summary>
    private void Clip(ShaderProgram program)
    {
        if (!Matrix4x4.Invert(_paint.ClipToWorld * Viewpoint.ViewProjection, out Matrix4x4 back)) return;
        back = Matrix4x4.Transpose(back);
        if (_paint.Mask is { } mask) program.Mask(mask, back);
        if (_paint.Clip is not { } area) return;
        program.Clip(
        [
            Vector4.Transform(new Vector4(1, 0, 0, -area.X), back),
            Vector4.Transform(new Vector4(-1, 0, 0, area.X + area.Width), back),
            Vector4.Transform(new Vector4(0, 1, 0, -area.Y), back),
            Vector4.Transform(new Vector4(0, -1, 0, area.Y + area.Height), back),
        ]);
    }
}
