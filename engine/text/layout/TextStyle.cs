using System;
using Stage.Drawing;

namespace Stage.Text;

/// <summary>How a piece of a text differs from the rest. What is null is as everywhere else in the text.</summary>
public sealed record TextStyle
{
    public static readonly TextStyle Plain = new();

    public bool Bold { get; init; }
    public bool Italic { get; init; }
    public bool Underlined { get; init; }
    public bool Struck { get; init; }
    public Colour32? Colour { get; init; }
    public byte? Alpha { get; init; }

    /// <summary>In units of the text, or as a share of its size where <see cref="IsSizeShare"/> says so.</summary>
    public float? Size { get; init; }

    public bool IsSizeShare { get; init; }

    /// <summary>Added to the size that the piece would have.</summary>
    public float SizeStep { get; init; }

    /// <summary>The alignment of a line that begins with this piece.</summary>
    public TextAlignment? Alignment { get; init; }

    /// <summary>Lines never end inside.</summary>
    public bool IsUnbroken { get; init; }

    /// <summary>Path of another family.</summary>
    public string? Font { get; init; }

    /// <summary>A picture that stands in the line like a letter.</summary>
    public TextSprite? Sprite { get; init; }

    /// <summary>The size of the letters in a text of this size.</summary>
    public float SizeIn(float text)
    {
        float size = Size ?? text;
        if (Size is not null && IsSizeShare) size *= text;
        return Math.Clamp(size + SizeStep, 0, TextFormat.LargestSize);
    }

    /// <summary>The colour that a letter gets in a text of this colour.</summary>
    public Colour32 Tint(Colour32 text)
    {
        Colour32 tint = Colour is { } own ? own with { A = (byte)(own.A * text.A / 255) } : text;
        return Alpha is { } alpha ? tint with { A = (byte)(alpha * text.A / 255) } : tint;
    }
}

/// <summary>A picture by its name and the path of its sheet, which is a sprite atlas.</summary>
public sealed record TextSprite(string Sheet, string Name)
{
    /// <summary>The picture, at once; null, with a line in the log, where there is none.</summary>
    internal Sprite? Find()
    {
        if (Engine.Running?.Assets.LoadBuiltIn<SpriteAtlas>(Sheet)?.Find(Name) is { Texture: not null, Rect.Height: > 0 } found) return found;
        Log.Warning($"There is no picture '{Name}' in '{Sheet}'.");
        return null;
    }
}
