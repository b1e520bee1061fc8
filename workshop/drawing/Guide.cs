/*
 * Paints an owl with a scarf and a lantern and stores it as a texture, together with a small JSON
 * file that describes a sprite on it. Write starts the work, and Paint draws from back to front,
 * so the order of its calls decides what covers what. Most parts go through Cut, which adds shadow
 * and edge and can paint a pattern inside the shape. Fill, Stroke and Light draw plain marks
 * without either.
 */
using System;
using System.IO;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>The owl that speaks to players outside of stories, cut from paper.</summary>
internal static class Guide
{
    /// <summary>
    /// Outlines are written for a page of 320 by 400. The factor enlarges both the page and the
    /// canvas, so the two must use the same one: here 640 by 800 pixels.
    /// </summary>
    private const int Scale = 2;

    private const string Address = "UI/Base/Sprites/FTUE_FTUEChar_Intro";

    public static void Write(string content)
    {
        Sheet.WriteTexture(content, $"{Address}-texture", Sheet.Paint(320 * Scale, 400 * Scale, Paint));
        // The sprite names its texture by the same address, without the content folder or an
        // ending. WriteAllText replaces an existing file but creates no folder, so the one in the
        // address must exist by now.
        File.WriteAllText(Path.Combine(content, $"{Address}.json"), $$"""{ "data": "Sprite", "fields": { "texture": "{{Address}}-texture" } }""" + "\n");
    }

    private static void Paint(SKCanvas canvas)
    {
        canvas.Scale(Scale);
        // The far side: tail, far wing and feet.
        Cut(canvas, "#3a2f63", "M120 330 L108 384 L134 374 L152 390 L172 376 L196 386 L192 330 Z");
        // The feet reach up to y 362 and the body down to 372. As the body comes later, it hides
        // their tops.
        Cut(canvas, "#f0a044", "M112 362 C104 362 98 372 96 382 L112 378 L116 386 L126 378 L138 384 C138 370 130 362 112 362 Z");
        Cut(canvas, "#f0a044", "M208 362 C200 362 190 370 184 384 L196 378 L206 386 L212 378 L226 382 C224 372 218 362 208 362 Z");
        // The body, with a breast of rows of feathers.
        Cut(canvas, "#5b4a94", "M160 92 C236 92 258 170 254 238 C250 320 214 372 160 372 C106 372 70 320 66 238 C62 170 84 92 160 92 Z");
        Cut(canvas, "#e9dcc4", "M160 186 C208 186 218 226 216 262 C212 320 190 356 160 356 C130 356 108 320 104 262 C102 226 112 186 160 186 Z", inside =>
        {
            for (int row = 0; row < 5; row++)
            {
                for (int i = -3; i <= 3; i++)
                {
                    // Odd rows are shifted by half a step, 15, so that feathers sit between those
                    // above. Row 0 runs from x 70 to 250, wider than the breast, and the clip in
                    // Cut removes what lies outside.
                    float x = 160 + (i + (row % 2) * 0.5f) * 30, y = 232 + row * 26;
                    Stroke(inside, "#b99f86", 3, FormattableString.Invariant($"M{x - 10} {y} C{x - 8} {y + 12} {x + 8} {y + 12} {x + 10} {y}"));
                }
            }
        });
        // The head with its tufts.
        Cut(canvas, "#6b58ab", """
            M72 66 C70 40 74 24 82 12 C96 34 122 46 160 46 C198 46 224 34 238 12 C246 24 250 40 248 66
            C268 100 262 154 228 176 C190 196 130 196 92 176 C58 154 52 100 72 66 Z
            """);
        Cut(canvas, "#8673c6", """
            M160 62 C184 74 246 70 246 122 C246 158 206 172 182 160 C172 156 166 148 160 136
            C154 148 148 156 138 160 C114 172 74 158 74 122 C74 70 136 74 160 62 Z
            """);
        foreach (int x in (ReadOnlySpan<int>)[116, 204])
        {
            Cut(canvas, "#ffc05c", Circle(x, 116, 36));
            Cut(canvas, "#fff6e2", Circle(x, 116, 29));
            // The pupils move 5 towards the beak, to 121 and 199. The glints lie at 127 and 205,
            // so both are 6 to the right of their pupil and 8 above it, as if from one light.
            Cut(canvas, "#1d1730", Circle(x + (x < 160 ? 5 : -5), 118, 17), inside => Fill(inside, "#ffffff", Circle(x + (x < 160 ? 11 : 1), 110, 6)));
        }

        Stroke(canvas, "#ffc05c", 6, "M149 106 C154 100 166 100 171 106");
        Cut(canvas, "#f0a044", "M148 132 C154 126 166 126 172 132 C172 146 166 158 160 164 C154 158 148 146 148 132 Z");
        // A scarf for the evening, and a lantern in the near wing.
        Cut(canvas, "#c8475a", "M196 188 L226 196 L232 262 L218 254 L208 266 L198 254 L188 262 Z", inside => Stroke(inside, "#f2a08f", 5, "M186 236 L236 234"));
        // The band comes after the hanging end and covers the top of it.
        Cut(canvas, "#e0596a", "M84 168 C124 194 196 194 236 168 C246 178 246 192 238 200 C196 222 124 222 82 200 C74 192 74 178 84 168 Z",
            inside => Stroke(inside, "#f2a08f", 5, "M112 176 L106 212 M214 176 L220 210"));
        // The glow is painted before the lantern, so it shines around the frame and not over it.
        Light(canvas, 56, 306, 55);
        Stroke(canvas, "#2a2142", 4, "M42 280 C42 256 70 256 70 280");
        Cut(canvas, "#2a2142", "M34 280 L78 280 L72 270 L40 270 Z");
        Cut(canvas, "#ffdb8a", "M38 280 L74 280 L78 326 L34 326 Z", inside => Fill(inside, "#fff8e0", "M56 290 C68 306 66 320 56 322 C46 320 44 306 56 290 Z"));
        Cut(canvas, "#2a2142", "M30 326 L82 326 L82 334 L30 334 Z");
        // Comes after the lantern because its lower edge, near y 266, covers the top of the handle
        // at about 262. The wing thus seems to hold it.
        Cut(canvas, "#4b3c80", "M84 204 C56 214 40 236 46 262 C56 270 72 268 78 258 C96 262 112 246 112 222 C110 210 98 202 84 204 Z",
            inside => Stroke(inside, "#6b58ab", 4, "M62 250 C70 238 78 232 90 228 M76 256 C84 246 92 242 102 238"));
        Cut(canvas, "#4b3c80", "M240 206 C266 226 272 274 252 312 C240 326 224 316 222 296 C214 262 218 226 240 206 Z",
            inside => Stroke(inside, "#6b58ab", 4, "M236 240 C246 258 248 276 244 296 M254 250 C260 266 260 280 256 294"));
    }

    /// <summary>A sheet of paper: it throws a soft shadow on what lies below, and its edge catches the light from the upper left.</summary>
    private static void Cut(SKCanvas canvas, string colour, string outline, Action<SKCanvas>? paint = null)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using var shadow = new SKPaint
        {
            Color = new SKColor(12, 8, 30, 90), IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 4),
        };
        // The shift is for the shadow alone and has to be undone before the sheet itself is drawn.
        canvas.Save();
        canvas.Translate(2, 4);
        canvas.DrawPath(path, shadow);
        canvas.Restore();
        using var fill = new SKPaint { Color = SKColor.Parse(colour), IsAntialias = true };
        canvas.DrawPath(path, fill);
        canvas.Save();
        // From here to the last Restore, drawing stays within the outline. The pattern comes
        // before the edge, so the edge remains visible on top.
        canvas.ClipPath(path, SKClipOperation.Intersect, antialias: true);
        paint?.Invoke(canvas);
        using var edge = new SKPaint { Color = SKColors.White.WithAlpha(80), IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 2.4f };
        // The line reaches 1.2 to each side of the outline, and the shift is about 1.3 long. At
        // the upper left some 2.5 of it therefore falls inside the clip, while at the lower right
        // it is pushed out and vanishes.
        canvas.Translate(0.8f, 1);
        canvas.DrawPath(path, edge);
        canvas.Restore();
    }

    private static void Fill(SKCanvas canvas, string colour, string outline)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using var paint = new SKPaint { Color = SKColor.Parse(colour), IsAntialias = true };
        canvas.DrawPath(path, paint);
    }

    private static void Stroke(SKCanvas canvas, string colour, float width, string line)
    {
        using SKPath path = SKPath.ParseSvgPathData(line);
        using var paint = new SKPaint
        {
            Color = SKColor.Parse(colour), IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = width, StrokeCap = SKStrokeCap.Round,
        };
        canvas.DrawPath(path, paint);
    }

    /// <summary>
    /// The gradient reaches alpha 0 at the radius of the circle, so no rim shows.
    /// </summary>
    private static void Light(SKCanvas canvas, float x, float y, float radius)
    {
        using SKShader glow = SKShader.CreateRadialGradient(
            new SKPoint(x, y), radius, [new SKColor(255, 205, 120, 150), new SKColor(255, 190, 90, 0)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = glow };
        canvas.DrawCircle(x, y, radius, paint);
    }

    /// <summary>
    /// Starts at the leftmost point and goes there and back in two half arcs, since a single arc
    /// that ends where it starts draws nothing. For 116, 116 and 36 it runs from x 80 to 152 and
    /// back.
    /// </summary>
    private static string Circle(float x, float y, float radius) =>
        FormattableString.Invariant($"M{x - radius} {y} a{radius} {radius} 0 1 0 {radius * 2} 0 a{radius} {radius} 0 1 0 {-radius * 2} 0 Z");
}
