using System.Numerics;
using CV.Core;
using Stage;
using Xunit;

namespace Lyrra.Tests.Script;

public class EngineValueInspectorTests
{
    [Fact]
    public void Vectors_rotations_and_rectangles_show_their_parts()
    {
        Vector2 plane = new(3, 4);
        Vector3 space = new(1, 2, 3);
        Quaternion turned = Rotation.FromEuler(0, 0, -90);
        Rect area = new(10, 20, 4, 6);
        Rows.AreEqual(
            (3f, plane.ScriptGet("x")), (5f, plane.ScriptGet("magnitude")), (new Vector2(0.6f, 0.8f), plane.ScriptGet("normalized")),
            (Vector2.Zero, new Vector2(0.000001f, 0).ScriptGet("normalized")), (new Vector3(3, 4, 3), plane.ScriptGet("xyx")),
            (false, plane.ScriptTryGet("xz", out _)),
            (3f, space.ScriptGet("z")), (14f, space.ScriptGet("sqr_magnitude")), (new Vector2(3, 1), space.ScriptGet("zx")),
            (false, space.ScriptTryGet("xyzx", out _)), (false, space.ScriptTryGet(5, out _)),
            (270f, ((Vector3)turned.ScriptGet("euler_angles")!).Z), (0f, turned.ScriptGet("y")),
            (Quaternion.Identity, default(Quaternion).ScriptGet("normalized")),
            (new Vector2(12, 23), area.ScriptGet("center")), (26f, area.ScriptGet("y_max")), (new Vector2(10, 20), area.ScriptGet("position")),
            (false, area.ScriptTryGet("xy", out _)));
    }

    [Fact]
    public void Boxes_compute_with_boxes_and_points()
    {
        Bounds box = new(Vector3.One, Vector3.One), beside = new(new Vector3(2, 1, 1), Vector3.One);
        FixedPointNumber half = FixedPointNumber.OneHalf;
        Rows.AreEqual(
            (new FVector3(half, half, half), box.ScriptGet("min")), (FVector3.One, box.ScriptGet("size")),
            (FixedPointNumber.Create(2.25), box.ScriptInvoke("sqr_dist", new FVector3(3, 1, 1))),
            (true, box.ScriptInvoke("intersects", beside)),
            (new Bounds(new Vector3(1.5f, 1, 1), new Vector3(2, 1, 1)), box.ScriptInvoke("encapsulate", beside)),
            (new Vector3(0.5f, 0.5f, 0.5f), ((Bounds)box.ScriptInvoke("encapsulate_point", new Vector3(5, 1, 1))!).Min));
    }
}
