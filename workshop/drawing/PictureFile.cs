using System.IO;
using SkiaSharp;
using Stage.Drawing;

namespace Lyrra.Workshop.Drawing;

/// <summary>
/// The files of drawn pictures. Processors and graphics cards differ in how they round colours and edges, and compression makes more of it. So
/// a file stays as it is where nobody could see a difference: else drawing on another machine would change them all.
/// </summary>
internal static class PictureFile
{
    /// <summary>The side of the squares that are compared, in pixels.</summary>
    private const int Cell = 32;

    /// <summary>
    /// Squares of the steps between 0 and 255, added up over four cells: two steps or so of each colour everywhere, or a dot that one can just see.
    /// </summary>
    private const long Unseen = 60_000;

    /// <param name="quality">Of 100, as the picture is compressed.</param>
    public static void Store(this SKBitmap drawing, string path, int quality)
    {
        using SKData file = drawing.Encode(SKEncodedImageFormat.Webp, quality);
        Store(path, file.ToArray(), drawing);
    }

    public static void Store(this Picture drawing, string path) => Store(path, drawing.ToPng());

    /// <param name="file">A picture that has lost nothing.</param>
    public static void Store(string path, byte[] file)
    {
        using SKBitmap drawing = SKBitmap.Decode(file);
        Store(path, file, drawing);
    }

    private static void Store(string path, byte[] file, SKBitmap drawing)
    {
        if (!File.Exists(path) || !Shows(File.ReadAllBytes(path), file, drawing)) File.WriteAllBytes(path, file);
    }

    /// <summary>Whether a file shows a drawing about as well as a new one would, in all its parts.</summary>
    private static bool Shows(byte[] file, byte[] other, SKBitmap drawing)
    {
        using SKData data = SKData.CreateCopy(file);
        using SKCodec? codec = SKCodec.Create(data);
        using SKBitmap? before = codec is null ? null : SKBitmap.Decode(codec);
        if (before is null || before.Info.Size != drawing.Info.Size) return false;
        using SKBitmap after = SKBitmap.Decode(other);
        (byte[] drawn, byte[] old, byte[] fresh) = (Read(drawing), Read(before), Read(after));
        (int width, int rows, int columns) = (drawing.Width, drawing.Height / Cell + 1, drawing.Width / Cell + 1);
        // How much worse the old one is in each cell. What compression spoils differs as much as there is of it.
        var worse = new long[rows + 1, columns + 1];
        for (int i = 0; i < drawn.Length; i++)
        {
            (int a, int b) = (old[i] - drawn[i], fresh[i] - drawn[i]);
            worse[i / 4 / width / Cell, i / 4 % width / Cell] += a * a - 3 * b * b;
        }

        // Four cells at a time, so that no change is cut into small ones.
        for (int y = 0; y < rows; y++)
        {
            for (int x = 0; x < columns; x++)
            {
                if (worse[y, x] + worse[y, x + 1] + worse[y + 1, x] + worse[y + 1, x + 1] > Unseen) return false;
            }
        }

        return true;
    }

    /// <summary>Colours by how much of them is seen.</summary>
    private static byte[] Read(SKBitmap bitmap)
    {
        using var pixels = new SKBitmap(new SKImageInfo(bitmap.Width, bitmap.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using SKPixmap source = bitmap.PeekPixels(), target = pixels.PeekPixels();
        source.ReadPixels(target);
        return pixels.Bytes;
    }
}
