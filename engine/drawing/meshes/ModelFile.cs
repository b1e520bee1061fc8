using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json;
using System.Threading.Tasks;
using SharpGLTF.Schema2;
using Stage.Assets;
using Stage.Content;

namespace Stage.Drawing;

/// <summary>
/// A model in a ".glb" file. It is a template: its nodes are objects, and each mesh has a renderer for skins. Its animations are clips of
/// their own. Which materials it is drawn with, other templates say.
/// </summary>
internal sealed partial class ModelFile
{
    private const uint Magic = 0x46546c67, JsonChunk = 0x4e4f534a;

    /// <summary>Mirrors x, which points the other way in such files.</summary>
    private static readonly Matrix4x4 _mirror = Matrix4x4.CreateScale(-1, 1, 1);

    private readonly ModelRoot _model;

    /// <remarks>Read from memory: a file that names others can't reach them.</remarks>
    private ModelFile(byte[] file) => _model = ModelRoot.ParseGLB(file);

    public static void AddTo(AssetLoaders loaders)
    {
        loaders.Add(async load =>
        {
            await load.ToMain();
            return (await load.Need<ModelFile>(load.Address)).MakeTemplate(Path.GetFileName(load.Address));
        }, ".glb");
        loaders.Add(load => Task.FromResult(new ModelFile(load.ReadBytes())), ".glb");
        loaders.AddParts(async load =>
        {
            await load.ToMain();
            return (await load.Need<ModelFile>(load.Address[..^(load.Part!.Length + 1)])).MakeClip(load.Part);
        }, ".glb", FindClips);
    }

    /// <summary>The names of the animations, without reading the meshes.</summary>
    private static IEnumerable<string> FindClips(Stream file)
    {
        try
        {
            using var reader = new BinaryReader(file);
            if (reader.ReadUInt32() != Magic) return [];
            file.Position = 12;
            int length = reader.ReadInt32();
            if (reader.ReadUInt32() != JsonChunk || length < 0 || length > file.Length) return [];
            using JsonDocument json = JsonDocument.Parse(reader.ReadBytes(length));
            return json.RootElement.TryGetProperty("animations", out JsonElement animations)
                ? [.. animations.EnumerateArray().Select((animation, index) =>
                    animation.TryGetProperty("name", out JsonElement name) ? name.GetString()! : $"{index}")]
                : [];
        }
        catch (Exception error) when (error is IOException or JsonException or InvalidOperationException)
        {
            // Loading the model tells what is wrong with it.
            return [];
        }
    }

    private static string NameOf(Node node) => string.IsNullOrEmpty(node.Name) ? $"{node.LogicalIndex}" : node.Name;

    private SceneObject MakeTemplate(string name)
    {
        SceneObject root = SceneObject.CreateTemplate(name);
        var made = new Dictionary<Node, SceneObject>();
        var next = new Queue<(Node Node, SceneObject Parent)>((_model.DefaultScene ?? _model.LogicalScenes[0]).VisualChildren.Select(node => (node, root)));
        while (next.TryDequeue(out (Node Node, SceneObject Parent) found))
        {
            SceneObject part = made[found.Node] = SceneObject.CreateTemplate(NameOf(found.Node), parent: found.Parent);
            Place(part.Transform, found.Node);
            foreach (Node child in found.Node.VisualChildren) next.Enqueue((child, part));
        }

        var meshes = new Dictionary<(int Mesh, int? Skin), Mesh>();
        foreach ((Node node, SceneObject part) in made)
        {
            if (node.Mesh is null) continue;
            (int, int?) id = (node.Mesh.LogicalIndex, node.Skin?.LogicalIndex);
            if (!meshes.TryGetValue(id, out Mesh? mesh)) meshes.Add(id, mesh = MakeMesh(node));
            var renderer = part.Add<SkinnedMeshRenderer>();
            renderer.Mesh = mesh;
            if (node.Skin is not { } skin) continue;
            renderer.Bones = [.. skin.Joints.Select(joint => made.GetValueOrDefault(joint)?.Transform)];
            renderer.RootBone = renderer.Bones.FirstOrDefault();
        }

        // Other templates change the parts by their names.
        TemplateParts.Set(root, made.Values.DistinctBy(part => part.Name).ToDictionary(part => part.Name));
        return root;
    }

    private static void Place(Transform target, Node node)
    {
        SharpGLTF.Transforms.AffineTransform place = node.LocalTransform.GetDecomposed();
        target.LocalPosition = Mirrored(place.Translation);
        target.LocalRotation = Mirrored(place.Rotation);
        target.LocalScale = place.Scale;
    }

    private static Mesh MakeMesh(Node node)
    {
        var mesh = new Mesh { Name = node.Mesh.Name ?? NameOf(node) };
        var vertices = new List<Vertex>();
        var weights = new List<BoneWeights>();
        var parts = new List<int[]>();
        bool areNormalsMissing = false;
        foreach (MeshPrimitive part in node.Mesh.Primitives)
        {
            int first = vertices.Count;
            IList<Vector3> positions = part.GetVertexAccessor("POSITION").AsVector3Array();
            IList<Vector3>? normals = part.GetVertexAccessor("NORMAL")?.AsVector3Array();
            IList<Vector2>? places = part.GetVertexAccessor("TEXCOORD_0")?.AsVector2Array();
            IList<Vector2>? secondPlaces = part.GetVertexAccessor("TEXCOORD_1")?.AsVector2Array();
            IList<Vector4>? joints = part.GetVertexAccessor("JOINTS_0")?.AsVector4Array(), shares = part.GetVertexAccessor("WEIGHTS_0")?.AsVector4Array();
            areNormalsMissing |= normals is null;
            for (int i = 0; i < positions.Count; i++)
            {
                vertices.Add(new Vertex(Mirrored(positions[i]), Colour.White, FromBelow(places?[i] ?? default))
                {
                    UV2 = secondPlaces is null ? default : FromBelow(secondPlaces[i]), Normal = Mirrored(normals?[i] ?? default),
                });
                if (node.Skin is null) continue;
                Vector4 bones = joints?[i] ?? default;
                weights.Add(new BoneWeights((int)bones.X, (int)bones.Y, (int)bones.Z, (int)bones.W, shares?[i] ?? Vector4.UnitX));
            }

            // In the mirror they would show their backs.
            parts.Add([.. part.GetTriangleIndices().SelectMany(triangle => (int[])[first + triangle.A, first + triangle.C, first + triangle.B])]);
        }

        mesh.SetVertices([.. vertices]);
        for (int i = 0; i < parts.Count; i++) mesh.SetIndices(parts[i], i);
        if (areNormalsMissing) mesh.MeasureNormals();
        if (node.Skin is { } skin) mesh.SetBones([.. weights], [.. skin.InverseBindMatrices.Select(rest => _mirror * rest * _mirror)]);
        return mesh;
    }

    /// <summary>Such files count the rows of a texture from the top.</summary>
    private static Vector2 FromBelow(Vector2 uv) => uv with { Y = 1 - uv.Y };

    private static Vector3 Mirrored(Vector3 place) => place with { X = -place.X };

    private static Quaternion Mirrored(Quaternion turn) => new(turn.X, -turn.Y, -turn.Z, turn.W);
}
