/*
 * Paints a landscape into one bitmap, layer over layer, and hands out a finished copy. The
 * constructor lays down the sky; callers then add ridges, clouds, water and silhouettes from far
 * to near, and Finish comes last, as it darkens and roughens what is there. The layers take their
 * colours from one mood and one light, so they fit together. They also draw from one seeded
 * Random: the same calls in the same order give the same picture, and an extra call changes what
 * is scattered after it.
 */
using System;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>The colours of a picture. What is far away has the haze's, what is near the dark's.</summary>
/// <param name="High">Of the sky, at the upper edge.</param>
/// <param name="Low">Of the sky, at the horizon.</param>
internal readonly record struct Mood(string High, string Middle, string Low, string Light, string Haze, string Dark);

/// <summary>
/// A view in layers, painted from the back to the front, with one light in it. Pages cut it to their own shapes: what matters stands in the
/// middle third across, from a fifth to three fifths of the way down.
/// </summary>
internal sealed class Painting : IDisposable
{
    public const int Width = 1920, Height = 1080;

    /// <summary>Of 100. From here on the grain outlives the compression, which shows blocks in large skies otherwise.</summary>
    public const int Quality = 94;

    /// <summary>
    /// Finish walks through the bytes in steps of four and leaves the fourth alone, so it depends
    /// on this colour type.
    /// </summary>
    private readonly SKBitmap _bitmap = new(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
    private readonly SKPoint _light;
    /// <summary>
    /// The radius around the light at which the shining edges in Cut have faded to nothing. Glows
    /// and rays have radii of their own.
    /// </summary>
    private readonly float _reach;

    /// <param name="reach">How far the light shines on edges.</param>
    public Painting(Mood mood, int seed, float lightX, float lightY, float horizon, float reach = 900)
    {
        (Mood, Random, Horizon, _light, _reach) = (mood, new Random(seed), horizon, new SKPoint(lightX, lightY), reach);
        Canvas = new SKCanvas(_bitmap);
        Light = SKColor.Parse(mood.Light);
        // Has to come last: it reads the mood, the horizon and the light, and draws on the canvas.
        PaintSky();
    }

    public SKCanvas Canvas { get; }

    /// <summary>
    /// Callers that take numbers from here shift the sequence for the layers that follow.
    /// </summary>
    public Random Random { get; }

    public Mood Mood { get; }

    public SKColor Light { get; }

    /// <summary>
    /// Only the sky and the stars go by it. Ridges, mist and water are given their own heights.
    /// </summary>
    public float Horizon { get; }

    public void Dispose()
    {
        // The canvas draws into the bitmap, so it goes first. Copies from Finish stay usable.
        Canvas.Dispose();
        _bitmap.Dispose();
    }

    /// <summary>
    /// Blends each channel in a straight line, alpha too: from 100 to 200 with a share of 0.35
    /// gives 135. Shares outside 0 to 1 end at the nearer colour, so a nearness above 1 in At is
    /// simply the dark.
    /// </summary>
    public static SKColor Mix(SKColor from, SKColor to, float share)
    {
        share = Math.Clamp(share, 0, 1);
        return new SKColor(Blend(from.Red, to.Red), Blend(from.Green, to.Green), Blend(from.Blue, to.Blue), Blend(from.Alpha, to.Alpha));

        byte Blend(byte a, byte b) => (byte)MathF.Round(a + (b - a) * share);
    }

    /// <param name="nearness">0 at the horizon, 1 in front.</param>
    public SKColor At(float nearness) => Mix(SKColor.Parse(Mood.Haze), SKColor.Parse(Mood.Dark), nearness);

    public float Between(float low, float high) => low + Random.NextSingle() * (high - low);

    /// <summary>The sun or the moon.</summary>
    public void Disc(float radius, float strength = 1)
    {
        // A wide weak glow and a narrow strong one, both before the disc, so that its face covers
        // their centres. The strength dims only the glows, not the face.
        Glow(_light.X, _light.Y, radius * 7, Light, 0.34f * strength);
        Glow(_light.X, _light.Y, radius * 2.6f, Light, 0.5f * strength);
        using var paint = new SKPaint { IsAntialias = true };
        using SKShader face = SKShader.CreateRadialGradient(
            _light, radius, [Mix(Light, SKColors.White, 0.55f), Mix(Light, SKColors.White, 0.2f)], SKShaderTileMode.Clamp);
        paint.Shader = face;
        Canvas.DrawCircle(_light, radius, paint);
    }

    /// <summary>Light that fades out softly.</summary>
    public void Glow(float x, float y, float radius, SKColor colour, float strength)
    {
        const int steps = 12;
        var colours = new SKColor[steps + 1];
        for (int i = 0; i <= steps; i++)
        {
            float rest = 1 - (float)i / steps;
            // A smooth step times the rest of the way: full in the centre, a quarter at half the
            // radius (0.5 * 0.5 * 2 * 0.5), and level with zero at the rim, so no ring shows.
            // Strength has to lie between 0 and 1 for the result to fit a byte.
            colours[i] = colour.WithAlpha((byte)(255 * strength * rest * rest * (3 - 2 * rest) * rest));
        }

        using SKShader shader = SKShader.CreateRadialGradient(new SKPoint(x, y), radius, colours, SKShaderTileMode.Clamp);
        // Screen can only brighten what lies below. Beyond the radius the clamped last colour is
        // transparent, so the corners of the square don't show.
        using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Screen };
        Canvas.DrawRect(SKRect.Create(x - radius, y - radius, radius * 2, radius * 2), paint);
    }

    public void Stars(int count, float below = 0.8f)
    {
        using var paint = new SKPaint { IsAntialias = true };
        for (int i = 0; i < count; i++)
        {
            // The product of two random numbers is mostly small, which gathers the stars at the
            // top. With a horizon of 600 and the default share, none stands lower than 480.
            float height = Random.NextSingle() * Random.NextSingle(), x = Random.NextSingle() * Width, y = height * Horizon * below;
            bool isBright = i % 14 == 0;
            // Stars pale towards the horizon: a bright one has an alpha of 230 at the top, but 138
            // at a height of 0.5.
            paint.Color = Mix(SKColors.White, Light, Random.NextSingle() * 0.7f).WithAlpha((byte)((isBright ? 230 : Between(60, 190)) * (1 - height * 0.8f)));
            Canvas.DrawCircle(x, y, isBright ? 2.6f : Between(0.8f, 1.7f), paint);
            // Glow sets its own alpha, so this halo doesn't pale with the star.
            if (isBright) Glow(x, y, 16, paint.Color, 0.5f);
        }
    }

    /// <summary>Flat banks, lit from the light's side.</summary>
    public void Clouds(float y, float spread, int count, float size, float strength)
    {
        SKColor shade = Mix(SKColor.Parse(Mood.Middle), SKColor.Parse(Mood.Low), 0.35f);
        for (int i = 0; i < count; i++)
        {
            float x = Between(-100, Width + 100), middle = y + Between(-spread, spread), length = size * Between(0.6f, 1.5f);
            // The puffs of a bank become one path. Drawn singly, translucent ovals would show
            // darker or lighter where they overlap.
            using var puffs = new SKPathBuilder();
            for (int j = 0; j < 11; j++)
            {
                // Runs from -1 to 1 over the eleven puffs. The factor is 1.05 in the middle and
                // 0.05 at the ends, so a bank tapers off; each oval reaches further above the
                // middle line than below it, which keeps the underside flat.
                float along = j / 10f * 2 - 1, radius = length * 0.16f * (1.05f - along * along) * Between(0.6f, 1.25f);
                puffs.AddOval(SKRect.Create(x + along * length / 2 - radius * 2.2f, middle - radius * 0.7f, radius * 4.4f, radius * 0.95f));
            }

            using SKPath cloud = puffs.Detach();
            // 1 at the light, 0 from a distance of 1000 pixels on. It decides how much of the
            // light's colour the upper side takes.
            float lit = Math.Clamp(1 - Distance(x, middle) / 1000, 0, 1);
            using SKShader shader = SKShader.CreateLinearGradient(
                new SKPoint(0, middle - length * 0.16f), new SKPoint(0, middle + length * 0.08f),
                [Mix(shade, Light, 0.25f + lit * 0.6f).WithAlpha((byte)(255 * strength)), shade.WithAlpha((byte)(130 * strength))],
                SKShaderTileMode.Clamp);
            using SKMaskFilter blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, Math.Max(size * 0.018f, 2));
            using var paint = new SKPaint { IsAntialias = true, Shader = shader, MaskFilter = blur };
            Canvas.DrawPath(cloud, paint);
        }
    }

    /// <summary>A silhouette: its edges catch the light, and mist lies at its foot.</summary>
    /// <param name="foot">Where the mist is thickest; by default there is none.</param>
    public void Cut(SKPath outline, float nearness, float foot = 0, float mist = 0.5f, float edge = 1)
    {
        SKRect bounds = outline.TightBounds;
        SKColor colour = At(nearness);
        using var paint = new SKPaint { IsAntialias = true, Color = colour };
        SKColor low = Mix(colour, Mix(SKColor.Parse(Mood.Haze), SKColor.Parse(Mood.Low), 0.4f), mist);
        using SKShader? shader = foot == 0 ? null : SKShader.CreateLinearGradient(
            new SKPoint(0, bounds.Top), new SKPoint(0, foot), [colour, Mix(colour, low, 0.25f), low], [0, 0.45f, 1], SKShaderTileMode.Clamp);
        // The shader takes the place of the plain colour: clear at the top of the outline,
        // thickest mist at the foot and below.
        if (shader is not null) paint.Shader = shader;
        Canvas.DrawPath(outline, paint);
        if (edge <= 0) return;
        // Far edges shine weakly: 30 percent at the horizon, all of it in front.
        edge *= 0.3f + nearness * 0.7f;
        // The light comes from behind: only edges that look towards it shine.
        float width = Math.Clamp(Math.Max(bounds.Width, bounds.Height) * 0.015f, 1.4f, 1.5f + nearness * 3);
        var away = new SKPoint(bounds.MidX - _light.X, bounds.MidY - _light.Y);
        // The direction in which a copy of the outline is moved to uncover its lit edge. Shapes
        // wider than 1152 pixels, such as ridges, are moved straight down, so their whole crest
        // shines; others are moved away from the light by the width of the rim.
        away = bounds.Width > Width * 0.6f ? new SKPoint(0, width) : new SKPoint(away.X / away.Length * width, away.Y / away.Length * width);
        SKColor rim = Light;
        using SKShader fade = SKShader.CreateRadialGradient(
            _light, _reach, [rim.WithAlpha((byte)(230 * edge)), rim.WithAlpha((byte)(80 * edge)), rim.WithAlpha(0)],
            [0, 0.45f, 1], SKShaderTileMode.Clamp);
        using var shine = new SKPaint { IsAntialias = true, Shader = fade };
        using var moved = new SKPathBuilder();
        moved.AddPath(outline, away.X, away.Y, SKPathAddMode.Append);
        using SKPath inner = moved.Detach();
        // Clipping out the moved copy leaves only a sliver of the outline on the light's side.
        // Without restoring, the clip would hold for later layers too.
        Canvas.Save();
        Canvas.ClipPath(inner, SKClipOperation.Difference, antialias: true);
        Canvas.DrawPath(outline, shine);
        Canvas.Restore();
    }

    /// <summary>
    /// The outline is scaled and moved, but the foot is a height in the picture and is taken as it
    /// is.
    /// </summary>
    public void Cut(string outline, float x, float y, float scale, float nearness, float foot = 0, float mist = 0.5f, float edge = 1)
    {
        using SKPath path = Place(outline, x, y, scale);
        Cut(path, nearness, foot, mist, edge);
    }

    /// <summary>In a plain colour, without edges.</summary>
    public void Fill(string outline, float x, float y, float scale, SKColor colour, float blur = 0)
    {
        using SKPath path = Place(outline, x, y, scale);
        using SKMaskFilter? filter = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
        using var paint = new SKPaint { IsAntialias = true, Color = colour, MaskFilter = filter };
        Canvas.DrawPath(path, paint);
    }

    public void Line(float x, float y, float toX, float toY, float width, SKColor colour)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true, Color = colour, StrokeWidth = width, StrokeCap = SKStrokeCap.Round, Style = SKPaintStyle.Stroke,
        };
        Canvas.DrawLine(x, y, toX, toY, paint);
    }

    /// <summary>A window with a lamp behind it.</summary>
    public void Window(float x, float y, float width, float height, float strength = 1, bool isRound = false)
    {
        SKColor lamp = Mix(SKColor.Parse("#FFC766"), Light, 0.3f);
        // Goes first, so that the pane covers its centre. With a strength of 0 there is no glow,
        // and the pane has the plain colour of nearness 0.6.
        Glow(x + width / 2, y + height / 2, Math.Max(width, height) * 2.2f, lamp, 0.34f * strength);
        using SKShader shader = SKShader.CreateLinearGradient(new SKPoint(0, y), new SKPoint(0, y + height),
            [Mix(At(0.6f), Mix(lamp, SKColors.White, 0.35f), strength), Mix(At(0.6f), lamp, strength)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { IsAntialias = true, Shader = shader };
        float corner = isRound ? width / 2 : Math.Min(width, height) * 0.08f;
        Canvas.DrawRoundRect(SKRect.Create(x, y, width, height), corner, corner, paint);
        // In smaller windows the bars would be little more than a pixel wide.
        if (width < 18) return;
        SKColor frame = At(0.95f);
        Line(x + width / 2, y, x + width / 2, y + height, width * 0.07f, frame);
        Line(x, y + height * 0.45f, x + width, y + height * 0.45f, width * 0.07f, frame);
    }

    /// <summary>A range of hills or mountains, in the haze of its distance.</summary>
    /// <param name="on">Paints what stands on it.</param>
    /// <returns>How high up it reaches.</returns>
    public Func<float, float> Ridge(
        float y, float height, float detail, float nearness, float roughness = 0.5f, float mist = 0.6f,
        Action<Func<float, float>>? on = null)
    {
        // Taken once, so the slope stays the same for the outline, for what stands on it and for
        // the caller afterwards, whatever else draws random numbers in between.
        int seed = Random.Next();
        float At(float x)
        {
            (float sum, float share, float frequency) = (0, 1, detail / Width);
            // Six layers of noise, each finer and weaker than the one before for a roughness below
            // 1. At 0.5 the shares add up to 1.97, so a height of 200 keeps the line within 197
            // pixels of y. Detail is the number of noise cells of the coarsest layer across the
            // picture.
            for (int octave = 0; octave < 6; octave++)
            {
                sum += (Noise(x * frequency + octave * 17.3f, seed) - 0.5f) * share;
                (share, frequency) = (share * roughness, frequency * 2.03f);
            }

            return y - sum * height;
        }

        on?.Invoke(At);
        // What stands on the ridge is painted by now, so the ridge covers its feet.
        using var line = new SKPathBuilder();
        // The outline goes 20 pixels beyond the sides and the lower edge, so that only its crest
        // is in view.
        line.MoveTo(-20, Height + 20);
        for (int x = -20; x <= Width + 20; x += 4) line.LineTo(x, At(x));
        line.LineTo(Width + 20, Height + 20);
        line.Close();
        using SKPath outline = line.Detach();
        // The mist is thickest well below the line: at 880 for a y of 600 and a height of 200, but
        // never below the picture.
        Cut(outline, nearness, Math.Min(y + height * 0.6f + 160, Height), mist);
        return At;
    }

    /// <summary>Lies in a valley.</summary>
    public void Mist(float y, float thickness, float strength, bool isWarm = true)
    {
        SKColor colour = isWarm ? Mix(SKColor.Parse(Mood.Low), Light, 0.35f) : SKColor.Parse(Mood.Haze);
        using SKMaskFilter blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, thickness * 0.35f);
        for (int i = 0; i < 7; i++)
        {
            float length = Between(500, 1300), x = Between(-300, Width);
            // Each oval is faint, between 12 and 30 percent of the strength; the mist thickens
            // where several overlap.
            using var paint = new SKPaint { IsAntialias = true, MaskFilter = blur, Color = colour.WithAlpha((byte)(255 * strength * Between(0.12f, 0.3f))) };
            Canvas.DrawOval(SKRect.Create(x, y + Between(-0.5f, 0.5f) * thickness, length, thickness * Between(0.4f, 0.9f)), paint);
        }
    }

    /// <summary>Water from a line down to the lower edge, with the sky and the light in it.</summary>
    public void Water(float y, float glitter = 1)
    {
        using SKShader shader = SKShader.CreateLinearGradient(
            new SKPoint(0, y), new SKPoint(0, Height),
            [Mix(SKColor.Parse(Mood.Low), At(0.4f), 0.45f), Mix(SKColor.Parse(Mood.Middle), At(0.8f), 0.55f), At(1)],
            [0, 0.35f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader };
        // Covers the whole width down to the lower edge, so what stands in the water has to be
        // painted later.
        Canvas.DrawRect(SKRect.Create(0, y, Width, Height - y), paint);
        using var wave = new SKPaint { IsAntialias = true };
        for (int i = 0; i < 420; i++)
        {
            float depth = Random.NextSingle();
            // Squaring moves the glints towards the far line: half of them lie in the first
            // quarter of the depth.
            depth *= depth;
            // The path of light widens towards the front, from 64 pixels on either side to 736.
            // The sum of two random numbers gathers the glints in its middle.
            float spread = 40 + depth * 420, x = _light.X + (Random.NextSingle() + Random.NextSingle() - 1) * spread * 1.6f;
            float length = Between(14, 60) * (0.5f + depth * 2);
            // 1 right below the light and 0 at the side of the path. The limit keeps rounding from
            // making the alpha negative.
            float near = 1 - Math.Min(MathF.Abs(x - _light.X) / (spread * 1.6f), 1);
            wave.Color = Mix(Light, SKColors.White, 0.2f).WithAlpha((byte)(190 * glitter * near * (1 - depth * 0.75f)));
            Canvas.DrawOval(SKRect.Create(x - length / 2, y + 3 + depth * (Height - y), length, 1.4f + depth * 4), wave);
        }

        // Faint streaks over the whole width, dark and sky-coloured in turn, so that the water
        // beside the path of light isn't flat.
        for (int i = 0; i < 160; i++)
        {
            float depth = Random.NextSingle(), length = Between(60, 260) * (0.4f + depth);
            wave.Color = (i % 2 == 0 ? At(0.9f) : SKColor.Parse(Mood.Low)).WithAlpha((byte)Between(14, 46));
            Canvas.DrawOval(SKRect.Create(Between(-100, Width), y + 4 + depth * (Height - y), length, 1.5f + depth * 5), wave);
        }
    }

    /// <summary>Beams that fan out from the light.</summary>
    public void Rays(int count, float strength)
    {
        using SKMaskFilter blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 14);
        using SKShader fade = SKShader.CreateRadialGradient(
            _light, 1300, [Light.WithAlpha((byte)(255 * strength)), Light.WithAlpha(0)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { IsAntialias = true, Shader = fade, MaskFilter = blur, BlendMode = SKBlendMode.Screen };
        for (int i = 0; i < count; i++)
        {
            float angle = Between(0, MathF.Tau), width = Between(0.02f, 0.07f);
            using var beam = new SKPathBuilder();
            beam.MoveTo(_light);
            // The beams are longer than the 1300 pixels in which they fade, so their ends are
            // never seen.
            beam.LineTo(_light.X + MathF.Cos(angle) * 1500, _light.Y + MathF.Sin(angle) * 1500);
            beam.LineTo(_light.X + MathF.Cos(angle + width) * 1500, _light.Y + MathF.Sin(angle + width) * 1500);
            beam.Close();
            using SKPath path = beam.Detach();
            Canvas.DrawPath(path, paint);
        }
    }

    /// <summary>Darker corners and a darker foot, and some grain: it also hides the steps between colours.</summary>
    public SKBitmap Finish()
    {
        // Clear up to 625 pixels from the centre, then darker: the lower corners, 1146 away, get
        // an alpha of about 100.
        Shade(SKRect.Create(Width, Height), SKShader.CreateRadialGradient(
            new SKPoint(Width / 2f, Height * 0.42f), 1250,
            [new SKColor(6, 3, 18, 0), new SKColor(6, 3, 18, 0), new SKColor(6, 3, 18, 120)], [0, 0.5f, 1], SKShaderTileMode.Clamp));
        // Words stand there.
        Shade(SKRect.Create(0, Height * 0.68f, Width, Height * 0.32f), SKShader.CreateLinearGradient(
            new SKPoint(0, Height * 0.68f), new SKPoint(0, Height),
            [new SKColor(14, 11, 24, 0), new SKColor(14, 11, 24, 190)], SKShaderTileMode.Clamp));
        // Drawing has to be in the bitmap before its bytes are changed. The grain follows the
        // shading, or the shading would soften it.
        Canvas.Flush();
        Span<byte> pixels = _bitmap.GetPixelSpan();
        // Has its own fixed seed, so the grain is the same however many numbers the layers have
        // used.
        var grain = new Random(7);
        for (int i = 0; i < pixels.Length; i += 4)
        {
            // Between -5 and 5, mostly near 0. One value serves all three colours of a pixel, so
            // its brightness changes rather than its hue.
            float noise = (grain.NextSingle() + grain.NextSingle() - 1) * 5;
            for (int channel = 0; channel < 3; channel++) pixels[i + channel] = (byte)Math.Clamp(pixels[i + channel] + noise, 0, 255);
        }

        // The copy belongs to the caller, who disposes of it. The painting itself stays shaded and
        // grained, so a second call would add both again.
        return _bitmap.Copy();

        // Takes over the shader and disposes of it.
        void Shade(SKRect area, SKShader shader)
        {
            using (shader)
            using (var paint = new SKPaint { Shader = shader }) Canvas.DrawRect(area, paint);
        }
    }

    internal static SKPath Place(string outline, float x, float y, float scale)
    {
        using SKPath path = SKPath.ParseSvgPathData(outline);
        using var placed = new SKPathBuilder();
        // Scales first, then moves: with a scale of 2 at (100, 50), the point (10, 20) lands on
        // (120, 90). The caller disposes of the path.
        placed.AddPath(path, SKMatrix.CreateScaleTranslation(scale, scale, x, y));
        return placed.Detach();
    }

    private static float Noise(float x, int seed)
    {
        // Rounds down for negative numbers too, which occur as ridges begin left of the picture:
        // -0.5 belongs to cell -1 with a part of 0.5.
        int cell = (int)MathF.Floor(x);
        float part = x - cell;
        // Levels the slope at both ends of a cell, so that neighbouring cells join without a kink.
        part = part * part * (3 - 2 * part);
        return Value(cell) * (1 - part) + Value(cell + 1) * part;

        float Value(int i)
        {
            // Scrambles cell and seed into a fixed value from 0 to 1, without a table or Random.
            // The products outgrow their types and have to wrap around, so this needs unchecked
            // arithmetic.
            uint bits = (uint)(i * 374761393 + seed * 668265263);
            bits = (bits ^ (bits >> 13)) * 1274126177;
            return ((bits ^ (bits >> 16)) & 0xffff) / 65535f;
        }
    }

    private float Distance(float x, float y) => SKPoint.Distance(_light, new SKPoint(x, y));

    private void PaintSky()
    {
        SKColor low = SKColor.Parse(Mood.Low);
        SKColor[] colours = [SKColor.Parse(Mood.High), SKColor.Parse(Mood.Middle), low, Mix(low, Light, 0.35f)];
        using SKShader shader = SKShader.CreateLinearGradient(
            new SKPoint(0, 0), new SKPoint(0, Horizon), colours, [0, 0.5f, 0.85f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader };
        // Fills the picture below the horizon as well, where the last colour goes on. With a
        // horizon of 600, the middle colour lies at 300 and the low one at 510; from there the sky
        // turns towards the light's colour.
        Canvas.DrawRect(SKRect.Create(Width, Height), paint);
        Glow(_light.X, _light.Y, 1100, Light, 0.42f);
    }
}
