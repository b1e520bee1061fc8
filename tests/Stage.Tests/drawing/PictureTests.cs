using System;
using System.IO;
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
            Assert.Equal([picture[0, 0], red, green, red, green, picture[2, 1]], Picture.Load(path).Pixels);

            byte[] half = File.ReadAllBytes(path)[..60];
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
            new Picture(21, 21) { [10, 10] = new Colour32(200, 100, 50) }.SavePng(path);
            Picture read = Picture.Load(path);
            for (int i = 0; i < read.Pixels.Length; i++)
            {
                int distance = Math.Abs(i % 21 - 10) + Math.Abs(i / 21 - 10);
                Assert.Equal(distance switch { 0 => new(200, 100, 50), <= 8 => new(200, 100, 50, 0), _ => default(Colour32) }, read.Pixels[i]);
            }
        }
        finally
        {
            File.Delete(path);
        }
    }
}
