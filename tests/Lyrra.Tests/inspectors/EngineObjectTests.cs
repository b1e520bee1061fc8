using System;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Script;

public class EngineObjectTests : EngineTest
{
    [Fact]
    public void Engine_objects_pass_for_what_belongs_to_them()
    {
        var door = new SceneObject("door", rectangle: true);
        Button button = door.Add<Button>();
        Camera camera = door.Add<Camera>();
        (door.Transform.Position, door.Transform.EulerAngles) = (new Vector3(1, 2, 3), new Vector3(0, 90, 0));
        FTransform place = ScriptConvert.Convert<FTransform>(door.Transform);
        Rows.AreEqual(
            (button, ScriptConvert.Convert<Button>(door)), (button, ScriptConvert.Convert<IClickHandler>(door)),
            (null, ScriptConvert.Convert<Slider>(door)), (null, ScriptConvert.Convert<IDragHandler>(door)),
            (door, ScriptConvert.Convert<SceneObject>(button)), (door, ScriptConvert.Convert<SceneObject>(camera)),
            (new FVector3(1, 2, 3), place.Position), (FVector3.One, place.Scale),
            (new FVector3(60, 1, 1), ScriptConvert.Convert<FTransform>(camera).Scale));
        place.Apply(camera.Transform);
        Assert.True(door.Transform.EulerAngles.NearlyEquals(new Vector3(0, 90, 0)));

        door.DestroyNow();
        Rows.AreEqual((null, ScriptConvert.Convert<Button>(door)), (null, ScriptConvert.Convert<SceneObject>(button)));
    }

    [Fact]
    public void Layers_are_written_by_name()
    {
        Layers.SetName(8, "Doors");
        Layers.SetName(9, "everything");
        foreach ((string? names, int mask) in new[]
        {
            ("Everything", -1), ("everything", 1 << 9), ("Nothing", 0), ("Doors, UI", 1 << 8 | 1 << 5), ("Doors,,Windows", 1 << 8), (null, 0),
        }) Assert.Equal((names, mask), (names, ScriptConvert.Convert<LayerMask>(names).Value));
    }

    [Fact]
    public void Rotations_are_angles_to_scripts()
    {
        Quaternion turn = Rotation.FromEuler(0, 0, -90);
        var box = new Bounds(Vector3.Zero, Vector3.One);
        Rows.AreEqual(
            (270f, MathF.Round(ScriptConvert.Convert<Vector3>(turn).Z, 3)), (270, ScriptConvert.Convert<FVector3>(turn).z.ToInt()),
            (turn, ScriptConvert.Convert<Quaternion>(new Vector3(0, 0, -90))), (turn, ScriptConvert.Convert<Quaternion>(new FVector3(0, 0, -90))),
            (turn * turn, ScriptFunctions.Mul(turn, turn)), (box, ScriptFunctions.Add(box, new Bounds(default, default))));
    }

    [Fact]
    public void Fields_of_view_and_integrals()
    {
        Rows.AreEqual(
            (91.49f, MathF.Round(EngineExtensions.VFOVtoHFOV(60, 16f / 9), 2)), (90f, MathF.Round(EngineExtensions.HFOVtoVFOV(90, 1), 3)),
            (0.5f, EngineExtensions.Integrate(x => x, 0, 1, 4)), (0.375f, EngineExtensions.Integrate(x => x * x, 0, 1, 2)),
            (0.5f, MathF.Round(Curve.Straight(0, 0, 1, 1).IntegrateCurve(0, 1, 3), 4)));
    }

    [Fact]
    public void Random_places_take_their_numbers_in_order()
    {
        float[] drawn = new float[3];
        var random = new CV.Core.Random(7);
        for (int i = 0; i < drawn.Length; i++) drawn[i] = random.Float();
        Vector2 inside = new CV.Core.Random(7).GetVector2InUnitCircle(), onEdge = new CV.Core.Random(7).GetVector2OnUnitCircle();
        Rows.AreEqual(
            (new Vector3(drawn[0], drawn[1], drawn[2]), new CV.Core.Random(7).GetNextVector3()),
            (true, (onEdge * drawn[1]).NearlyEquals(inside)), (1f, MathF.Round(onEdge.Length(), 5)),
            (MathF.Round(MathF.Cos(drawn[0] * MathF.PI * 2), 5), MathF.Round(onEdge.X, 5)));
    }
}
