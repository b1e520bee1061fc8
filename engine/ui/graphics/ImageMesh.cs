using System;
using System.Numerics;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>How pictures fill rectangles.</summary>
internal static class ImageMesh
{
    public static readonly Vector2 Middle = new(0.5f, 0.5f);

    /// <summary>Takes away what a picture leaves free of its rectangle, or what the rectangle leaves out of the picture.</summary>
    public static void Fit(ImageFit fit, Vector2 pictureSize, Vector2 focus, ref Rect area, ref Rect uv)
    {
        Vector2 scale = area.Size / Vector2.Abs(pictureSize);
        if (fit == ImageFit.Stretch || !(scale.X > 0 && scale.Y > 0 && float.IsFinite(scale.X + scale.Y))) return;
        if (fit == ImageFit.Contain) area = CutAround(area, new Vector2(Math.Min(scale.X, scale.Y)) / scale, Middle);
        else uv = CutAround(uv, scale / Math.Max(scale.X, scale.Y), focus);
    }

    /// <summary>
    /// The parts at the edges keep their size. Where there is no room for them, corners keep their shape. They meet where next to nothing is left
    /// between them: so thin a middle would be drawn from the texture's smallest copy, in which all its pictures are one.
    /// </summary>
    /// <param name="scale">Units of the rectangle for a pixel of the border.</param>
    public static PictureParts Slice(Rect area, Rect uv, Sprite sprite, float scale)
    {
        Vector4 border = sprite.Border * Math.Max(scale, 0), pixels = sprite.Border;
        float across = Math.Min(1, area.Width / Math.Max(border.X + border.Z, float.Epsilon));
        float along = Math.Min(1, area.Height / Math.Max(border.Y + border.W, float.Epsilon));
        border *= Math.Min(across, along);
        float width = uv.Width / sprite.Rect.Width, height = uv.Height / sprite.Rect.Height;
        return new PictureParts(
            Cut(area.X, area.Width, border.X, border.Z),
            Cut(area.Y, area.Height, border.Y, border.W),
            new(uv.X, uv.X + pixels.X * width, uv.X + uv.Width - pixels.Z * width, uv.X + uv.Width),
            new(uv.Y, uv.Y + pixels.Y * height, uv.Y + uv.Height - pixels.W * height, uv.Y + uv.Height));

        static Vector4 Cut(float start, float length, float first, float last)
        {
            float low = start + first, high = start + length - last;
            if (high - low < 1) low = high = (low + high) / 2;
            return new Vector4(start, low, high, start + length);
        }
    }

    /// <summary>The share of a picture that grows from an edge.</summary>
    public static PictureParts Fill(Rect area, Rect uv, Edge start, float amount)
    {
        (Vector2 from, Vector2 to) = start switch
        {
            Edge.Left => (Vector2.Zero, new Vector2(amount, 1)),
            Edge.Right => (new Vector2(1 - amount, 0), Vector2.One),
            Edge.Bottom => (Vector2.Zero, new Vector2(1, amount)),
            _ => (new Vector2(0, 1 - amount), Vector2.One),
        };
        return new PictureParts(Part(area), Part(uv));

        Rect Part(Rect whole) => new(whole.X + whole.Width * from.X, whole.Y + whole.Height * from.Y,
            whole.Width * (to.X - from.X), whole.Height * (to.Y - from.Y));
    }

    public static void Add(GraphicMesh mesh, in PictureParts parts, Colour32 colour)
    {
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                Vector2 min = new(parts.X[column], parts.Y[row]), max = new(parts.X[column + 1], parts.Y[row + 1]);
                if (max.X <= min.X || max.Y <= min.Y) continue;
                AddQuad(mesh, min, max, new(parts.U[column], parts.V[row]), new(parts.U[column + 1], parts.V[row + 1]), colour);
            }
        }
    }

    /// <summary>A fan around the middle, from the middle of an edge on, out to the edges of the rectangle.</summary>
    public static void AddFilledCircle(GraphicMesh mesh, Rect area, Rect uv, Colour32 colour, Edge start, float amount, bool clockwise)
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

        GraphicVertex At(Vector2 share) => new(new Vector3(area.Min + area.Size * share, 0), colour, uv.Min + uv.Size * share);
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

    private static Rect CutAround(Rect whole, Vector2 share, Vector2 point)
    {
        Vector2 size = whole.Size * share, min = whole.Min + (whole.Size - size) * point;
        return new Rect(min.X, min.Y, size.X, size.Y);
    }
}
