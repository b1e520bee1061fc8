using System;
using System.IO;
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Text;

namespace Lyrra.Desktop;

/// <summary>The product's name over a landscape at dusk, where lights rise out of an open book.</summary>
internal sealed class TitleScene : IDisposable
{
    private const string Name = "Lyrra";
    private const string Motto = "Every story waits for your answer";
    private const int Stars = 140;
    private const int Lights = 70;

    private readonly Engine _engine;
    private readonly IDisposable _step;
    private readonly RenderTarget _target;
    private readonly QuadBatch _batch;
    private readonly GlyphPages _glyphs;
    private readonly Font _font;
    private readonly Texture _sky = TitlePictures.Sky(), _glow = TitlePictures.Glow(), _book = TitlePictures.Book();
    private readonly Texture _farHills = TitlePictures.Hills((1.3f, 0.1f, 0.2f), (3.1f, 0.4f, 0.12f), (7.3f, 0, 0.04f));
    private readonly Texture _middleHills = TitlePictures.Hills((0.9f, 0.55f, 0.22f), (2.3f, 0.2f, 0.1f));
    private readonly Texture _nearHill = TitlePictures.Hills((1, -0.25f, 0.25f), (4, 0.1f, 0.02f));
    private GlyphRun? _name, _motto;

    public TitleScene(Engine engine, Display display, string content)
    {
        (_engine, _target) = (engine, display.Target);
        _batch = new QuadBatch(display.Device);
        _glyphs = new GlyphPages(engine);
        _font = Font.Load(Path.Combine(content, "fonts/NotoSans/NotoSans-Regular.ttf"));
        _step = engine.Steps.Add(FrameSlot.Draw, 0, Draw);
    }

    private Vector2 Size => new(_target.Width, _target.Height);

    /// <summary>What sizes are measured by, so that the scene fits wide and tall windows.</summary>
    private float Unit => Math.Min(Size.Y, Size.X * 1.2f);

    /// <summary>What the heights in the landscape are measured by: it grows in a tall window, but doesn't become steep.</summary>
    private float Ground => (Size.Y + Unit) / 2;

    private Vector2 BookPosition => new(Size.X / 2, Ground * 0.18f);

    public void Dispose()
    {
        _step.Dispose();
        foreach (Texture texture in (ReadOnlySpan<Texture>)[_sky, _glow, _book, _farHills, _middleHills, _nearHill]) texture.DestroyNow();
        _batch.Dispose();
        _glyphs.Dispose();
        _font.Dispose();
    }

    private void Draw()
    {
        float time = (float)_engine.Platform.Now;
        _batch.ViewProjection = Projection.Pixels(_target.Width, _target.Height);
        // Half a row less at both ends: the sky repeats sideways only.
        _batch.Draw(_sky, new Rect(0, 0.5f / _sky.Height, Size.X / _sky.Width, 1 - 1f / _sky.Height), Size / 2, Size, Colour.White);
        DrawStars(time);
        DrawHills(_farHills, 0.6f, new Colour(0.48f, 0.29f, 0.47f));
        DrawMist(time, 0.24f, new Colour(1, 0.75f, 0.65f, 0.22f));
        DrawHills(_middleHills, 0.42f, new Colour(0.29f, 0.19f, 0.38f));
        DrawMist(-time, 0.12f, new Colour(0.85f, 0.6f, 0.75f, 0.16f));
        DrawHills(_nearHill, 0.21f, new Colour(0.12f, 0.09f, 0.22f));
        DrawBook(time);
        DrawLights(time);
        DrawWords();
        _batch.Flush();
    }

    private void DrawStars(float time)
    {
        _batch.Blending = Blending.Add;
        for (int i = 0; i < Stars; i++)
        {
            float height = 1 - 0.5f * Scatter(i, 1) * Scatter(i, 2);
            float brightness = (height - 0.5f) * (1.2f + 0.6f * MathF.Sin(time * (0.6f + Scatter(i, 3)) + i));
            float size = Unit * (0.004f + 0.008f * MathF.Pow(Scatter(i, 4), 4));
            _batch.Draw(_glow, new Vector2(Scatter(i, 5), height) * Size, new Vector2(size), new Colour(1, 0.95f, 0.85f, brightness));
        }

        _batch.Blending = Blending.Alpha;
    }

    /// <summary>A narrow window shows the middle of a range only.</summary>
    private void DrawHills(Texture hills, float height, Colour colour)
    {
        height *= Ground;
        float shown = Math.Min(1, Size.X / (Ground * 1.7f));
        _batch.Draw(hills, new Rect((1 - shown) / 2, 0, shown, 1), new Vector2(Size.X / 2, height / 2), new Vector2(Size.X, height), colour);
    }

    private void DrawMist(float time, float height, Colour colour)
    {
        for (int i = 0; i < 5; i++)
        {
            float x = Wrap(i / 5f + time * 0.006f) * 1.6f - 0.3f;
            var position = new Vector2(x * Size.X, (height + 0.02f * MathF.Sin(i * 2.4f)) * Ground);
            _batch.Draw(_glow, position, new Vector2(Size.X * 0.7f, Ground * 0.22f), colour);
        }
    }

    private void DrawBook(float time)
    {
        float breath = 0.5f + 0.06f * MathF.Sin(time * 1.3f);
        _batch.Blending = Blending.Add;
        _batch.Draw(_glow, BookPosition + new Vector2(0, Unit * 0.05f), new Vector2(Unit * 0.75f, Unit * 0.5f), new Colour(1, 0.7f, 0.35f, breath));
        _batch.Blending = Blending.Alpha;
        _batch.Draw(_book, BookPosition, new Vector2(Unit * 0.2f, Unit * 0.1f), Colour.White);
    }

    /// <summary>Each light rises, sways ever wider and goes out, then begins again below.</summary>
    private void DrawLights(float time)
    {
        _batch.Blending = Blending.Add;
        for (int i = 0; i < Lights; i++)
        {
            float age = Wrap(Scatter(i, 6) + time / (14 + 10 * Scatter(i, 7)));
            float sway = (Scatter(i, 8) - 0.5f) * 1.5f * MathF.Pow(age, 1.4f) + 0.03f * MathF.Sin(time * 0.7f + i) * MathF.Sqrt(age);
            var position = new Vector2(Size.X / 2 + sway * Math.Min(Size.X, Unit * 1.6f), BookPosition.Y + age * (Size.Y - BookPosition.Y));
            float brightness = Math.Min(1, age * 12) * (1 - age) * (0.8f + 0.2f * MathF.Sin(time * 2 + i * 1.7f));
            float size = Unit * (0.012f + 0.022f * MathF.Pow(Scatter(i, 9), 3));
            Colour colour = Colour.Lerp(new Colour(1, 0.72f, 0.35f), new Colour(1, 0.92f, 0.8f), age);
            _batch.Draw(_glow, position, new Vector2(size * 3), colour.WithAlpha(brightness * 0.35f));
            _batch.Draw(_glow, position, new Vector2(size), colour.WithAlpha(brightness));
        }

        _batch.Blending = Blending.Alpha;
    }

    private void DrawWords()
    {
        float size = MathF.Round(Unit * 0.26f);
        if (_name?.Size != size)
        {
            _name = new GlyphRun(Name, _font, size);
            _motto = new GlyphRun(Motto, _font, MathF.Round(Math.Min(size * 0.17f, Size.X * 0.05f)));
        }

        Vector2 middle = new(Size.X / 2, Size.Y * 0.58f);
        _name.Draw(_batch, _glyphs, middle - new Vector2(_name.Width / 2, 0), new Colour(1, 0.97f, 0.9f));
        _motto!.Draw(_batch, _glyphs, middle - new Vector2(_motto.Width / 2, size * 0.42f), new Colour(1, 0.93f, 0.86f, 0.9f));
    }

    /// <summary>A number from 0 to 1 that is always the same for the same thing and purpose, but otherwise follows no pattern.</summary>
    private static float Scatter(int thing, int purpose) => Wrap(MathF.Sin(thing * 12.9898f + purpose * 78.233f) * 4375.85f);

    private static float Wrap(float value) => value - MathF.Floor(value);
}
