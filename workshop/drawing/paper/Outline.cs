using System;
using System.Collections.Generic;
using System.Linq;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>Outlines and details that all puppets share, so that they look made by one hand.</summary>
internal static class Outline
{
    public const string Ink = "#221d33", Cream = "#fbf0da", Brass = "#d9a648";

    public static string Circle(float x, float y, float radius) => Oval(x, y, radius, radius);

    /// <summary>An outline that is drawn around (0, 0), at a place of its own.</summary>
    public static string At(float x, float y, string outline)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using var placed = new SKPathBuilder();
        placed.AddPath(path, x, y);
        using SKPath moved = placed.Detach();
        return moved.ToSvgPathData();
    }

    public static string Oval(float x, float y, float width, float height) =>
        FormattableString.Invariant($"M{x - width} {y} a{width} {height} 0 1 0 {width * 2} 0 a{width} {height} 0 1 0 {-width * 2} 0 Z");

    /// <summary>A part of a limb, with round ends: two of them that share an end never gape, however they turn.</summary>
    public static string Limb(float x, float y, float radius, float toX, float toY, float toRadius)
    {
        float length = SKPoint.Distance(new SKPoint(x, y), new SKPoint(toX, toY));
        float along = MathF.Atan2(toY - y, toX - x), side = MathF.Acos((radius - toRadius) / length);
        (float sin, float cos) = MathF.SinCos(along - side);
        (float otherSin, float otherCos) = MathF.SinCos(along + side);
        int isWide = side > MathF.PI / 2 ? 1 : 0;
        return FormattableString.Invariant($"M{x + cos * radius} {y + sin * radius} L{toX + cos * toRadius} {toY + sin * toRadius} ")
            + FormattableString.Invariant($"A{toRadius} {toRadius} 0 {isWide} 1 {toX + otherCos * toRadius} {toY + otherSin * toRadius} ")
            + FormattableString.Invariant($"L{x + otherCos * radius} {y + otherSin * radius} ")
            + FormattableString.Invariant($"A{radius} {radius} 0 {1 - isWide} 1 {x + cos * radius} {y + sin * radius} Z");
    }

    /// <summary>A neck or a tail: a smooth line through some points, as wide at each to both sides as its third number says.</summary>
    public static string Ribbon(params ReadOnlySpan<(float X, float Y, float Width)> points)
    {
        List<(SKPoint At, SKPoint Side)> line = Follow(points, steps: 8);
        string left = string.Join(" L", line.Select(point => Write(point.At + point.Side)));
        string right = string.Join(" L", line.AsEnumerable().Reverse().Select(point => Write(point.At - point.Side)));
        (float end, float start) = (points[^1].Width, points[0].Width);
        return FormattableString.Invariant($"M{left} A{end} {end} 0 0 1 {right} A{start} {start} 0 0 1 {Write(line[0].At + line[0].Side)} Z");

        static string Write(SKPoint point) => FormattableString.Invariant($"{point.X} {point.Y}");
    }

    /// <summary>The way from one point to the next in some steps, and from there to the left edge.</summary>
    public static List<(SKPoint At, SKPoint Side)> Follow(ReadOnlySpan<(float X, float Y, float Width)> points, int steps)
    {
        var line = new List<(SKPoint, SKPoint)>();
        for (int i = 0; i + 1 < points.Length; i++)
        {
            (var a, var b, var c, var d) = (points[Math.Max(i - 1, 0)], points[i], points[i + 1], points[Math.Min(i + 2, points.Length - 1)]);
            for (int step = 0; step < steps || step == steps && i + 2 == points.Length; step++)
            {
                float t = (float)step / steps;
                SKPoint way = At(t + 0.01f) - At(t - 0.01f);
                float share = Through(a.Width, b.Width, c.Width, d.Width, t) / way.Length;
                line.Add((At(t), new SKPoint(way.Y * share, -way.X * share)));
            }

            SKPoint At(float t) => new(Through(a.X, b.X, c.X, d.X, t), Through(a.Y, b.Y, c.Y, d.Y, t));
        }

        return line;

        static float Through(float a, float b, float c, float d, float t) =>
            b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    }

    /// <summary>Draws a pin, which holds two sheets together where one sees it.</summary>
    public static void Pin(SKCanvas canvas, float x, float y, float radius = 2.6f)
    {
        Paper.Fill(canvas, "#8a5f24", Circle(x, y, radius + 0.7f));
        Paper.Fill(canvas, Brass, Circle(x, y, radius));
        Paper.Fill(canvas, "#f6d78c", Circle(x, y, radius * 0.4f));
    }
}
