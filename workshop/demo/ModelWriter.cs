/*
 * Builds a skinned, animated model in memory and saves it as binary glTF. Bones come first,
 * because a mesh is bound to the bones known when it is added, and a move looks its bones up by
 * name. The bone dictionary links the steps: its order gives the joint numbers in the vertex data
 * and the skin, and its first entry is the bone that lifts move. Saving comes last, since it
 * writes the model as it stands then.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json.Nodes;
using SharpGLTF.Memory;
using SharpGLTF.Schema2;

namespace Lyrra.Workshop.Demo;

/// <summary>Writes a ".glb" file: bones, meshes of soft round shapes on them, and how the bones move. It looks to +z, and its left is +x.</summary>
internal sealed class ModelWriter
{
    private readonly ModelRoot _model = ModelRoot.CreateModel();
    private readonly Scene _scene;
    private readonly Dictionary<string, Node> _bones = [];

    public ModelWriter() => _scene = _model.UseScene("all");

    /// <param name="place">Relative to the bone above.</param>
    public void AddBone(string name, string? above, Vector3 place)
    {
        // The bone above must have been added before, or the lookup throws. A null parent puts the
        // bone directly into the scene.
        Node bone = above is null ? _scene.CreateNode(name) : _bones[above].CreateNode(name);
        bone.LocalTransform = Matrix4x4.CreateTranslation(place);
        _bones.Add(name, bone);
    }

    public void AddMesh(string name, RoundShapes shapes)
    {
        Mesh mesh = _model.CreateMesh(name);
        MeshPrimitive part = mesh.CreatePrimitive();
        // Keys and values of the dictionary run in the same order, so a name's index here is also
        // its joint number in BindJoints below.
        string[] bones = [.. _bones.Keys];
        RoundShapes.Corner[] corners = [.. shapes.Corners];
        Set("POSITION", AttributeFormat.Float3, corner => Bytes(corner.Place.X, corner.Place.Y, corner.Place.Z));
        Set("NORMAL", AttributeFormat.Float3, corner => Bytes(corner.Facing.X, corner.Facing.Y, corner.Facing.Z));
        Set("TEXCOORD_0", AttributeFormat.Float2, corner => Bytes(corner.Around, corner.Along));
        // Without a second bone IndexOf gives -1, which is raised to joint 0. With a share of 0
        // that joint has no weight.
        Set("JOINTS_0", new AttributeFormat(DimensionType.VEC4, EncodingType.UNSIGNED_BYTE), corner =>
            [(byte)Array.IndexOf(bones, corner.Bone), (byte)Math.Max(Array.IndexOf(bones, corner.Other), 0), 0, 0]);
        // Only the share is rounded down, and the first weight is what remains, so the two add up
        // to exactly 255. A share of 0.3 gives 76 and 179.
        Set("WEIGHTS_0", new AttributeFormat(DimensionType.VEC4, EncodingType.UNSIGNED_BYTE, true), corner =>
            [(byte)(255 - (byte)(corner.Share * 255)), (byte)(corner.Share * 255), 0, 0]);
        Accessor triangles = _model.CreateAccessor();
        // Indices are stored in 16 bits, so corner numbers must stay below 65536.
        byte[] indices = [.. shapes.Triangles.SelectMany(corner => BitConverter.GetBytes((ushort)corner))];
        triangles.SetIndexData(
            _model.UseBufferView(indices, 0, null, 0, BufferMode.ELEMENT_ARRAY_BUFFER), 0, shapes.Triangles.Count, IndexEncodingType.UNSIGNED_SHORT);
        part.SetIndexAccessor(triangles);

        Skin skin = _model.CreateSkin(name);
        // Moving back by the bone's place undoes its rest position. A translation is enough as
        // inverse because AddBone gives bones no turn or scale.
        skin.BindJoints([.. _bones.Values.Select(bone => (bone, Matrix4x4.CreateTranslation(-bone.WorldMatrix.Translation)))]);
        Node shown = _scene.CreateNode(name);
        (shown.Mesh, shown.Skin) = (mesh, skin);

        void Set(string attribute, AttributeFormat format, Func<RoundShapes.Corner, byte[]> bytesOf)
        {
            Accessor accessor = _model.CreateAccessor();
            byte[] bytes = [.. corners.SelectMany(bytesOf)];
            accessor.SetVertexData(_model.UseBufferView(bytes, 0, null, 0, BufferMode.ARRAY_BUFFER), 0, corners.Length, format);
            part.SetVertexAccessor(attribute, accessor);
        }
    }

    /// <summary>An animation, with degrees about x, y and z for each bone that it turns, at even times.</summary>
    /// <param name="stretches">The height of bones, where it changes.</param>
    public void AddMove(
        string name, float length, bool loops, Dictionary<string, Vector3[]> turns, Dictionary<string, float[]>? stretches = null, float[]? lifts = null)
    {
        SharpGLTF.Schema2.Animation move = _model.CreateAnimation(name);
        if (loops) move.Extras = new JsonObject { ["wrapMode"] = "Loop" };
        foreach ((string bone, Vector3[] degrees) in turns)
        {
            // Spread sets the first value at 0 and the last at the full length: five values over 2
            // seconds fall at 0, 0.5, 1, 1.5 and 2. It needs two values or more, and a length
            // above 0, as equal times would be duplicate keys.
            move.CreateRotationChannel(_bones[bone], Spread(degrees, length, turn =>
            {
                Vector3 radians = turn * (MathF.PI / 180);
                // The arguments go in the order y, x, z. The turn about z acts first, then x, then
                // y.
                return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
            }));
        }
        foreach ((string bone, float[] heights) in stretches ?? [])
            move.CreateScaleChannel(_bones[bone], Spread(heights, length, height => new Vector3(1, height, 1)));
        if (lifts is null) return;
        (string first, Node root) = _bones.First();
        // A channel replaces the bone's translation, so the rest position is added to each lift;
        // otherwise the root would jump to the origin.
        move.CreateTranslationChannel(root, Spread(lifts, length, lift => root.LocalTransform.Translation + new Vector3(0, lift, 0)));
    }

    public void Write(string path) => _model.SaveGLB(path);

    private static byte[] Bytes(params float[] numbers) => [.. numbers.SelectMany(BitConverter.GetBytes)];

    /// <summary>Soft between the given moments.</summary>
    private static Dictionary<float, TOut> Spread<TIn, TOut>(TIn[] values, float length, Func<TIn, TOut> convert) =>
        values.Select((value, i) => (Time: length * i / (values.Length - 1), Value: convert(value))).ToDictionary(key => key.Time, key => key.Value);
}
