/*
 * Saves, loads and decodes pictures without an engine or a window. It covers the way through a PNG
 * file, the colours given to invisible pixels around shapes, the turning of photos by the number
 * in their notes, and the conversion of colours from another colour space. SkiaSharp makes the
 * photos in memory, while the PNG tests go through a temporary file that is deleted even when a
 * check fails.
 */
using System;
using System.IO;
using System.Linq;
using SkiaSharp;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

public class PictureTests
{
    [Fact]
    public void A_picture_comes_back_from_its_file_and_half_a_file_is_refused_by_name()
    {
        string path = Path.GetTempFileName();
        try
        {
            var picture = new Picture(3, 2) { [0, 0] = new Colour32(255, 0, 0), [2, 1] = new Colour32(10, 200, 30, 128) };
            picture.SavePng(path);
            // Around shapes, what can't be seen has their colours: mixed with black, they would get dark edges.
            (Colour32 red, Colour32 green) = (new(255, 0, 0, 0), new(10, 200, 30, 0));
            // Pixels run row by row from [0, 0]. Each empty one takes the colour of the nearer
            // shape, counted in steps across and up: [1, 1] is one step from green and two from
            // red. Alpha stays 0.
            Assert.Equal([picture[0, 0], red, green, red, green, picture[2, 1]], Picture.Load(path).Pixels);

            byte[] half = File.ReadAllBytes(path)[..60];
            // Decode sees only bytes, so the name for its message has to be passed in.
            var error = Assert.Throws<InvalidDataException>(() => Picture.Decode(half, "half.png"));
            Assert.Contains("half.png", error.Message, StringComparison.Ordinal);
        }
        finally
        {
            File.Delete(path);
        }
    }

    [Fact]
    public void Colours_spread_eight_pixels_around_a_shape()
    {
        string path = Path.GetTempFileName();
        try
        {
            // With the shape in the middle of 21 pixels, ten lie on each side: eight to be
            // coloured and two that must stay untouched.
            new Picture(21, 21) { [10, 10] = new Colour32(200, 100, 50) }.SavePng(path);
            Picture read = Picture.Load(path);
            for (int i = 0; i < read.Pixels.Length; i++)
            {
                // The column is i % 21 and the row i / 21. Steps across and up are added, so the
                // colour spreads as a diamond: three across and five up is 8 and still coloured,
                // four across and five up is not.
                int distance = Math.Abs(i % 21 - 10) + Math.Abs(i / 21 - 10);
                Assert.Equal(distance switch { 0 => new(200, 100, 50), <= 8 => new(200, 100, 50, 0), _ => default(Colour32) }, read.Pixels[i]);
            }
        }
        finally
        {
            File.Delete(path);
        }
    }

    /// <summary>The numbers that cameras write, and the corners that a viewer then shows: the upper ones first.</summary>
    [Theory]
    [InlineData(1, "red green blue white")]
    [InlineData(2, "green red white blue")]
    [InlineData(3, "white blue green red")]
    [InlineData(4, "blue white red green")]
    [InlineData(5, "red blue green white")]
    [InlineData(6, "blue red white green")]
    [InlineData(7, "white green blue red")]
    [InlineData(8, "green white red blue")]
    public void A_photo_is_turned_as_the_camera_was_held(byte number, string corners)
    {
        // Four quarters of different colours tell all eight ways of turning and mirroring apart,
        // and the unequal sides show whether width and height were swapped.
        using var photo = new SKBitmap(64, 32);
        using (var canvas = new SKCanvas(photo))
        {
            foreach ((SKColor colour, int x, int y) in new[] { (SKColors.Red, 0, 0), (SKColors.Lime, 32, 0), (SKColors.Blue, 0, 16), (SKColors.White, 32, 16) })
                canvas.DrawRect(x, y, 32, 16, new SKPaint { Color = colour });
        }

        byte[] file = photo.Encode(SKEncodedImageFormat.Jpeg, 100).ToArray();
        // A block of a camera's notes, behind the file's mark. It has this one.
        byte[] notes = [0xFF, 0xE1, 0, 34, .. "Exif\0\0MM\0*\0\0\0\b\0\u0001"u8, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, number, 0, 0, 0, 0, 0, 0];
        // The notes go in after the first two bytes, and the rest of the photo follows unchanged.
        Picture read = Picture.Decode([.. file[..2], .. notes, .. file[2..]], "photo.jpg");
        // Numbers from 5 on involve a quarter turn, so 64 by 32 becomes 32 by 64.
        Assert.Equal(number < 5 ? (64, 32) : (32, 64), (read.Width, read.Height));
        (int right, int top) = (read.Width - 4, read.Height - 4);
        // Row 0 is the lowest, so the upper corners are read at top. Number 6 turns clockwise:
        // blue from the lower left comes to the upper left, and red to the upper right. Sampling 4
        // pixels inside and splitting at 128 leaves room for the losses of JPEG.
        Assert.Equal(corners, string.Join(' ', new[] { read[4, top], read[right, top], read[4, 4], read[right, 4] }.Select(static colour =>
            (colour.R > 128, colour.G > 128, colour.B > 128) switch { (true, true, true) => "white", (true, _, _) => "red", (_, true, _) => "green", _ => "blue" })));
    }

    [Fact]
    public void A_file_says_which_colours_it_means()
    {
        using SKColorSpace wide = SKColorSpace.CreateRgb(SKColorSpaceTransferFn.Srgb, SKColorSpaceXyz.DisplayP3);
        using var photo = new SKBitmap(new SKImageInfo(1, 1, SKColorType.Rgba8888, SKAlphaType.Opaque, wide));
        // The red of most screens, which is less than the most that these colours have.
        photo.GetPixelSpan()[0] = 234;
        photo.GetPixelSpan()[1] = 51;
        photo.GetPixelSpan()[2] = 35;
        photo.GetPixelSpan()[3] = 255;
        // Encoding writes the bitmap's colour space into the file, and Decode has to take it into
        // account.
        Colour32 read = Picture.Decode(photo.Encode(SKEncodedImageFormat.Png, 100).ToArray(), "photo.png")[0, 0];
        // Numbers taken over unconverted would give 234, 51 and 35. Converted, they are full red,
        // give or take rounding.
        Assert.True(read is { R: > 252, G: < 3, B: < 3 }, $"{read}");
    }
}
