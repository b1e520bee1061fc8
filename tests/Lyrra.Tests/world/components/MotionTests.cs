using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class MotionTests : WidgetTest
{
    [Fact]
    public void A_shaken_object_stays_near_its_rest()
    {
        var shake = Make(""" "components": { "Shake": {} } """).Get<Shake>()!;
        var seen = new HashSet<Vector3>();
        for (int i = 0; i < 600; i++)
        {
            Engine.Run(frames: 1);
            seen.Add(shake.Transform.LocalPosition);
        }

        Assert.True(seen.Count > 200);
        Assert.All(seen, place => Assert.True(Vector3.Abs(place).Length() <= 0.18f));
        shake.magnitude = 0;
        Engine.Run(frames: 1);
        Assert.Equal((Vector3.Zero, Quaternion.Identity), (shake.Transform.LocalPosition, shake.Transform.LocalRotation));
        shake.Transform.HasChanged = false;
        Engine.Run(frames: 1);
        Assert.False(shake.Transform.HasChanged);
    }

    [Fact]
    public void Figures_hop_one_after_the_other()
    {
        SceneObject made = Make(""" "id": "root", "components": { "LegionnaireGroup": { "legionnairesRoot": "#root", "bounceCurve": { "keys": [[0, 0, 1, 1], [1, 1, 1, 1]] }, "bounceHeight": 1, "bounceDuration": 1, "timeOffset": 0.25 } }, "children": [ {}, {}, {} ] """);
        Engine.Run(frames: 31);
        Assert.Equal("<0, 0.5, 0> <0, 0.75, -1.3> <0, 0, -2.6>", string.Join(' ', made.Transform.Children.Select(figure => Rounded(figure.LocalPosition))));
    }

    [Theory]
    [InlineData(-2, "")]
    [InlineData(1, "<0, 0, 0>")]
    [InlineData(2, "<1, 0, 0> <3, 0, 0>")]
    [InlineData(5, "<1, 0, 0> <1.5, 0, 0> <2, 0, 0> <2.5, 0, 0> <3, 0, 0>")]
    public void A_line_leads_from_one_object_to_another(int points, string expected)
    {
        SceneObject made = Make($$""" "id": "from", "transform": { "position": [1, 0, 0] }, "components": { "LineRenderer": {}, "LineRendererTrack": { "lineRenderer": "#from:LineRenderer", "start": "#from", "end": "#to", "numPoints": {{points}} } }, "children": [ { "id": "to", "transform": { "position": [2, 0, 0] } } ] """);
        Engine.Run(frames: 1);
        var line = made.Get<LineRenderer>()!;
        Assert.Equal(expected, string.Join(' ', line.Points));
        made.Get<LineRendererTrack>()!.Enabled = false;
        Assert.Equal(0, line.PointCount);
    }

    [Fact]
    public void A_string_swings_back_to_its_middle()
    {
        SceneObject made = Make(""" "id": "bow", "components": { "LineRenderer": {}, "BowstringControl": { "lineRenderer": "#bow:LineRenderer", "top": "#top", "bottom": "#bottom", "center": "#hand" } }, "children": [ { "id": "top", "transform": { "position": [0, 1, 0] } }, { "id": "hand", "transform": { "position": [0.25, 0, 0] } }, { "id": "bottom", "transform": { "position": [0, -1, 0] } } ] """);
        var bow = made.Get<BowstringControl>()!;
        Assert.Same(bow.center!.SceneObject, bow.ScriptGet("center"));
        Assert.Equal(new Vector3(0.25f, 0, 0), ((FVector3)bow.ScriptGet("default_center")!).ToVector3());
        bow.center.LocalPosition = new Vector3(-1, 0, 0);
        Engine.Run(frames: 1);
        Assert.Equal("<0, 1, 0> <-1, 0, 0> <0, -1, 0>", string.Join(' ', made.Get<LineRenderer>()!.Points));
        ((IScriptInvokable)bow.ScriptGet("release")!).Invoke();
        Engine.Run(frames: 30);
        Assert.Equal(new Vector3(0.25f, 0, 0), Rounded(bow.center.LocalPosition));

        Make(""" "name": "bare", "components": { "BowstringControl": {} } """);
        Make(""" "name": "still", "components": { "RandomAnimSpeedOffset": {} } """);
        Make(""" "name": "without", "components": { "ClipPlayer": {}, "RandomAnimSpeedOffset": { "animationName": "run" } } """);
        Engine.Run(frames: 2);
        Assert.Equal(
            [
                "RandomAnimSpeedOffset on still(Clone): No animation component!", "RandomAnimSpeedOffset on without(Clone): Animation run not found!",
                "BowstringControl on bare(Clone) has no LineRenderer set!",
            ],
            TakeLog());
    }

    [Fact]
    public void A_line_bends_and_an_object_stays_at_a_part()
    {
        Transform[] corners = [.. new Vector3[] { new(0, 0, 0), new(0, 4, 0), new(4, 4, 0), new(4, 0, 0) }.Select(place =>
        {
            var corner = new SceneObject("corner") { Transform = { Position = place } };
            return corner.Transform;
        })];
        var line = new SceneObject("line").Add<LineRenderer>();
        var spline = line.SceneObject.Add<BezierSplineGizmo>();
        (spline.startPoint, spline.controlPointStart, spline.controlPointEnd, spline.endPoint) = (corners[0], corners[1], corners[2], corners[3]);
        spline.LineRendererSubdivisions = 3;
        var root = new SceneObject("root");
        corners[2].SetParent(root.Transform, true);
        var follower = new SceneObject("follower");
        var constraint = follower.Add<AddPositionConstraintAtRuntime>();
        (constraint.SourceRoot, constraint.SourceName) = (root.Transform, "corner");
        Engine.Run(frames: 2);
        Assert.Equal([new(0, 0, 0), new(2, 3, 0), new(4, 0, 0)], line.Points);
        Assert.Equal(new Vector3(4, 4, 0), follower.Transform.Position);
    }

    private static Vector3 Rounded(Vector3 place) => new(MathF.Round(place.X, 2), MathF.Round(place.Y, 2), MathF.Round(place.Z, 2));
}
