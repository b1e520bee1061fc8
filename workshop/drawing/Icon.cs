using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using SkiaSharp;

namespace Lyrra.Workshop.Drawing;

/// <summary>The program's own picture, for its window and for the file that players start: a lit window before the evening sun.</summary>
internal static class Icon
{
    /// <summary>All that Windows shows somewhere, on displays of all usual densities.</summary>
    private static readonly int[] _sizes = [16, 20, 24, 32, 40, 48, 64, 256];

    /// <param name="program">The folder of the program's project.</param>
    public static void Write(string content, string program)
    {
        PictureFile.Store(Path.Combine(content, "hub/icon.png"), Paint(128));
        byte[][] pictures = Array.ConvertAll(_sizes, Paint);
        using var all = new MemoryStream();
        using var file = new BinaryWriter(all);
        file.Write([0, 0, 1, 0, (byte)pictures.Length, 0]);
        int place = 6 + 16 * pictures.Length;
        for (int i = 0; i < pictures.Length; i++)
        {
            // A side of 256 is written as 0. Then come one plane and 32 bits.
            byte side = unchecked((byte)_sizes[i]);
            file.Write([side, side, 0, 0, 1, 0, 32, 0]);
            file.Write(pictures[i].Length);
            file.Write(place);
            place += pictures[i].Length;
        }

        foreach (byte[] picture in pictures) file.Write(picture);
        string path = Path.Combine(program, "Lyrra.ico");
        // Only the largest picture is compared with the one that is there.
        if (File.Exists(path) && !SidesIn(File.ReadAllBytes(path)).SequenceEqual(SidesIn(all.ToArray()))) File.Delete(path);
        PictureFile.Store(path, all.ToArray());

        static IEnumerable<byte> SidesIn(byte[] icon) => icon.Skip(6).Chunk(16).Take(icon[4]).Select(static entry => entry[0]);
    }

    private static byte[] Paint(int size)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        bitmap.Erase(SKColors.Transparent);
        using var canvas = new SKCanvas(bitmap);
        canvas.Scale(size / 64f);
        using var card = new SKRoundRect(SKRect.Create(64, 64), 14);
        canvas.ClipRoundRect(card, antialias: true);
        using SKShader sky = SKShader.CreateLinearGradient(
            new SKPoint(0, 0), new SKPoint(0, 56),
            [SKColor.Parse("#3A2763"), SKColor.Parse("#A6466F"), SKColor.Parse("#F59A62")], [0, 0.55f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { IsAntialias = true, Shader = sky };
        canvas.DrawRect(SKRect.Create(64, 64), paint);
        paint.Shader = null;
        Fill("M22 27 A18 18 0 1 0 58 27 A18 18 0 1 0 22 27 Z", "#FFD68A");
        Fill("M0 50 C14 44 44 44 64 52 L64 64 L0 64 Z M14 50 L14 30 L10 30 L26 11 L42 30 L38 30 L38 50 Z", "#17122A");
        Fill("M20 31 L32 31 L32 43 L20 43 Z", "#FFC05C");
        using SKData picture = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return picture.ToArray();

        void Fill(string outline, string colour)
        {
            paint.Color = SKColor.Parse(colour);
            using SKPath path = SKPath.ParseSvgPathData(outline);
            canvas.DrawPath(path, paint);
        }
    }
}
