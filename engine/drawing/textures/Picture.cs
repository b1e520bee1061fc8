using System;
using System.Collections.Generic;
using System.IO;
using SkiaSharp;

namespace Stage.Drawing;

/// <summary>Pixels in memory, row by row from the lowest up, as everything on the screen is counted.</summary>
public sealed class Picture
{
    /// <summary>Larger pictures are refused before they take memory.</summary>
    internal const int LongestSide = 8192;

    /// <summary>How far colours are spread: enough for textures that are drawn at an eighth of their size.</summary>
    private const int MostRings = 8;

    /// <summary>Those of the screen. A file can mean others by its numbers, as many cameras do.</summary>
    private static readonly SKColorSpace _colours = SKColorSpace.CreateSrgb();

    public Picture(int width, int height)
    {
        (Width, Height) = (width, height);
        Pixels = new Colour32[width * height];
    }

    public int Width { get; }

    public int Height { get; }

    public Colour32[] Pixels { get; }

    public Colour32 this[int x, int y] { get => Pixels[y * Width + x]; set => Pixels[y * Width + x] = value; }

    public static Picture Load(string path) => Decode(File.ReadAllBytes(path), path);

    /// <summary>Reads a PNG, JPEG or WebP file, turned and coloured as it says. The name is for the error of one that can't be read.</summary>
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
            fixed (Colour32* pixels = picture.Pixels) result = codec.GetPixels(picture.Layout.WithColorSpace(_colours), (nint)pixels);
        }

        if (result != SKCodecResult.Success) throw new InvalidDataException($"{name} is damaged: {result}.");
        picture = picture.Upright(codec.EncodedOrigin);
        picture.Flip();
        picture.SpreadColours();
        return picture;
    }

    public void SavePng(string path) => File.WriteAllBytes(path, ToPng());

    public byte[] ToPng()
    {
        var flipped = new Picture(Width, Height);
        Pixels.CopyTo(flipped.Pixels, 0);
        flipped.Flip();
        unsafe
        {
            fixed (Colour32* pixels = flipped.Pixels)
            {
                using var pixmap = new SKPixmap(Layout, (nint)pixels);
                using SKData file = pixmap.Encode(SKEncodedImageFormat.Png, 100)
                    ?? throw new InvalidDataException($"A picture of {Width} x {Height} pixels can't be written.");
                return file.ToArray();
            }
        }
    }

    /// <summary>A copy at half the size, made as graphics cards make it: pixels between others are mixed of the four around them.</summary>
    internal Picture Halve()
    {
        var half = new Picture(Math.Max(1, Width / 2), Math.Max(1, Height / 2));
        (int First, int Second, int Share)[] columns = Between(Width, half.Width), rows = Between(Height, half.Height);
        for (int y = 0; y < half.Height; y++)
        {
            ReadOnlySpan<Colour32> low = Pixels.AsSpan(rows[y].First * Width, Width), high = Pixels.AsSpan(rows[y].Second * Width, Width);
            Span<Colour32> mixed = half.Pixels.AsSpan(y * half.Width, half.Width);
            for (int x = 0; x < mixed.Length; x++)
            {
                (int left, int right, int share) = columns[x];
                (Colour32 a, Colour32 b, Colour32 c, Colour32 d) = (low[left], low[right], high[left], high[right]);
                int up = rows[y].Share;
                mixed[x] = new Colour32(Mix(a.R, b.R, c.R, d.R), Mix(a.G, b.G, c.G, d.G), Mix(a.B, b.B, c.B, d.B), Mix(a.A, b.A, c.A, d.A));

                byte Mix(int a, int b, int c, int d) =>
                    (byte)(((a * (256 - share) + b * share) * (256 - up) + (c * (256 - share) + d * share) * up + 0x8000) >> 16);
            }
        }

        return half;

        // Where each smaller pixel's middle lies: between which two, and how near to the second one of 256.
        static (int, int, int)[] Between(int length, int half)
        {
            var places = new (int, int, int)[half];
            for (int i = 0; i < half; i++)
            {
                int middle = (int)((2 * i + 1) * 128L * length / half) - 128;
                places[i] = (Math.Max(0, middle >> 8), Math.Min(length - 1, (middle >> 8) + 1), middle & 255);
            }

            return places;
        }
    }

    /// <summary>A photo lies as the camera was held, and says where its first row and column belong. Rows still go from the top down.</summary>
    private Picture Upright(SKEncodedOrigin first)
    {
        if (first == SKEncodedOrigin.TopLeft) return this;
        // From "LeftTop" on, rows are columns.
        bool isOnItsSide = first >= SKEncodedOrigin.LeftTop;
        bool isMirrored = first is SKEncodedOrigin.TopRight or SKEncodedOrigin.BottomRight or SKEncodedOrigin.RightBottom or SKEncodedOrigin.LeftBottom;
        bool isUpsideDown = first is SKEncodedOrigin.BottomRight or SKEncodedOrigin.BottomLeft or SKEncodedOrigin.RightTop or SKEncodedOrigin.RightBottom;
        var upright = isOnItsSide ? new Picture(Height, Width) : new Picture(Width, Height);
        for (int y = 0; y < upright.Height; y++)
        {
            for (int x = 0; x < upright.Width; x++)
            {
                (int column, int row) = isOnItsSide ? (y, x) : (x, y);
                upright[x, y] = this[isMirrored ? Width - 1 - column : column, isUpsideDown ? Height - 1 - row : row];
            }
        }

        return upright;
    }

    private SKImageInfo Layout => new(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    /// <summary>
    /// Gives what can't be seen around shapes their colours. Where pixels are mixed, the black that files have there would show as a dark
    /// edge.
    /// </summary>
    private void SpreadColours()
    {
        Colour32[] pixels = Pixels;
        var edge = new List<int>();
        // Pictures are read while the program starts, when calls cost the most: this loop over all pixels has none.
        for (int i = 0; i < pixels.Length; i++)
        {
            if (pixels[i].A == 0 && ((i > 0 && pixels[i - 1].A != 0) || (i + 1 < pixels.Length && pixels[i + 1].A != 0)
                || (i >= Width && pixels[i - Width].A != 0) || (i + Width < pixels.Length && pixels[i + Width].A != 0)))
            {
                edge.Add(i);
            }
        }

        if (edge.Count == 0) return;
        var spreads = new Spread[pixels.Length];
        for (int i = 0; i < pixels.Length; i++) spreads[i] = pixels[i].A != 0 ? Spread.Coloured : Spread.Open;
        foreach (int i in edge) spreads[i] = Spread.Next;
        for (int ring = 0; ring < MostRings && edge.Count > 0; ring++)
        {
            foreach (int i in edge) pixels[i] = pixels[FindColoured(i, spreads)] with { A = 0 };
            foreach (int i in edge) spreads[i] = Spread.Coloured;
            var next = new List<int>(edge.Count);
            foreach (int i in edge)
            {
                foreach (int other in (ReadOnlySpan<int>)[i - 1, i + 1, i - Width, i + Width])
                {
                    if ((uint)other >= (uint)spreads.Length || spreads[other] != Spread.Open) continue;
                    spreads[other] = Spread.Next;
                    next.Add(other);
                }
            }

            edge = next;
        }
    }

    /// <summary>The neighbour that gives a pixel its colour. There is one.</summary>
    private int FindColoured(int pixel, Spread[] spreads) =>
        pixel > 0 && spreads[pixel - 1] == Spread.Coloured ? pixel - 1
        : pixel + 1 < spreads.Length && spreads[pixel + 1] == Spread.Coloured ? pixel + 1
        : pixel >= Width && spreads[pixel - Width] == Spread.Coloured ? pixel - Width
        : pixel + Width;

    /// <summary>How far the colours have come to a pixel.</summary>
    private enum Spread : byte
    {
        Open,
        Next,
        Coloured,
    }

    /// <summary>Files count their rows from the top.</summary>
    private void Flip()
    {
        var row = new Colour32[Width];
        for (int low = 0, high = Height - 1; low < high; low++, high--)
        {
            Span<Colour32> lower = Pixels.AsSpan(low * Width, Width), upper = Pixels.AsSpan(high * Width, Width);
            lower.CopyTo(row);
            upper.CopyTo(lower);
            row.CopyTo(upper);
        }
    }
}
