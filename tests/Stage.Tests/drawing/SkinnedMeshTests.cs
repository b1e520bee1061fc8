using System.IO;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

/// <summary>A band 12 units long and 4 wide, which begins at its object. Its first half belongs to one bone, its far end to another.</summary>
[Collection("Engine")]
public class SkinnedMeshTests
{
    [Fact]
    public void A_mesh_bends_with_its_bones_and_its_bounds_can_follow() => WindowHost.Draw(40, 20, (engine, display) =>
    {
        SceneDrawingTests.MakeCamera();
        SkinnedMeshRenderer arm = MakeArm();
        Assert.Equal(new Bounds(new Vector3(6, 0, 0), new Vector3(12, 4, 0)), arm.LocalBounds);
        AssertSeen((22, 10), (31, 10));

        Transform hand = arm.FindBone("Hand")!;
        hand.LocalRotation = Rotation.FromEuler(0, 0, 90);
        AssertSeen((22, 10), (26, 14));
        Assert.Equal(12, arm.Bounds.Size.X);
        arm.UpdatesOffScreen = true;
        Assert.True(Vector3.Distance(new Vector3(8, 8, 0), arm.Bounds.Size) < 0.001f, $"{arm.Bounds}");
        Assert.Equal(arm.Bounds.Size.Y, arm.LocalBounds.Size.Y, 0.001f);

        // A bone that is gone leaves its part to the object.
        hand.SceneObject.DestroyNow();
        AssertSeen((22, 10), (31, 10));
        Assert.Null(arm.FindBone("Hand"));

        void AssertSeen(params (int X, int Y)[] white)
        {
            engine.Run(1);
            Picture seen = display.Capture();
            foreach ((int x, int y) in ((int, int)[])[(22, 10), (31, 10), (26, 14)])
                seen.AssertPixel(x, y, white.Contains((x, y)) ? Colour.White : Colour.Black);
        }
    });

    [Fact]
    public void A_bone_that_the_mesh_does_not_have_is_refused() => WindowHost.Draw(8, 8, (_, _) =>
        Assert.Throws<InvalidDataException>(() => new Mesh().SetBones([new BoneWeights(2)], [Matrix4x4.Identity])));

    private static SkinnedMeshRenderer MakeArm()
    {
        var mesh = new Mesh();
        mesh.SetVertices([.. from x in (float[])[0, 6, 6, 12] from y in (float[])[-2, 2] select new Vertex(new Vector3(x, y, 0), Colour.White, default)]);
        mesh.SetIndices([0, 1, 3, 0, 3, 2, 4, 5, 7, 4, 7, 6]);
        mesh.SetBones([.. Enumerable.Range(0, 8).Select(i => new BoneWeights(i / 4))], [Matrix4x4.Identity, Matrix4x4.CreateTranslation(-6, 0, 0)]);
        var arm = new SceneObject("Arm").Add<SkinnedMeshRenderer>();
        var hand = new SceneObject("Hand");
        hand.Transform.Parent = arm.Transform;
        hand.Transform.LocalPosition = new Vector3(6, 0, 0);
        (arm.Mesh, arm.Bones, arm.SharedMaterial) = (mesh, [arm.Transform, hand.Transform], new Material(Shader.Find("Unlit")));
        return arm;
    }
}
