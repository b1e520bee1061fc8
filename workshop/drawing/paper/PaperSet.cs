using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>
/// A set of the paper theatre. All of its sheets are painted in one picture, as the camera sees them from its place: 100 are a unit of the
/// world, puppets stand at a height of 0, and what is up is negative. Each sheet then goes to its own depth, and is made larger by as much as
/// it moves away. When the camera drifts, they shift against each other.
/// </summary>
/// <param name="hasFeet">Whether sheets that templates place have their point where the drawing has (0, 0), and not in their middle.</param>
internal sealed class PaperSet(string address, bool hasFeet = false)
{
    /// <summary>Where the camera stands: how far in front of the puppets, and how high.</summary>
    private const float Distance = 11, EyeLevel = 1.08f;

    private readonly List<Sheet> _sheets = [];
    private readonly Dictionary<string, (float Detail, string Shader)> _pages = [];

    private string _page = "";

    /// <summary>The next sheets share a picture.</summary>
    /// <param name="detail">Texels for each unit that is painted.</param>
    public void Page(string name, float detail, string shader = Paper.Shader)
    {
        _page = name;
        _pages.Add(name, (detail, shader));
    }

    /// <summary>The next sheet to the front.</summary>
    /// <param name="depth">How far behind the puppets.</param>
    /// <param name="box">Left, top, right and bottom of what is painted. Beyond them there is room for its shadow.</param>
    /// <param name="isProp">True for something that comes and goes with the story: it lies below "props", and is hidden at first.</param>
    public void Add(string name, float depth, (float Left, float Top, float Right, float Bottom) box, Action<SKCanvas> paint, bool isProp = false)
    {
        float margin = Paper.Margin / _pages[_page].Detail;
        var room = new SKRect(box.Left - margin, box.Top - margin, box.Right + margin, box.Bottom + margin);
        _sheets.Add(new Sheet(name, _page, depth, room, paint, isProp));
    }

    /// <summary>Something that a template puts where it wants.</summary>
    /// <param name="goesOn">Whether it covers the beginning of another sheet that goes on to the right. Then its own end can't be seen.</param>
    public void Add(string name, (float Left, float Top, float Right, float Bottom) box, Action<SKCanvas> paint, bool goesOn = false)
    {
        Add(name, float.NaN, box, paint, isProp: false);
        _sheets[^1] = _sheets[^1] with { GoesOn = goesOn };
    }

    /// <summary>Writes the pictures, a sprite for each sheet, and a template with all that have their place.</summary>
    public void Write(string content)
    {
        foreach ((string page, (float detail, string shader)) in _pages) WritePage(content, page, detail, shader);
        List<string> placed = [], props = [];
        foreach (Sheet sheet in _sheets)
        {
            if (float.IsNaN(sheet.Depth)) continue;
            float scale = (Distance + sheet.Depth) / Distance;
            float x = sheet.Box.MidX / 100 * scale, y = EyeLevel + (-sheet.Box.MidY / 100 - EyeLevel) * scale;
            // Puppets have 0 to 99.
            int order = (int)MathF.Round(sheet.Depth * -100) + (sheet.Depth < 0 ? 100 : 0);
            string hidden = sheet.IsProp ? "\"active\": false, " : "";
            string transform = FormattableString.Invariant(
                $"\"position\": [{x:0.###}, {y:0.###}, {sheet.Depth}], \"scale\": [{scale:0.####}, {scale:0.####}, 1]");
            string picture = $"\"sprite\": \"{address}/{sheet.Name}\", \"sharedMaterials\": [\"{address}/{sheet.Page}\"]";
            (sheet.IsProp ? props : placed).Add($$"""
                  { "name": "{{sheet.Name}}", {{hidden}}"transform": { {{transform}} },
                    "components": { "SpriteRenderer": { {{picture}}, "sortingOrder": {{order}} } } }
                """);
        }

        if (placed.Count == 0) return;
        placed.Add($"  {{ \"name\": \"props\", \"children\": [{string.Join(",", props.Select(static prop => $"\n  {prop}"))} ] }}");
        File.WriteAllText(Path.Combine(content, $"{address}/sheets.json"),
            $"// Drawn by dotnet run --project workshop -- draw.\n{{ \"object\": {{ \"children\": [\n{string.Join(",\n", placed)}\n] }} }}\n");
    }

    private void WritePage(string content, string name, float detail, string shader)
    {
        Sheet[] sheets = [.. _sheets.Where(sheet => sheet.Page == name).OrderByDescending(sheet => sheet.Box.Height)];
        SKSizeI[] sizes = [.. sheets.Select(sheet => new SKSizeI((int)(sheet.Box.Width * detail), (int)(sheet.Box.Height * detail)))];
        // The width that wastes least. No graphics card has to take a longer side.
        int narrowest = (sizes.Max(size => size.Width) + 15) / 16;
        (int width, int height) = Enumerable.Range(narrowest, 2048 / 16 - narrowest + 1).Select(blocks => (Width: blocks * 16, Pack(sizes, blocks * 16).Height))
            .Where(size => size.Height <= 2048).MinBy(size => size.Width * size.Height);
        SKPointI[] places = Pack(sizes, width).Places;
        using SKBitmap page = Paper.Page(width, height, canvas =>
        {
            for (int i = 0; i < sheets.Length; i++)
            {
                canvas.Save();
                // Where a sheet ends in its picture, it has a rim and a shadow. There is room for some more of it.
                canvas.ClipRect(SKRect.Create(places[i].X, places[i].Y, sizes[i].Width + (sheets[i].GoesOn ? Paper.Margin / 2 : 0), sizes[i].Height));
                canvas.Translate(places[i].X, places[i].Y);
                canvas.Scale(detail);
                canvas.Translate(-sheets[i].Box.Left, -sheets[i].Box.Top);
                sheets[i].Paint(canvas);
                canvas.Restore();
            }
        });
        Paper.Write(content, $"{address}/{name}", page, shader: shader);
        for (int i = 0; i < sheets.Length; i++)
        {
            (SKRect box, SKSizeI size) = (sheets[i].Box, sizes[i]);
            string rect = $"[{places[i].X}, {height - places[i].Y - size.Height}, {size.Width}, {size.Height}]";
            string pivot = hasFeet && float.IsNaN(sheets[i].Depth)
                ? FormattableString.Invariant($", \"pivot\": [{-box.Left / box.Width:0.####}, {box.Bottom / box.Height:0.####}]")
                : "";
            string fields = FormattableString.Invariant(
                $$"""
                "texture": "{{address}}/{{name}}-texture", "rect": {{rect}}{{pivot}}, "pixelsPerUnit": {{detail * 100}}
                """);
            File.WriteAllText(
                Path.Combine(content, $"{address}/{sheets[i].Name}.json"), $$"""{ "data": "Sprite", "fields": { {{fields}} } }""" + "\n");
        }
    }

    /// <summary>In rows. The highest come first, and each goes where there is room for it.</summary>
    private static (SKPointI[] Places, int Height) Pack(SKSizeI[] sizes, int width)
    {
        // A sheet can be painted up to its edge, and would throw its shadow on the next one.
        const int gap = Paper.Margin;
        var places = new SKPointI[sizes.Length];
        // How far each row is filled, and where it ends below.
        List<(int X, int Y, int End)> rows = [];
        for (int i = 0; i < sizes.Length; i++)
        {
            int row = rows.FindIndex(row => row.X + sizes[i].Width <= width);
            if (row < 0)
            {
                int top = rows.Count == 0 ? 0 : rows[^1].End + gap;
                row = rows.Count;
                rows.Add((0, top, top + sizes[i].Height));
            }

            places[i] = new SKPointI(rows[row].X, rows[row].Y);
            rows[row] = rows[row] with { X = rows[row].X + sizes[i].Width + gap };
        }

        return (places, (rows[^1].End + 15) / 16 * 16);
    }

    private sealed record Sheet(string Name, string Page, float Depth, SKRect Box, Action<SKCanvas> Paint, bool IsProp)
    {
        public bool GoesOn { get; init; }
    }
}
