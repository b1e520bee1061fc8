/*
 * Draws textured quads through a QuadBatch from a step in the engine's Draw slot, then captures
 * the window and checks its pixels. Each step sets the projection, queues its quads and flushes,
 * all within a frame, so nothing shows before the engine runs. The tests cover turning, tinting
 * and order, a very large number of quads, and smaller copies of textures.
 */
using System;
using System.Numerics;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

[Collection("Engine")]
public class QuadBatchTests
{
    private static readonly Colour32 _red = new(255, 0, 0), _green = new(0, 255, 0), _blue = new(0, 0, 255), _black = new(0, 0, 0);

    /// <summary>The texture is red at the left, green at the right and blue above the red.</summary>
    [Fact]
    public void Quads_are_turned_tinted_and_blended_in_the_order_of_drawing() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        var picture = new Picture(2, 2) { [0, 0] = _red, [1, 0] = _green, [0, 1] = _blue, [1, 1] = _black };
        // Without smoothing, each of the four pixels fills a solid quarter of the quad, so samples
        // needn't hit exact spots.
        var texture = new Texture(picture) { Filter = TextureFilter.Nearest };
        var white = new Texture(new Picture(1, 1) { [0, 0] = new Colour32(255, 255, 255) });
        using var batch = new QuadBatch(display.Device);
        engine.Steps.Add(FrameSlot.Draw, 0, () =>
        {
            // One unit is one pixel, with the origin at the lower left, so the quad at (10, 10) of
            // size 16 spans 2 to 18.
            batch.ViewProjection = Projection.Pixels(40, 20);
            batch.Draw(texture, new Vector2(10, 10), new Vector2(16, 16), Colour.White);
            // The turn is counter-clockwise: red goes from lower left to lower right, and the tint
            // halves it to 128. Green and blue keep their full value.
            batch.Draw(texture, new Vector2(30, 10), new Vector2(16, 16), new Colour(0.5f, 1, 1), degrees: 90);
            batch.Draw(white, new Vector2(10, 3), new Vector2(20, 6), new Colour(1, 1, 1, 0.5f));
            // Quads are gathered until now, and the batch has to be emptied before the frame ends.
            batch.Flush();
        });
        engine.Run(1);

        Picture seen = display.Capture();
        seen.AssertPixel(6, 8, _red);
        seen.AssertPixel(14, 8, _green);
        seen.AssertPixel(6, 14, _blue);
        seen.AssertPixel(26, 6, _blue);
        seen.AssertPixel(34, 6, new Colour32(128, 0, 0));
        seen.AssertPixel(34, 14, _green);
        // Half transparent white lies over the red here: red stays 255, and the others rise to
        // 128. Drawn the other way round, it would be plain red.
        seen.AssertPixel(6, 4, new Colour32(255, 128, 128));
        seen.AssertPixel(1, 19, _black);
        // The first two quads share a texture and go out together. The white one needs another
        // texture, which makes the second call.
        Assert.Equal(2, display.Device.Counts.DrawCalls);
    });

    [Fact]
    public void More_quads_than_indices_reach_are_all_drawn() => WindowHost.Draw(200, 100, (engine, display) =>
    {
        var white = new Texture(new Picture(1, 1) { [0, 0] = new Colour32(255, 255, 255) });
        using var batch = new QuadBatch(display.Device);
        engine.Steps.Add(FrameSlot.Draw, 0, () =>
        {
            batch.ViewProjection = Projection.Pixels(200, 100);
            // Each pixel of the 200 by 100 gets a quad of its own. Their 80,000 corners are more
            // than the 65,536 that a 16-bit index can tell apart.
            for (int i = 0; i < 20000; i++) batch.Draw(white, new Vector2(i % 200 + 0.5f, i / 200 + 0.5f), Vector2.One, Colour.White);
            batch.Flush();
        });
        engine.Run(1);

        // A quad that is lost or misplaced leaves a pixel that isn't white.
        Assert.DoesNotContain(display.Capture().Pixels, pixel => pixel.G != 255);
    });

    /// <summary>The left one has its smaller copies from another thread, the right one gets them from the driver.</summary>
    [Theory]
    [InlineData(64, 64)]
    [InlineData(61, 38)]
    [InlineData(8192, 2)]
    public void Smaller_copies_look_as_if_the_driver_had_made_them(int width, int height) => WindowHost.Draw(64, 32, (engine, display) =>
    {
        // The seed is fixed, so each run has the same noise. Neighbouring pixels differ strongly
        // in it, so a different way of averaging would show, also for odd sides and for 8192 by 2,
        // where one side is down to 1 long before the other.
        var random = new Random(1);
        var picture = new Picture(width, height);
        foreach (ref Colour32 pixel in picture.Pixels.AsSpan())
            pixel = new Colour32((byte)random.Next(256), (byte)random.Next(256), (byte)random.Next(256));
        Texture own = Texture.WithCopies(picture), drivers = new(picture) { Filter = TextureFilter.Mipmapped };
        using var batch = new QuadBatch(display.Device);
        // The step reads this variable when it runs, so a new value in the loop changes the next
        // frame.
        int size = 24;
        engine.Steps.Add(FrameSlot.Draw, 0, () =>
        {
            batch.ViewProjection = Projection.Pixels(64, 32);
            batch.Draw(own, new Vector2(16, 16), new Vector2(size), Colour.White);
            batch.Draw(drivers, new Vector2(48, 16), new Vector2(size), Colour.White);
            batch.Flush();
        });
        // Halving the size each time makes the drawing reach for smaller and smaller copies.
        foreach (int next in (int[])[24, 12, 6])
        {
            size = next;
            engine.Run(1);
            Picture seen = display.Capture();
            for (int y = 0; y < 32; y++)
            {
                // The quads are centred at 16 and 48, so each pixel has its partner 32 to the
                // right.
                for (int x = 0; x < 32; x++) seen.AssertPixel(x, y, seen[x + 32, y]);
            }
        }
    });
}
