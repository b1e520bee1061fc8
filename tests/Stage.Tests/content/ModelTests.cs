using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json.Nodes;
using Stage.Animation;
using Stage.Assets;
using Stage.Drawing;
using Xunit;
using Gltf = SharpGLTF.Schema2;

namespace Stage.Tests.Content;

public class ModelTests : ContentTest
{
    [Fact]
    public void A_model_is_a_template_whose_parts_others_change()
    {
        WriteModel("arm.glb");
        Write("hero.json", """
            { "object": { "use": "arm", "with": { "sleeve": { "active": false }, "hand": { "children": [ { "name": "ring" } ] } } } }
            """);
        SceneObject hero = Engine.Assets.Load<SceneObject>("hero").Wait()!.Copy();
        Transform hand = hero.Transform.Children[0].Children[0];
        Assert.Equal(("ring", new Vector3(-3, 2, 3)), (hand.Children[0].Name, hand.Position));
        // A part that points to the file's +x points to our −x, and a quarter turn about y goes the other way.
        Assert.Equal(-90, Signed(hand.LocalEulerAngles.Y), 0.01f);

        SkinnedMeshRenderer sleeve = hero.GetBelow<SkinnedMeshRenderer>(includeInactive: true)!;
        Assert.Equal((false, "shoulder", "hand"), (sleeve.SceneObject.IsActive, sleeve.Bones[0]!.Name, sleeve.Bones[1]!.Name));
        Assert.Equal([new Vector3(0, 0, 0), new Vector3(-1, 0, 0), new Vector3(0, 1, 0)], sleeve.Mesh!.Vertices.ToArray().Select(vertex => vertex.Position));
        Assert.Equal([0, 2, 1], sleeve.Mesh.GetIndices().ToArray());
        Assert.Equal(new Vector2(0.25f, 0.75f), sleeve.Mesh.Vertices[1].UV);
        Assert.Equal(new Vector2(0.5f, 0.875f), sleeve.Mesh.Vertices[1].UV2);
        // The vertex faces the same way as its triangle, and the sleeve rests where it was bound.
        Assert.Equal(new Vector3(0, 0, 1), sleeve.Mesh.Vertices[0].Normal);
        sleeve.SceneObject.SetActive(true);
        sleeve.UpdatesOffScreen = true;
        Assert.Equal(new Vector3(-1, 0, 0), sleeve.Bounds.Min, (a, b) => Vector3.Distance(a, b) < 1e-4f);
    }

    [Fact]
    public void Its_animations_are_clips()
    {
        WriteModel("arm.glb");
        SceneObject arm = Engine.Assets.Load<SceneObject>("arm").Wait()!.Copy();
        AnimationClip clip = Engine.Assets.Load<AnimationClip>("arm/wave").Wait()!;
        Assert.Equal((2, WrapMode.Loop), (clip.Length, clip.WrapMode));
        Assert.Contains("arm/wave", Engine.Assets.Catalogs[0].Keys);
        Transform shoulder = arm.Transform.Children[0];
        var player = arm.Add<ClipPlayer>();
        player.Add(clip);
        player.Play("wave");
        foreach ((float time, float turn, float x, float scale) in ((float, float, float, float)[])
            [(0.5f, -45, -0.5f, 1), (1, -90, -1, 1), (1.5f, -135, -0.5f, 3)])
        {
            player["wave"]!.Time = time;
            player["wave"]!.Speed = 0;
            Engine.Run(frames: 1);
            Assert.Equal((time, turn), (time, MathF.Round(Signed(shoulder.LocalEulerAngles.Z), 1)));
            Assert.Equal((x, scale), (MathF.Round(shoulder.LocalPosition.X, 3), shoulder.LocalScale.Y));
        }
    }

    [Fact]
    public void Catalogs_have_the_clips_beside_their_model()
    {
        string story = Path.Combine(Folder, "story");
        WriteModel("../story/figures/arm.glb");
        new CatalogBuilder(Engine.Assets) { BundleOf = address => $"{address.Replace('/', '-')}.zip" }.Build(story, Path.Combine(Folder, "out/catalog.json"));
        Directory.Delete(story, recursive: true);
        Operation<AssetCatalog> catalog = Engine.Assets.LoadCatalog(Path.Combine(Folder, "out/catalog.json"));
        RunUntil(() => catalog.IsDone);
        Assert.Equal(["figures/arm", "figures/arm/wave"], catalog.Result!.Keys.Order());
        AssetHandle<AnimationClip> clip = Engine.Assets.Load<AnimationClip>("figures/arm/wave");
        Assert.Equal((2, "arm"), (clip.Wait()!.Length, Engine.Assets.Load<SceneObject>("figures/arm").Wait()!.Name));
        Assert.Equal(["catalog.json", "figures-arm.zip"], Directory.GetFiles(Path.Combine(Folder, "out")).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void A_broken_model_is_one_line_and_the_rest_stands()
    {
        WriteModel("arm.glb");
        byte[] whole = File.ReadAllBytes(Path.Combine(Folder, "content", "arm.glb"));
        var random = new Random(5);
        for (int i = 0; i < 80; i++)
        {
            byte[] broken = i < 20 ? whole[..(whole.Length * i / 20)] : [.. whole];
            for (int flaw = 0; i >= 20 && flaw < 8; flaw++) broken[random.Next(broken.Length)] = (byte)random.Next(256);
            Write($"room/{i}.json", $$"""{ "object": { "children": [ { "name": "arm", "use": "broken/{{i}}" }, { "name": "chair" } ] } }""");
            Write($"broken/{i}.glb", "");
            File.WriteAllBytes(Path.Combine(Folder, "content", "broken", $"{i}.glb"), broken);
        }

        _ = Engine.Assets.Catalogs;
        TakeLog();
        for (int i = 0; i < 80; i++)
        {
            SceneObject room = Engine.Assets.Load<SceneObject>($"room/{i}").Wait()!;
            Assert.Equal("chair", room.Transform.Children[1].Name);
            List<string> log = TakeLog();
            Assert.InRange(log.Count, i < 20 ? 1 : 0, 1);
            Assert.All(log, line => Assert.Contains($"broken/{i}.glb", line));
        }
    }

    private static float Signed(float degrees) => degrees > 180 ? degrees - 360 : degrees;

    /// <summary>A shoulder with a hand, and a sleeve over both.</summary>
    private void WriteModel(string file)
    {
        Gltf.ModelRoot model = Gltf.ModelRoot.CreateModel();
        Gltf.Scene scene = model.UseScene("all");
        Gltf.Node shoulder = scene.CreateNode("shoulder"), hand = shoulder.CreateNode("hand"), sleeve = scene.CreateNode("sleeve");
        shoulder.LocalTransform = Matrix4x4.CreateTranslation(1, 2, 3);
        hand.LocalTransform = Matrix4x4.CreateRotationY(MathF.PI / 2) * Matrix4x4.CreateTranslation(2, 0, 0);

        Gltf.Mesh mesh = model.CreateMesh("cloth");
        Gltf.MeshPrimitive part = mesh.CreatePrimitive();
        Set("POSITION", [new(0, 0, 0, 0), new(1, 0, 0, 0), new(0, 1, 0, 0)], Gltf.DimensionType.VEC3);
        Set("TEXCOORD_0", [default, new(0.25f, 0.25f, 0, 0), default], Gltf.DimensionType.VEC2);
        Set("TEXCOORD_1", [default, new(0.5f, 0.125f, 0, 0), default], Gltf.DimensionType.VEC2);
        Set("JOINTS_0", [default, new(1, 0, 0, 0), default], Gltf.DimensionType.VEC4, Gltf.EncodingType.UNSIGNED_BYTE);
        Set("WEIGHTS_0", [Vector4.UnitX, Vector4.UnitX, Vector4.UnitX], Gltf.DimensionType.VEC4);
        Gltf.Accessor triangle = model.CreateAccessor();
        triangle.SetIndexData(model.UseBufferView(new byte[] { 0, 1, 2 }, 0, null, 0, Gltf.BufferMode.ELEMENT_ARRAY_BUFFER), 0, 3, Gltf.IndexEncodingType.UNSIGNED_BYTE);
        part.SetIndexAccessor(triangle);
        Gltf.Skin skin = model.CreateSkin();
        skin.BindJoints([(shoulder, Inverse(shoulder)), (hand, Inverse(hand))]);
        (sleeve.Mesh, sleeve.Skin) = (mesh, skin);

        Gltf.Animation wave = model.CreateAnimation("wave");
        wave.Extras = new JsonObject { ["wrapMode"] = "Loop" };
        wave.CreateRotationChannel(shoulder, new Dictionary<float, Quaternion>
        {
            [0] = Quaternion.Identity, [2] = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI * 0.9999f),
        });
        wave.CreateTranslationChannel(shoulder, new Dictionary<float, Vector3> { [0] = default, [1] = Vector3.UnitX, [2] = default });
        wave.CreateScaleChannel(shoulder, new Dictionary<float, Vector3> { [0] = Vector3.One, [1.25f] = new(3), [2] = Vector3.One }, linear: false);
        Write(file, "");
        model.SaveGLB(Path.Combine(Folder, "content", file));

        static Matrix4x4 Inverse(Gltf.Node node) => Matrix4x4.Invert(node.WorldMatrix, out Matrix4x4 inverse) ? inverse : default;

        void Set(string name, Vector4[] values, Gltf.DimensionType size, Gltf.EncodingType encoding = Gltf.EncodingType.FLOAT)
        {
            int count = size == Gltf.DimensionType.VEC2 ? 2 : size == Gltf.DimensionType.VEC3 ? 3 : 4;
            byte[] bytes = [.. values.SelectMany(value => Enumerable.Range(0, count)
                .SelectMany(i => encoding == Gltf.EncodingType.FLOAT ? BitConverter.GetBytes(value[i]) : [(byte)value[i]]))];
            Gltf.Accessor accessor = model.CreateAccessor();
            accessor.SetVertexData(model.UseBufferView(bytes, 0, null, 0, Gltf.BufferMode.ARRAY_BUFFER), 0, values.Length, new SharpGLTF.Memory.AttributeFormat(size, encoding, false));
            part.SetVertexAccessor(name, accessor);
        }
    }
}
