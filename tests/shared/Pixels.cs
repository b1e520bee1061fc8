using System;
using System.IO;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

public static class Pixels
{
    /// <summary>Graphics cards round differently.</summary>
    private const int Tolerance = 6;

    /// <summary>For a person to look at: a file in the folder that STAGE_PICTURES names. Without it nothing is written.</summary>
    public static void Keep(this Picture picture, string name)
    {
        if (Environment.GetEnvironmentVariable("STAGE_PICTURES") is { } folder) picture.SavePng(Path.Combine(folder, $"{name}.png"));
    }

    public static void AssertPixel(this Picture picture, int x, int y, Colour32 expected)
    {
        Colour32 found = picture[x, y];
        Assert.True(Differ(found, expected) <= Tolerance, $"At ({x}, {y}) {expected} was expected, not {found}.");
    }

    /// <summary>The largest step among red, green and blue.</summary>
    public static int Differ(Colour32 a, Colour32 b) => Math.Max(Math.Max(Math.Abs(a.R - b.R), Math.Abs(a.G - b.G)), Math.Abs(a.B - b.B));

    /// <summary>Compares pictures, of which perhaps only a part was drawn, with what they are when all of it is drawn.</summary>
    /// <param name="frames">Of so many frames, one is compared. What is wrong with a part stays there meanwhile.</param>
    public static void AssertSameWhenWhole(this Display display, Engine engine, int frames = 1) => engine.Steps.Add(FrameSlot.End, 0, () =>
    {
        if (Time.Frame % frames != 0) return;
        Picture seen = display.Capture();
        display.DrawAgain();
        Assert.True(seen.Pixels.AsSpan().SequenceEqual(display.Capture().Pixels), $"Frame {Time.Frame} looks different when all of it is drawn.");
    });
}
