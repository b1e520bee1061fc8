using System;
using System.IO;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using static Lyrra.Workshop.Drawing.Paper;

namespace Lyrra.Workshop.Making.Lantern;

/// <summary>The provisions that players pay with in the story of the lantern, cut from paper.</summary>
internal static class Pantry
{
    private const int Side = 96;

    public static void Write(string content)
    {
        Thing("oil", canvas =>
        {
            Cut(canvas, "#ffc05c", "M48 8 C58 28 76 42 76 60 C76 78 64 90 48 90 C32 90 20 78 20 60 C20 42 38 28 48 8 Z");
            Cut(canvas, "#ffe3a0", "M36 48 C30 56 30 66 36 72 C40 66 40 56 42 46 Z");
        });
        Thing("soup", canvas =>
        {
            Cut(canvas, "#b9aed0", "M36 8 C44 16 30 22 38 32 L43 32 C36 22 50 16 41 8 Z M56 8 C64 16 50 22 58 32 L63 32 C56 22 70 16 61 8 Z");
            Cut(canvas, "#e98a6a", "M8 44 L88 44 C88 68 74 82 62 84 L62 90 L34 90 L34 84 C22 82 8 68 8 44 Z");
            Cut(canvas, "#8fbf7a", "M14 40 C14 34 82 34 82 40 C82 48 14 48 14 40 Z");
        });

        void Thing(string name, Action<SKCanvas> paint)
        {
            Sheet.WriteTexture(content, $"lantern_{name}-texture", Sheet.Paint(Side, Side, paint));
            File.WriteAllText(Path.Combine(content, $"lantern_{name}.json"), $$"""{ "data": "Sprite", "fields": { "texture": "lantern_{{name}}-texture" } }""" + "\n");
        }
    }
}
