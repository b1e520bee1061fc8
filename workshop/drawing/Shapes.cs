using System;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>The shapes that dialogs are put together from. All of them are white: parts give the colours.</summary>
internal static class Shapes
{
    private const float Line = 2;

    public static void Write(string content)
    {
        var shapes = new Sheet("UI/Shapes", 1024);
        foreach ((string name, int radius) in (ReadOnlySpan<(string, int)>)[("card", 24), ("button", 16), ("pill", 32)])
        {
            int side = radius * 2 + 8;
            shapes.Add(name, side, side, Borders.Of(radius), canvas => Fill(canvas, SKRect.Create(side, side), radius));
            shapes.Add($"{name}-line", side, side, Borders.Of(radius), canvas =>
            {
                using SKPaint pen = Pen(Line);
                canvas.DrawRoundRect(SKRect.Create(Line / 2, Line / 2, side - Line, side - Line), radius - Line / 2, radius - Line / 2, pen);
            });
        }

        // Reaches 24 beyond the card that throws it: as far as the edge of the screen at most.
        shapes.Add("shadow", 128, 128, Borders.Of(56), canvas =>
        {
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9) };
            canvas.DrawRoundRect(SKRect.Create(24, 24, 80, 80), 24, 24, paint);
        });
        // Words stand on it: solid below, and gone where it begins. Its fade is stretched sideways, so it goes on beyond the edges.
        shapes.Add("ground", 8, 176, new Borders(0, 0, 0, 160), canvas =>
        {
            using var paint = new SKPaint { Shader = Fade(new SKPoint(0, 0), new SKPoint(0, 160)) };
            canvas.DrawRect(SKRect.Create(-20, 0, 48, 220), paint);
        });
        // The same for a height of a few units, where small copies of the long one would mix with what lies beside it.
        shapes.Add("edge", 8, 26, new Borders(0, 0, 0, 24), canvas =>
        {
            using var paint = new SKPaint { Shader = Fade(new SKPoint(0, 0), new SKPoint(0, 24)) };
            canvas.DrawRect(SKRect.Create(-20, 0, 48, 60), paint);
        });
        // A fade towards the side, for words beside a picture.
        shapes.Add("side", 160, 8, default, canvas =>
        {
            using var paint = new SKPaint { Shader = Fade(new SKPoint(160, 0), new SKPoint(0, 0)) };
            canvas.DrawRect(SKRect.Create(-20, -20, 200, 48), paint);
        });
        shapes.Add("spinner", 64, 64, default, canvas =>
        {
            using SKPaint pen = Pen(7);
            using SKShader tail = SKShader.CreateSweepGradient(new SKPoint(32, 32), [SKColors.Transparent, SKColors.White], [0.05f, 0.94f]);
            pen.Shader = tail;
            canvas.RotateDegrees(-90, 32, 32);
            canvas.DrawArc(SKRect.Create(6, 6, 52, 52), 18, 320, useCenter: false, pen);
        });
        // Masks what scrolls over a picture, and lets it fade out at both ends.
        shapes.Add("window", 8, 48, new Borders(0, 16, 0, 16), canvas =>
        {
            using var upper = new SKPaint { Shader = Fade(new SKPoint(0, 0), new SKPoint(0, 16)) };
            using var lower = new SKPaint { Shader = Fade(new SKPoint(0, 48), new SKPoint(0, 32)) };
            canvas.DrawRect(SKRect.Create(-20, 0, 48, 24), upper);
            canvas.DrawRect(SKRect.Create(-20, 24, 48, 24), lower);
        });
        // The point that leads from a tooltip to its object: it lies against the edge of the card.
        shapes.Add("point", 24, 12, default, canvas => FillPath(canvas, "M-4 14 L-4 12 C4 12 8 2 12 2 C16 2 20 12 28 12 L28 14 Z", 0));
        shapes.Add("arrow", 56, 56, default, canvas => FillPath(canvas, "M9 22 L28 22 L28 11 L47 28 L28 45 L28 34 L9 34 Z", 6));
        shapes.Write(content);

        var icons = new Sheet("UI/Icons", 512);
        foreach ((string name, string path) in (ReadOnlySpan<(string, string)>)
        [
            ("close", "M9 9 L23 23 M23 9 L9 23"),
            ("back", "M19 7 L10 16 L19 25"),
            ("next", "M13 7 L22 16 L13 25"),
            ("check", "M7 17 L13 23 L25 10"),
            ("bell", "M7 22 L25 22 C22 19 23 16 22 12 C21 8 19 6 16 6 C13 6 11 8 10 12 C9 16 10 19 7 22 Z M14 26 L18 26"),
            ("star", "M16 5 L19.3 12.3 L27 13.2 L21.3 18.5 L22.8 26 L16 22.2 L9.2 26 L10.7 18.5 L5 13.2 L12.7 12.3 Z"),
            ("lock", "M8 15 L24 15 L24 26 L8 26 Z M11 15 L11 11 C11 4.5 21 4.5 21 11 L21 15"),
            ("settings", "M5 10 L12 10 M18 10 L27 10 M15 7 A3 3 0 1 0 15 13 A3 3 0 1 0 15 7 M5 22 L16 22 M22 22 L27 22 M19 19 A3 3 0 1 0 19 25 A3 3 0 1 0 19 19"),
            ("sound", "M6 12 L11 12 L17 7 L17 25 L11 20 L6 20 Z M21 12 C23 14 23 18 21 20 M24.5 8.5 C28.5 12.5 28.5 19.5 24.5 23.5"),
            ("language", "M16 5 A11 11 0 1 0 16 27 A11 11 0 1 0 16 5 M5 16 L27 16 M16 5 C10 10 10 22 16 27 M16 5 C22 10 22 22 16 27"),
            ("help", "M10.5 12 C10.5 4.5 21.5 4.5 21.5 12 C21.5 16 16 15.5 16 20 M16 26 L16 26.1"),
            ("copy", "M12 12 L25 12 L25 26 L12 26 Z M8 20 L7 20 L7 6 L20 6 L20 8"),
            ("player", "M16 6 A5 5 0 1 0 16 16 A5 5 0 1 0 16 6 M6 26 C6 19 26 19 26 26"),
            ("menu", "M7 10 L25 10 M7 16 L25 16 M7 22 L25 22"),
        ])
        {
            icons.Add(name, 32, 32, default, canvas =>
            {
                using SKPaint pen = Pen(3);
                using SKPath outline = SKPath.ParseSvgPathData(path);
                canvas.DrawPath(outline, pen);
            });
        }

        icons.Write(content);
        DrawBadges(content);
    }

    /// <summary>Draws a badge for each level that brings one: the higher, the more points its star has, and the warmer it shines.</summary>
    private static void DrawBadges(string content)
    {
        var badges = new Sheet("hub/ui/Features/PlayerLevel", 512);
        (int, int, string, string)[] badgesByLevel =
        [
            (1, 4, "#8A80A8", "#4E4473"),
            (3, 5, "#7CB4FF", "#34507F"),
            (5, 6, "#5BD6A0", "#27624B"),
            (8, 8, "#A78BFF", "#56409C"),
            (10, 12, "#FFC05C", "#A8651E"),
        ];
        foreach ((int level, int points, string rim, string face) in badgesByLevel)
        {
            badges.Add($"playerLevelBadge_{level}", 48, 48, default, canvas =>
            {
                using var paint = new SKPaint { IsAntialias = true, Color = SKColor.Parse(rim) };
                canvas.DrawCircle(24, 24, 23, paint);
                paint.Color = SKColor.Parse(face);
                canvas.DrawCircle(24, 24, 19.5f, paint);
                paint.Color = SKColors.White;
                using var star = new SKPathBuilder();
                for (int i = 0; i < points * 2; i++)
                {
                    (float sin, float cos) = MathF.SinCos(MathF.PI * i / points);
                    float reach = i % 2 == 0 ? 14 : 7 + points / 4f;
                    var corner = new SKPoint(24 + reach * sin, 24 - reach * cos);
                    if (i == 0) star.MoveTo(corner);
                    else star.LineTo(corner);
                }

                star.Close();
                using SKPath outline = star.Detach();
                canvas.DrawPath(outline, paint);
            });
        }

        badges.Write(content);
    }

    private static void Fill(SKCanvas canvas, SKRect rect, float radius)
    {
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawRoundRect(rect, radius, radius, paint);
    }

    /// <param name="roundness">How far the corners reach beyond the path, to be round.</param>
    private static void FillPath(SKCanvas canvas, string path, float roundness)
    {
        using SKPaint pen = Pen(roundness);
        pen.Style = roundness > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
        using SKPath outline = SKPath.ParseSvgPathData(path);
        canvas.DrawPath(outline, pen);
    }

    private static SKPaint Pen(float width) => new()
    {
        Color = SKColors.White, IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = width,
        StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round,
    };

    /// <summary>From nothing to white, without an edge at either end.</summary>
    private static SKShader Fade(SKPoint from, SKPoint to)
    {
        const int steps = 16;
        var colours = new SKColor[steps + 1];
        for (int i = 0; i <= steps; i++)
        {
            float share = (float)i / steps;
            colours[i] = SKColors.White.WithAlpha((byte)MathF.Round(255 * share * share * (3 - 2 * share)));
        }

        return SKShader.CreateLinearGradient(from, to, colours, SKShaderTileMode.Clamp);
    }
}
