using System;
using System.IO;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Stage.Drawing;

/// <summary>Pixels in memory, row by row from the lowest up, as everything on the screen is counted.</summary>
public sealed class Picture
{
    /// <summary>Larger pictures are refused before they take memory.</summary>
    private const int LongestSide = 8192;

    public Picture(int width, int height)
    {
        (Width, Height) = (width, height);
        Pixels = new Colour32[width * height];
    }

    public int Width { get; }

    public int Height { get; }

    public Colour32[] Pixels { get; }

    public Colour32 this[int x, int y]
    {
        get => Pixels[y * Width + x];
        set => Pixels[y * Width + x] = value;
    }

    public static Picture Load(string path) => Decode(File.ReadAllBytes(path), path);

    /// <summary>Reads a PNG, JPEG or WebP file. The name is for the error of one that can't be read.</summary>
    public static Picture Decode(ReadOnlySpan<byte> file, string name)
    {
        using SKData data = SKData.CreateCopy(file);
        using SKCodec codec = SKCodec.Create(data) ?? throw new InvalidDataException($"{name} is no picture that can be read.");
        if (Math.Max(codec.Info.Width, codec.Info.Height) > LongestSide)
        {
            throw new InvalidDataException($"{name} is too large: {codec.Info.Width} x {codec.Info.Height} pixels.");
        }

        var picture = new Picture(codec.Info.Width, codec.Info.Height);
        SKCodecResult result;
        unsafe
        {
            fixed (Colour32* pixels = picture.Pixels) result = codec.GetPixels(picture.Layout, (nint)pixels);
        }

        if (result != SKCodecResult.Success) throw new InvalidDataException($"{name} is damaged: {result}.");
        picture.Flip();
        return picture;
    }

    public void SavePng(string path)
    {
        using FileStream file = File.Create(path);
        var flipped = new Picture(Width, Height);
        Pixels.CopyTo(flipped.Pixels, 0);
        flipped.Flip();
        unsafe
        {
            fixed (Colour32* pixels = flipped.Pixels)
            {
                using var pixmap = new SKPixmap(Layout, (nint)pixels);
                pixmap.Encode(file, SKEncodedImageFormat.Png, 100);
            }
        }
    }

    private SKImageInfo Layout => new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    /// <summary>Files count their rows from the top.</summary>
    private void Flip()
    {
        for (int low = 0, high = Height - 1; low < high; low++, high--)
        {
            Span<Colour32> lower = Pixels.AsSpan(low * Width, Width), upper = Pixels.AsSpan(high * Width, Width);
            for (int x = 0; x < Width; x++) (lower[x], upper[x]) = (upper[x], lower[x]);
        }
    }
}
