using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>Shows a sprite in the scene, facing against its +z.</summary>
public sealed class SpriteRenderer : Renderer
{
    public SpriteRenderer() => SharedMaterial = Engine.Running?.Drawn.SpriteMaterial;

    [Authored]
    public Sprite? Sprite { get => Read(field) is { IsAlive: true } sprite ? sprite : null; set => Change(ref field, value); }

    /// <summary>Multiplied with the sprite's.</summary>
    [Authored]
    public Colour Colour { get => Read(field); set => Change(ref field, value); } = Colour.White;

    /// <summary>Mirrored sideways about its pivot.</summary>
    [Authored]
    public bool FlipsX { get => Read(field); set => Change(ref field, value); }

    [Authored]
    public bool FlipsY { get => Read(field); set => Change(ref field, value); }

    public override Bounds LocalBounds => Area is var area ? new Bounds(new Vector3(area.Centre, 0), new Vector3(area.Size, 0)) : default;

    internal override Texture? Texture => Sprite?.Texture;

    internal override float PixelsPerUnit => Sprite?.PixelsPerUnit ?? 0;

    internal override int PartCount => Sprite is null ? 0 : 1;

    /// <summary>The rectangle that the sprite covers, in the space of its object.</summary>
    private Rect Area
    {
        get
        {
            Rect area = Sprite?.Area ?? default;
            if (FlipsX) area.X = -area.X - area.Width;
            if (FlipsY) area.Y = -area.Y - area.Height;
            return area;
        }
    }

    internal override void Draw(Painter painter, int part) => Draw(painter, [new PicturePiece(Vector2.Zero, Vector2.One)]);

    /// <summary>Draws only pieces of the sprite.</summary>
    internal void Draw(Painter painter, ReadOnlySpan<PicturePiece> pieces)
    {
        Matrix4x4 toWorld = Transform.LocalToWorld;
        (Rect area, Rect uv) = (Area, Sprite!.UV);
        Vector3 right = new Vector3(toWorld.M11, toWorld.M12, toWorld.M13) * area.Width, up = new Vector3(toWorld.M21, toWorld.M22, toWorld.M23) * area.Height;
        Vector3 corner = Vector3.Transform(new Vector3(area.Min, 0), toWorld);
        Colour32 colour = Colour;
        foreach ((Vector2 min, Vector2 max) in pieces)
        {
            Span<Vertex> corners = painter.AddQuad();
            corners[0] = At(min.X, min.Y);
            corners[1] = At(min.X, max.Y);
            corners[2] = At(max.X, max.Y);
            corners[3] = At(max.X, min.Y);
        }

        // Mirrored ones are drawn from the other side.
        Vertex At(float x, float y) => new(
            corner + right * (FlipsX ? 1 - x : x) + up * (FlipsY ? 1 - y : y), colour, uv.Min + uv.Size * new Vector2(x, y));
    }
}
