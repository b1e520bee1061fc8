using System.Numerics;

namespace Stage.Drawing;

/// <summary>Shows a sprite in the scene, facing against its +z.</summary>
public sealed class SpriteRenderer : Renderer
{
    [Authored]
    public Sprite? Sprite
    {
        get => Read(field) is { IsAlive: true } sprite ? sprite : null;
        set => Change(ref field, value);
    }

    /// <summary>Multiplied with the sprite's.</summary>
    [Authored]
    public Colour Colour
    {
        get => Read(field);
        set => Change(ref field, value);
    } = Colour.White;

    /// <summary>Mirrored sideways about its pivot.</summary>
    [Authored]
    public bool FlipsX
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    [Authored]
    public bool FlipsY
    {
        get => Read(field);
        set => Change(ref field, value);
    }

    public override Bounds LocalBounds => Area is var area ? new Bounds(new Vector3(area.Centre, 0), new Vector3(area.Size, 0)) : default;

    /// <summary>What it covers in the space of its object.</summary>
    internal Rect Area
    {
        get
        {
            Rect area = Sprite?.Area ?? default;
            if (FlipsX) area.X = -area.X - area.Width;
            if (FlipsY) area.Y = -area.Y - area.Height;
            return area;
        }
    }
}
