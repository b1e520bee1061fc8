using System;
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// A layer of the evening landscape in which lights rise out of an open book. All layers fill the same rectangle, and agree there on the
/// places of hills and book whatever its shape.
/// </summary>
public sealed class Evening : Graphic
{
    private const int StarCount = 140, LightCount = 70, MistCount = 5;

    /// <summary>The mesh of the layer while it is built.</summary>
    private GraphicMesh? _mesh;

    [Authored]
    public EveningLayer Layer { get; set; }

    [Authored]
    public Texture? Texture { get; set; }

    /// <summary>How high hills reach, or where mist lies, as a share of the landscape.</summary>
    [Authored]
    public float Height { get; set; }

    protected override Texture? DrawnTexture => Texture;

    private Vector2 Size => _mesh!.Rect.Size;

    /// <summary>Whether nothing moves.</summary>
    [Authored]
    public bool Rests { get; set; }

    /// <summary>The measure of all sizes, so that the scene fits wide and tall windows.</summary>
    private float Unit => Math.Min(Size.Y, Size.X * 1.2f);

    /// <summary>The measure of heights in the landscape: it grows in a tall window, but doesn't become steep.</summary>
    private float Ground => (Size.Y + Unit) / 2;

    private Vector2 BookPosition => new(Size.X / 2, Ground * 0.18f);

    protected override void EachFrame()
    {
        if (!Rests && Layer is not (EveningLayer.Hills or EveningLayer.Book)) MarkChanged();
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        _mesh = mesh;
        float time = Rests ? 0 : Time.RealNow;
        switch (Layer)
        {
            case EveningLayer.Stars: AddStars(time); break;
            case EveningLayer.Hills: AddHills(); break;
            case EveningLayer.Mist: AddMist(time); break;
            case EveningLayer.Glow: AddGlow(time); break;
            case EveningLayer.Book: Add(BookPosition, new Vector2(Unit * 0.2f, Unit * 0.1f), Colour.White); break;
            case EveningLayer.Lights: AddLights(time); break;
        }
    }

    private void AddStars(float time)
    {
        for (int i = 0; i < StarCount; i++)
        {
            float height = 1 - 0.5f * Scatter(i, 1) * Scatter(i, 2);
            float brightness = (height - 0.5f) * (1.2f + 0.6f * MathF.Sin(time * (0.6f + Scatter(i, 3)) + i));
            float size = Unit * (0.004f + 0.008f * MathF.Pow(Scatter(i, 4), 4));
            Add(new Vector2(Scatter(i, 5), height) * Size, new Vector2(size), new Colour(1, 0.95f, 0.85f, brightness));
        }
    }

    /// <summary>A narrow window shows the middle of a range only.</summary>
    private void AddHills()
    {
        float height = Height * Ground, shown = Math.Min(1, Size.X / (Ground * 1.7f));
        Add(new Vector2(Size.X / 2, height / 2), new Vector2(Size.X, height), Colour.White, (1 - shown) / 2, (1 + shown) / 2);
    }

    /// <summary>Adds the mist. It drifts to the right, and out of the landscape before it begins again.</summary>
    private void AddMist(float time)
    {
        for (int i = 0; i < MistCount; i++)
        {
            float x = Wrap((float)i / MistCount + time * 0.006f + Height) * 1.6f - 0.3f;
            var position = new Vector2(x * Size.X, (Height + 0.02f * MathF.Sin(i * 2.4f)) * Ground);
            Add(position, new Vector2(Size.X * 0.7f, Ground * 0.22f), Colour.White);
        }
    }

    private void AddGlow(float time) => Add(
        BookPosition + new Vector2(0, Unit * 0.05f), new Vector2(Unit * 0.75f, Unit * 0.5f), Colour.White.WithAlpha(0.5f + 0.06f * MathF.Sin(time * 1.3f)));

    /// <summary>Each light rises, sways ever wider and goes out, then begins again below.</summary>
    private void AddLights(float time)
    {
        for (int i = 0; i < LightCount; i++)
        {
            float age = Wrap(Scatter(i, 6) + time / (14 + 10 * Scatter(i, 7)));
            float sway = (Scatter(i, 8) - 0.5f) * 1.5f * MathF.Pow(age, 1.4f) + 0.03f * MathF.Sin(time * 0.7f + i) * MathF.Sqrt(age);
            var position = new Vector2(Size.X / 2 + sway * Math.Min(Size.X, Unit * 1.6f), BookPosition.Y + age * (Size.Y - BookPosition.Y));
            float brightness = Math.Min(1, age * 12) * (1 - age) * (0.8f + 0.2f * MathF.Sin(time * 2 + i * 1.7f));
            float size = Unit * (0.012f + 0.022f * MathF.Pow(Scatter(i, 9), 3));
            Colour colour = Colour.Lerp(new Colour(1, 0.78f, 0.42f), new Colour(1, 0.88f, 0.78f), age);
            Add(position, new Vector2(size * 3), colour.WithAlpha(brightness * 0.5f));
            Add(position, new Vector2(size * 1.2f), Colour.Lerp(colour, Colour.White, 0.35f).WithAlpha(Math.Min(brightness * 1.6f, 1)));
        }
    }

    /// <param name="position">Of the middle, from the lower left corner of the landscape.</param>
    private void Add(Vector2 position, Vector2 size, Colour colour, float left = 0, float right = 1)
    {
        Vector2 min = _mesh!.Rect.Min + position - size / 2, max = min + size;
        Colour32 drawn = DrawnColour * colour;
        _mesh.AddQuad(
            new GraphicVertex(new Vector3(min, 0), drawn, new Vector2(left, 0)),
            new GraphicVertex(new Vector3(min.X, max.Y, 0), drawn, new Vector2(left, 1)),
            new GraphicVertex(new Vector3(max, 0), drawn, new Vector2(right, 1)),
            new GraphicVertex(new Vector3(max.X, min.Y, 0), drawn, new Vector2(right, 0)));
    }

    /// <summary>A number from 0 to 1 that is always the same for the same thing and purpose, but otherwise follows no pattern.</summary>
    private static float Scatter(int thing, int purpose) => Wrap(MathF.Sin(thing * 12.9898f + purpose * 78.233f) * 4375.85f);

    private static float Wrap(float value) => value - MathF.Floor(value);
}

public enum EveningLayer
{
    Stars,
    Hills,
    Mist,
    /// <summary>Around the book.</summary>
    Glow,
    Book,
    /// <summary>The lights that rise out of the book.</summary>
    Lights,
}
