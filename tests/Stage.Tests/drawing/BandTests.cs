using System;
using System.Numerics;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

/// <summary>Lines and trails. The view is 40 by 20 units large, with a unit to a pixel.</summary>
[Collection("Engine")]
public class BandTests
{
    private static readonly Colour _red = new(1, 0, 0), _blue = new(0, 0, 1);

    [Fact]
    public void Colour_and_width_of_a_line_change_evenly_with_its_length() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        LineRenderer line = MakeLine(new(-18, 0, 0), new(-17, 0, 0), new(-17, 0, 0), new(18, 0, 0));
        (line.StartColour, line.EndColour, line.StartWidth, line.EndWidth) = (_red, _blue, 16, 0);
        engine.Run(1);
        Picture seen = display.Capture();
        seen.AssertPixel(20, 10, new Colour(0.5f, 0, 0.5f));
        seen.AssertPixel(20, 12, new Colour(0.5f, 0, 0.5f));
        seen.AssertPixel(20, 15, Colour.Black);
        Assert.NotEqual(Colour.Black, (Colour)seen[4, 16]);
        seen.AssertPixel(1, 10, Colour.Black);
    });

    /// <summary>The camera looks from the side, and the object has moved the line.</summary>
    [Fact]
    public void A_line_faces_the_camera_and_closes_its_corners() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        Camera camera = SceneDrawingTests.MakeCamera();
        (camera.Transform.Position, camera.Transform.Rotation) = (new Vector3(-20, 0, 0), Rotation.FromEuler(0, 90, 0));
        LineRenderer line = MakeLine(new(0, 0, 10), new(0, 0, 0), new(0, -8, 0));
        (line.UsesWorldSpace, line.StartWidth, line.EndWidth) = (false, 4, 4);
        line.Transform.Position = new Vector3(5, 2, 0);
        engine.Run(1);
        Picture seen = display.Capture();
        foreach ((int x, int y, Colour expected) in (ValueTuple<int, int, Colour>[])
            [(12, 12, Colour.White), (12, 15, Colour.Black), (20, 7, Colour.White), (23, 7, Colour.Black), (21, 13, Colour.White)])
        {
            seen.AssertPixel(x, y, expected);
        }

        Assert.True(line.IsVisible);
        camera.Transform.Position += new Vector3(0, 30, 0);
        Assert.False(line.IsVisible);
    });

    /// <summary>The object takes a unit each frame, and a piece is seen for 20 frames.</summary>
    [Fact]
    public void A_trail_follows_its_object_for_a_time() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        var trail = new SceneObject("Comet").Add<TrailRenderer>();
        (trail.Time, trail.StartWidth, trail.EndWidth, trail.StartColour, trail.EndColour) = (20 / 60f, 4, 4, _red, _blue);
        for (int x = -15; x <= 15; x++)
        {
            trail.Transform.Position = new Vector3(x, 0, 0);
            engine.Run(1);
        }

        Picture seen = display.Capture();
        seen.AssertPixel(12, 10, Colour.Black);
        seen.AssertPixel(25, 10, new Colour(0.525f, 0, 0.475f));
        seen.AssertPixel(36, 10, Colour.Black);
        engine.Run(25);
        display.Capture().AssertPixel(34, 10, Colour.Black);
    });

    private static LineRenderer MakeLine(params Vector3[] points)
    {
        var line = new SceneObject("Line").Add<LineRenderer>();
        line.Points = points;
        return line;
    }
}
