using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>
/// Draws textured rectangles, as many at once as share a texture. They lie in the order of drawing, later ones on top.
/// </summary>
public sealed class QuadBatch : IDisposable
{
    private static readonly Rect _whole = new(0, 0, 1, 1);

    private readonly Painter _painter;
    private readonly Viewpoint _viewpoint = new();
    private readonly Material _material = new(ShaderLibrary.Sprite);
    private Texture? _texture;

    public QuadBatch(GraphicsDevice device)
    {
        _painter = new Painter(device);
        _painter.Begin(_viewpoint);
    }

    /// <summary>From the units of what is drawn to the target.</summary>
    public Matrix4x4 ViewProjection
    {
        get => _viewpoint.ViewProjection;
        set
        {
            Flush();
            _viewpoint.Set(value);
        }
    }

    public Blending Blending
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            _texture = null;
        }
    } = Blending.Alpha;

    public void Draw(Texture texture, Vector2 centre, Vector2 size, Colour32 tint, float degrees = 0) =>
        Draw(texture, _whole, centre, size, tint, degrees);

    /// <summary>Draws a part of a texture. Degrees turn about the centre, from right to up.</summary>
    public void Draw(Texture texture, Rect uv, Vector2 centre, Vector2 size, Colour32 tint, float degrees = 0)
    {
        (float sine, float cosine) = degrees == 0 ? (0, 1) : MathF.SinCos(degrees * (MathF.PI / 180));
        Vector2 right = new Vector2(cosine, sine) * (size.X / 2), up = new Vector2(-sine, cosine) * (size.Y / 2);
        Span<Vertex> quad = Next(texture);
        quad[0] = new Vertex(new Vector3(centre - right - up, 0), tint, uv.Min);
        quad[1] = new Vertex(new Vector3(centre - right + up, 0), tint, new Vector2(uv.X, uv.Y + uv.Height));
        quad[2] = new Vertex(new Vector3(centre + right + up, 0), tint, uv.Max);
        quad[3] = new Vertex(new Vector3(centre + right - up, 0), tint, new Vector2(uv.X + uv.Width, uv.Y));
    }

    /// <summary>Room for the corners of another quad: lower left, upper left, upper right, lower right.</summary>
    public Span<Vertex> Next(Texture texture)
    {
        if (!ReferenceEquals(texture, _texture))
        {
            _texture = texture;
            _painter.Use(new Paint(_material, texture) { Blending = Blending, IsFlat = true });
        }

        return _painter.AddQuad();
    }

    /// <summary>Draws what has gathered. Call this before drawing by other means.</summary>
    public void Flush() => _painter.Flush();

    public void Dispose() => _painter.Dispose();
}
