/*
 * Draws a few fixed particles into a small window and checks single pixels or counts lit ones
 * along a line through the middle. Make builds a system that holds just the given particles and
 * stands still, so ages and places stay as the tests set them. World x and y from the middle map
 * to pixels from (20, 10), with y going up. MakeTexture gives each quarter of a quad its own
 * colour, which tells how the quad is turned.
 */
using System.Numerics;
using Stage.Drawing;
using Stage.Particles;
using Xunit;

namespace Stage.Tests.Particles;

/// <summary>
/// Test classes of one xUnit collection don't run side by side.
/// </summary>
[Collection("Engine")]
public class ParticleRendererTests
{
    private static readonly Colour _red = new(1, 0, 0), _green = new(0, 1, 0), _blue = new(0, 0, 1);

    /// <summary>The view is 40 by 20 units large, with a unit to a pixel, and the particle in its middle. Its upper half is green.</summary>
    [Theory]
    [InlineData(QuadFacing.Camera, 0, 6, 6)]
    [InlineData(QuadFacing.Camera, 90, 6, 6)]
    [InlineData(QuadFacing.Stretched, 0, 16, 6)]
    [InlineData(QuadFacing.Flat, 0, 6, 6)]
    [InlineData(QuadFacing.Flat, 90, 0, 6)]
    public void Quads_face_the_camera_or_fly_ahead_or_lie_in_the_plane_of_their_system(QuadFacing facing, float turn, int width, int height) =>
        WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        ParticleRenderer renderer = Make(new Particle { Velocity = new Vector3(10, 0, 0), Size = 6, Lifetime = 100, Colour = Colour.White });
        (renderer.Facing, renderer.Stretch) = (facing, 1);
        renderer.Transform.EulerAngles = new Vector3(0, turn, 0);
        renderer.SharedMaterial!.MainTexture = MakeTexture(_red, _red, _green, _green);
        engine.Run(1);
        Picture seen = display.Capture();
        // A flat quad turned by 90 degrees is seen edge on and has no pixels, so its height can't
        // be counted and the expected one is filled in.
        Assert.Equal((width, height), (CountAlong(seen, new(1, 0)), width == 0 ? height : CountAlong(seen, new(0, 1))));
        if (width == 0) return;
        bool isStretched = facing == QuadFacing.Stretched;
        // A stretched quad has the upper half of its picture ahead, to the right here. The others
        // have it on top, in the highest of their rows 7 to 12.
        seen.AssertPixel(isStretched ? 25 : 20, isStretched ? 10 : 12, _green);
        seen.AssertPixel(isStretched ? 14 : 20, isStretched ? 10 : 7, _red);
    });

    [Fact]
    public void Colour_size_picture_and_tint_come_together() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        // Ages of 1 and 3 out of 4 are 0.25 and 0.75 of a life. The sizes become 4 * 1.5 = 6 and 4
        // * 2.5 = 10, and the alphas 0.75 and 0.25.
        ParticleRenderer renderer = Make(
            new Particle { Position = new Vector3(-10, 0, 0), Size = 4, Age = 1, Lifetime = 4, Colour = Colour.White },
            new Particle { Position = new Vector3(10, 0, 0), Size = 4, Age = 3, Lifetime = 4, Colour = Colour.White });
        ParticleSystem system = renderer.SceneObject.Get<ParticleSystem>()!;
        system.SizeOverLifetime = Curve.Straight(0, 1, 1, 3);
        system.ColourOverLifetime = new Gradient([new ColourKey(0, Colour.White)], [new AlphaKey(0, 1), new AlphaKey(1, 0)]);
        (system.TextureSheet.Columns, system.TextureSheet.Rows, system.TextureSheet.Row) = (2, 2, 1);
        renderer.SharedMaterial!.MainTexture = MakeTexture(_red, _blue, _green, _green);
        Assert.True(renderer.Material!.Has("_TintColor"));
        // Goes to the renderer's own material, so the shared one keeps its white tint.
        renderer.Material.SetColour("_TintColor", new Colour(1, 1, 1, 0.5f));
        Assert.Equal(Colour.White, renderer.SharedMaterial.GetColour("_TintColor"));
        engine.Run(1);
        Picture seen = display.Capture();
        // The particle's alpha times the tint's: 0.75 * 0.5 = 0.375 and 0.25 * 0.5 = 0.125, over
        // black.
        seen.AssertPixel(10, 10, new Colour(0.375f, 0, 0));
        seen.AssertPixel(30, 10, new Colour(0, 0, 0.125f));
        // Row 14 lies above the smaller quad, which ends at row 12, but still inside the larger
        // one, which covers rows 5 to 14.
        seen.AssertPixel(10, 14, Colour.Black);
        seen.AssertPixel(30, 14, new Colour(0, 0, 0.125f));
    });

    [Fact]
    public void Only_what_is_in_the_view_counts_as_visible() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        // The view ends at x = 20. The quad reaches from 20 to 24 and still counts; moving the
        // system by 2 takes it to 22 and out. No frame runs in between, so the answer must follow
        // the transform at once.
        ParticleRenderer renderer = Make(new Particle { Position = new Vector3(22, 0, 0), Size = 4, Lifetime = 4 });
        Assert.True(renderer.IsVisible);
        renderer.Transform.Position = new Vector3(2, 0, 0);
        Assert.False(renderer.IsVisible);
    });

    private static ParticleRenderer Make(params Particle[] particles)
    {
        var system = new SceneObject("Particles").Add<ParticleSystem>();
        // Clearing has to come before CopyFrom, or it would take the given particles away. Without
        // emission and with a speed of 0, none are added and none grow older.
        system.StopAndClear();
        (system.Emits, system.SimulationSpeed) = (false, 0);
        system.CopyFrom(particles);
        var renderer = system.SceneObject.Get<ParticleRenderer>()!;
        renderer.SharedMaterial = new Material(Shader.Find("Particle"));
        return renderer;
    }

    /// <summary>Of four pixels: lower left, lower right, upper left, upper right.</summary>
    private static Texture MakeTexture(params Colour32[] pixels)
    {
        var picture = new Picture(2, 2);
        pixels.CopyTo(picture.Pixels, 0);
        // Without nearest filtering the four colours would run into each other and no pixel would
        // have a pure one.
        return new Texture(picture) { Filter = TextureFilter.Nearest };
    }

    /// <summary>
    /// Counts the lit pixels on the line through (20, 10) along way, which is (1, 0) or (0, 1). Lit
    /// means some red or green; pure blue isn't counted.
    /// </summary>
    private static int CountAlong(Picture picture, Vector2 way)
    {
        int count = 0;
        for (int i = -20; i < 20; i++)
        {
            (int x, int y) = (20 + (int)way.X * i, 10 + (int)way.Y * i);
            // The steps fit the width of 40, but upright they run from -10 to 29, so rows outside
            // the picture are skipped before it is read.
            if (y >= 0 && y < picture.Height && picture[x, y] is { R: > 0 } or { G: > 0 }) count++;
        }

        return count;
    }
}
