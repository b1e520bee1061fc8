using System;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Physics;
using Xunit;

namespace Stage.Tests.Physics;

public class RayTests : EngineTest
{
    private static readonly Ray _forward = new(Vector3.Zero, new Vector3(0, 0, 2));

    [Fact]
    public void A_buffer_gets_the_nearest_hits_in_order()
    {
        var boxes = new BoxCollider[40];
        foreach (int i in Enumerable.Range(0, 40).OrderBy(i => i * 7 % 40)) boxes[i] = Add<BoxCollider>(new Vector3(0, 0, 10 + 2 * i));
        boxes[3].Enabled = false;
        boxes[5].SceneObject.SetActive(false);
        boxes[7].SceneObject.Layer = 5;
        boxes[9].IsTrigger = true;
        boxes[11].DestroyNow();
        BoxCollider[] expected = [.. boxes.Where((_, i) => i is not (3 or 5 or 7 or 9 or 11))];

        var hits = new RayHit[32];
        LayerMask layers = LayerMask.Of("Default");
        Assert.Equal(32, Engine.Physics.Cast(_forward, hits, layers: layers, withTriggers: false));
        Assert.Equal(expected[..32], hits.Select(hit => hit.Collider));
        Assert.Equal((9.5f, new Vector3(0, 0, 9.5f)), (hits[0].Distance, hits[0].Point));
        Assert.Equal(expected, Engine.Physics.CastAll(_forward, layers: layers, withTriggers: false).Select(hit => hit.Collider));
        Assert.Equal(2, Engine.Physics.CastAll(_forward, length: 12).Length);
        Assert.True(Engine.Physics.Cast(_forward, out RayHit nearest));
        Assert.Equal(hits[0], nearest);

        long before = GC.GetAllocatedBytesForCurrentThread();
        Engine.Physics.Cast(_forward, hits);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>Each row places a box of size 2 and a ray along +z that begins at (x, y, 0).</summary>
    [Theory]
    [InlineData("straight ahead", 0, 0, 0, 1, 1, 1, 9f)]
    [InlineData("beside it", 1.2, 0, 0, 1, 1, 1, null)]
    [InlineData("turned by 45 degrees it is wider", 1.2, 0, 45, 1, 1, 1, 9.786f)]
    [InlineData("wider", 1.2, 0, 0, 2, 1, 1, 9f)]
    [InlineData("mirrored", 1.2, 0, 0, -2, 1, -1, 9f)]
    [InlineData("flat", 0.5, 0, 0, 1, 1, 0, 10f)]
    [InlineData("beside something flat", 1.2, 0, 0, 1, 1, 0, null)]
    [InlineData("nothing left", 0, 0, 0, 0, 0, 0, null)]
    public void Boxes_follow_their_objects(string what, float x, float y, float turn, float wide, float high, float deep, float? distance)
    {
        Transform place = Add<BoxCollider>(new Vector3(0, 0, 10)).Transform;
        place.SceneObject.Get<BoxCollider>()!.Size = new Vector3(2);
        place.LocalEulerAngles = new Vector3(0, turn, 0);
        place.LocalScale = new Vector3(wide, high, deep);
        float? found = Engine.Physics.Cast(new Ray(new Vector3(x, y, 0), Vector3.UnitZ), out RayHit hit) ? hit.Distance : null;
        Assert.True(found is null == distance is null && Math.Abs((found ?? 0) - (distance ?? 0)) < 0.001f, $"{what}: {found}");
    }

    [Fact]
    public void What_a_ray_begins_in_isnt_hit()
    {
        Add<BoxCollider>(Vector3.Zero).Size = new Vector3(30);
        BoxCollider inside = Add<BoxCollider>(new Vector3(0, 0, 5));
        Assert.Equal([inside], Engine.Physics.CastAll(_forward).Select(hit => hit.Collider));
        Assert.Empty(Engine.Physics.CastAll(new Ray(Vector3.One, Vector3.Zero)));
    }

    [Fact]
    public void World_bounds_lie_around_the_box_or_the_mesh()
    {
        BoxCollider box = Add<BoxCollider>(new Vector3(1, 2, 3));
        (box.Centre, box.Size) = (Vector3.UnitX, new Vector3(2, 4, 6));
        box.Transform.LocalEulerAngles = new Vector3(0, 90, 0);
        Assert.True(new Bounds(new Vector3(1, 2, 2), new Vector3(6, 4, 2)) is var expected
            && box.Bounds.Centre.NearlyEquals(expected.Centre) && box.Bounds.Size.NearlyEquals(expected.Size));

        box.Enabled = false;
        MeshBoundsCollider mesh = Add<MeshBoundsCollider>(new Vector3(0, 0, 5));
        Assert.False(Engine.Physics.Cast(_forward, out _));
        mesh.SceneObject.Add<MeshFilter>().Mesh = new Mesh { Bounds = new Bounds(Vector3.Zero, new Vector3(2)) };
        Assert.True(Engine.Physics.Cast(_forward, out RayHit hit));
        Assert.Equal((mesh, 4), (hit.Collider, hit.Distance));
        mesh.SceneObject.DestroyNow();
        Assert.Equal(default, mesh.Bounds);
    }

    private T Add<T>(Vector3 place) where T : Collider
    {
        T collider = Engine.Scenes.Create("box").Add<T>();
        collider.Transform.Position = place;
        return collider;
    }
}
