using System;
using System.IO;
using Lyrra.Workshop.Drawing;
using SkiaSharp;
using Xunit;

namespace Lyrra.Tests.Stories;

public class PictureFileTests
{
    /// <summary>Other machines round colours otherwise, which compression makes more of.</summary>
    [Theory]
    [InlineData("rounding", false)]
    [InlineData("dot", true)]
    [InlineData("tint", true)]
    [InlineData("size", true)]
    [InlineData("damage", true)]
    public void A_file_changes_where_one_can_see_it(string change, bool isNew)
    {
        string folder = Directory.CreateTempSubdirectory("pictures-").FullName;
        try
        {
            string compressed = Path.Combine(folder, "all.webp"), whole = Path.Combine(folder, "all.png");
            Store(Draw("nothing"));
            if (change == "damage") Array.ForEach([compressed, whole], file => File.WriteAllText(file, "RIFF"));
            (byte[] Compressed, byte[] Whole) before = Read();
            Store(Draw(change));
            (byte[] Compressed, byte[] Whole) after = Read();
            Assert.Equal((isNew, isNew), (!before.Compressed.AsSpan().SequenceEqual(after.Compressed), !before.Whole.AsSpan().SequenceEqual(after.Whole)));

            void Store(SKBitmap drawing)
            {
                using (drawing)
                using (SKData file = drawing.Encode(SKEncodedImageFormat.Png, 100))
                {
                    drawing.Store(compressed, quality: 88);
                    PictureFile.Store(whole, file.ToArray());
                }
            }

            (byte[], byte[]) Read() => (File.ReadAllBytes(compressed), File.ReadAllBytes(whole));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    private static SKBitmap Draw(string change)
    {
        var random = new Random(3);
        var drawing = new SKBitmap(new SKImageInfo(200, change == "size" ? 151 : 150, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        for (int y = 0; y < drawing.Height; y++)
        {
            for (int x = 0; x < drawing.Width; x++)
            {
                int grey = (x + y < 170 ? 60 : 150) + random.Next(3);
                grey += change switch
                {
                    "rounding" when (x * 7 + y * 3) % 5 == 0 => 1,
                    "dot" when Math.Abs(x - 64) < 5 && Math.Abs(y - 64) < 5 => 20,
                    "tint" => 4,
                    _ => 0,
                };
                drawing.SetPixel(x, y, new SKColor((byte)grey, (byte)grey, (byte)(grey + 20)));
            }
        }

        return drawing;
    }
}
