using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>The look of lines and trails: a band through points of the world that faces the camera.</summary>
internal readonly record struct Band(Colour StartColour, Colour EndColour, float StartWidth, float EndWidth)
{
    /// <summary>
    /// The sharpest corner that is drawn with a point (the cosine between both pieces). Sharper ones would reach far out, and are cut off.
    /// </summary>
    private const float SharpestCorner = -0.5f;

    /// <summary>The box around it, from wherever it is seen.</summary>
    public Bounds Around(ReadOnlySpan<Vector3> points)
    {
        if (points.IsEmpty) return default;
        Vector3 min = points[0], max = min;
        foreach (Vector3 point in points) (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        var margin = new Vector3(MathF.Max(StartWidth, EndWidth));
        return Bounds.FromCorners(min - margin, max + margin);
    }

    /// <summary>Colour, width and texture change evenly with the way, however many points it has.</summary>
    public void Draw(Painter painter, ReadOnlySpan<Vector3> points)
    {
        float length = 0, walked = 0;
        for (int i = 1; i < points.Length; i++) length += Vector3.Distance(points[i - 1], points[i]);
        if (!(length > 0)) return;
        Viewpoint view = painter.Viewpoint;
        int from = 0, to = Next(points, 0);
        Vector3 start = Across(view, points[from], points[to]);
        while (to < points.Length)
        {
            int next = Next(points, to);
            Vector3 end = Across(view, points[to], points[to] * 2 - points[from]), following = end;
            if (next < points.Length)
            {
                following = Across(view, points[to], points[next]);
                float turn = Vector3.Dot(end, following);
                if (turn > SharpestCorner) end = following = (end + following) / (1 + turn);
            }

            Span<Vertex> corners = painter.AddQuad();
            AddEnd(points[from], start, walked / length, out corners[0], out corners[1]);
            walked += Vector3.Distance(points[from], points[to]);
            AddEnd(points[to], end, walked / length, out corners[3], out corners[2]);
            if (end != following)
            {
                Span<Vertex> corner = painter.AddQuad();
                AddEnd(points[to], end, walked / length, out corner[0], out corner[2]);
                AddEnd(points[to], following, walked / length, out corner[1], out corner[3]);
            }

            (from, to, start) = (to, next, following);
        }
    }

    /// <summary>The next point that lies elsewhere.</summary>
    private static int Next(ReadOnlySpan<Vector3> points, int index)
    {
        int next = index + 1;
        while (next < points.Length && points[next] == points[index]) next++;
        return next;
    }

    /// <summary>
    /// The direction to the side of a point, as the camera sees the way to the next one. Zero where it looks along that way.
    /// </summary>
    private static Vector3 Across(Viewpoint view, Vector3 point, Vector3 ahead) =>
        Vector3.Cross(view.DirectionTo(point), (ahead - point).Normalized()).Normalized();

    private void AddEnd(Vector3 point, Vector3 across, float share, out Vertex low, out Vertex high)
    {
        Colour32 colour = Colour.Lerp(StartColour, EndColour, share);
        Vector3 half = across * (float.Lerp(StartWidth, EndWidth, share) / 2);
        low = new Vertex(point - half, colour, new Vector2(share, 0));
        high = new Vertex(point + half, colour, new Vector2(share, 1));
    }
}
