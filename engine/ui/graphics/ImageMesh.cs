using System;
using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>The vertices of a sprite in each of its styles.</summary>
internal static class ImageMesh
{
    /// <summary>Where the sprite lies in its texture, in shares.</summary>
    public static Rect PartOf(Sprite? sprite)
    {
        if (sprite?.Texture is not { } texture) return new Rect(0, 0, 1, 1);
        var pixel = new Vector2(1f / texture.Width, 1f / texture.Height);
        return Rect.FromCorners(sprite.Rect.Min * pixel, sprite.Rect.Max * pixel);
    }

    /// <summary>A rectangle from the share "from" to the share "to" of the whole one, with the same part of the picture.</summary>
    public static void AddPart(GraphicMesh mesh, Rect part, Colour32 colour, Vector2 from, Vector2 to)
    {
        Vector2 min = Lerp(mesh.Rect, from), max = Lerp(mesh.Rect, to), low = Lerp(part, from), high = Lerp(part, to);
        AddQuad(mesh, min, max, low, high, colour);
    }

    /// <summary>Nine pieces, of which those at the edges keep their size. Where there is no room for it, corners keep their shape.</summary>
    public static void AddSliced(GraphicMesh mesh, Sprite sprite, Rect part, Colour32 colour)
    {
        Rect rect = mesh.Rect;
        Vector4 border = sprite.Border;
        float across = Math.Min(1, rect.Width / Math.Max(border.X + border.Z, float.Epsilon));
        float along = Math.Min(1, rect.Height / Math.Max(border.Y + border.W, float.Epsilon));
        border *= Math.Min(across, along);
        Span<float> x = [rect.X, rect.X + border.X, rect.X + rect.Width - border.Z, rect.X + rect.Width];
        Span<float> y = [rect.Y, rect.Y + border.Y, rect.Y + rect.Height - border.W, rect.Y + rect.Height];
        float width = part.Width / sprite.Rect.Width, height = part.Height / sprite.Rect.Height;
        Span<float> u = [part.X, part.X + sprite.Border.X * width, part.X + part.Width - sprite.Border.Z * width, part.X + part.Width];
        Span<float> v = [part.Y, part.Y + sprite.Border.Y * height, part.Y + part.Height - sprite.Border.W * height, part.Y + part.Height];
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
                AddQuad(mesh, new(x[column], y[row]), new(x[column + 1], y[row + 1]), new(u[column], v[row]), new(u[column + 1], v[row + 1]), colour);
            }
        }
    }

    public static void AddFilledLine(GraphicMesh mesh, Rect part, Colour32 colour, Edge start, float amount)
    {
        (Vector2 from, Vector2 to) = start switch
        {
            Edge.Left => (Vector2.Zero, new Vector2(amount, 1)),
            Edge.Right => (new Vector2(1 - amount, 0), Vector2.One),
            Edge.Bottom => (Vector2.Zero, new Vector2(1, amount)),
            _ => (new Vector2(0, 1 - amount), Vector2.One),
        };
        if (amount > 0) AddPart(mesh, part, colour, from, to);
    }

    /// <summary>A fan around the middle, from the middle of an edge on, out to the edges of the rectangle.</summary>
    public static void AddFilledCircle(GraphicMesh mesh, Rect part, Colour32 colour, Edge start, float amount, bool clockwise)
    {
        float first = start switch { Edge.Right => 0, Edge.Top => 0.25f, Edge.Left => 0.5f, _ => 0.75f };
        var centre = new Vector2(0.5f);
        Vector2 last = OnEdge(first);
        // An eighth of a turn at a time never cuts a corner off.
        for (float done = 0; done < amount;)
        {
            done = Math.Min(amount, (MathF.Floor(done * 8 + 0.001f) + 1) / 8);
            Vector2 next = OnEdge(first + (clockwise ? -done : done));
            mesh.AddTriangle(At(centre), At(last), At(next));
            last = next;
        }

        GraphicVertex At(Vector2 share) => new(new Vector3(Lerp(mesh.Rect, share), 0), colour, Lerp(part, share));
    }

    public static void AddQuad(GraphicMesh mesh, Vector2 min, Vector2 max, Vector2 low, Vector2 high, Colour32 colour) => mesh.AddQuad(
        new(new Vector3(min, 0), colour, low),
        new(new Vector3(min.X, max.Y, 0), colour, new Vector2(low.X, high.Y)),
        new(new Vector3(max, 0), colour, high),
        new(new Vector3(max.X, min.Y, 0), colour, new Vector2(high.X, low.Y)));

    /// <summary>The point of the unit square's edge in a direction, counted in turns from the right upwards.</summary>
    private static Vector2 OnEdge(float turns)
    {
        (float sine, float cosine) = MathF.SinCos(turns * MathF.Tau);
        return new Vector2(0.5f) + new Vector2(cosine, sine) * (0.5f / Math.Max(MathF.Abs(sine), MathF.Abs(cosine)));
    }

    private static Vector2 Lerp(Rect rect, Vector2 share) => rect.Min + rect.Size * share;
}
