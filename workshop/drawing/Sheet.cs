using System;
using System.Collections.Generic;
using System.IO;
using SkiaSharp;
using Stage.Drawing;

namespace Lyrra.Workshop.Drawing;

/// <summary>
/// Shapes that share a picture, each with a sprite that shows it. They are painted in units of the canvas, at twice their size: on a
/// sliced image, a border scale of 0.5 makes them as large as they were painted.
/// </summary>
internal sealed class Sheet(string address, int width)
{
    private const int Scale = 2;

    /// <summary>Room between shapes, so that small copies of the picture don't mix them.</summary>
    private const int Gap = 16;

    private readonly List<(string Name, SKSizeI Size, Borders Borders, Action<SKCanvas> Paint)> _shapes = [];

    /// <param name="paint">May paint beyond the edges: where a shape is stretched, that keeps them from fading.</param>
    public void Add(string name, int width, int height, Borders borders, Action<SKCanvas> paint) =>
        _shapes.Add((name, new SKSizeI(width * Scale, height * Scale), borders, paint));

    public void Write(string content)
    {
        string folder = Path.Combine(content, address);
        Directory.CreateDirectory(folder);
        var places = new List<SKPointI>();
        (int x, int y, int rowEnd) = (Gap, Gap, 0);
        foreach ((_, SKSizeI size, _, _) in _shapes)
        {
            if (x + size.Width + Gap > width) (x, y) = (Gap, rowEnd);
            places.Add(new SKPointI(x, y));
            x += size.Width + Gap;
            rowEnd = Math.Max(rowEnd, y + size.Height + Gap);
        }

        WriteTexture(content, $"{address}/sheet", Paint(width, rowEnd, canvas =>
        {
            for (int i = 0; i < _shapes.Count; i++)
            {
                (_, SKSizeI size, _, Action<SKCanvas> paint) = _shapes[i];
                canvas.Save();
                canvas.ClipRect(SKRect.Create(places[i].X - Gap / 2, places[i].Y - Gap / 2, size.Width + Gap, size.Height + Gap));
                canvas.Translate(places[i].X, places[i].Y);
                canvas.Scale(Scale);
                paint(canvas);
                canvas.Restore();
            }
        }));
        for (int i = 0; i < _shapes.Count; i++)
        {
            (string name, SKSizeI size, Borders borders, _) = _shapes[i];
            string rect = $"[{places[i].X}, {rowEnd - places[i].Y - size.Height}, {size.Width}, {size.Height}]";
            string border = borders == default
                ? ""
                : $", \"border\": [{borders.Left * Scale}, {borders.Bottom * Scale}, {borders.Right * Scale}, {borders.Top * Scale}]";
            File.WriteAllText(Path.Combine(folder, $"{name}.json"),
                $$"""{ "data": "Sprite", "fields": { "texture": "{{address}}/sheet", "rect": {{rect}}{{border}} } }""" + "\n");
        }
    }

    /// <summary>For pictures that are drawn at many sizes.</summary>
    public static void WriteTexture(string content, string address, Picture picture)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(content, address))!);
        picture.Store(Path.Combine(content, $"{address}-picture.png"));
        File.WriteAllText(Path.Combine(content, $"{address}.texture"), $$"""{ "picture": "{{address}}-picture", "filter": "Mipmapped" }""" + "\n");
    }

    public static Picture Paint(int width, int height, Action<SKCanvas> paint)
    {
        // Skia blends only colours that are multiplied with their alpha.
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using (var canvas = new SKCanvas(bitmap)) paint(canvas);
        var picture = new Picture(width, height);
        for (int y = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
            {
                SKColor colour = bitmap.GetPixel(x, height - 1 - y);
                picture[x, y] = new Stage.Colour32(colour.Red, colour.Green, colour.Blue, colour.Alpha);
            }
        }

        return picture;
    }
}

/// <summary>The parts of a sprite that keep their size, in units of the canvas.</summary>
internal readonly record struct Borders(int Left, int Bottom, int Right, int Top)
{
    public static Borders Of(int all) => new(all, all, all, all);
}
