/*
 * Animates the same kind of figure through the engine's skeletons and through a bare loop over
 * arrays. SetUp draws random key angles, writes them with Describe into a JSON file in a temporary
 * folder, and loads that as the data shared by all views. The loop reads the same angles from
 * _values, mixes the two tracks, chains the bones and writes the vertices. The layout of bones,
 * slots and keys therefore stands twice, in Describe and in PlainLoop, and both have to change
 * together.
 */
using System;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text.Json;
using BenchmarkDotNet.Attributes;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Platform;
using Stage.Skeletons;

namespace Lyrra.Benchmarks;

/// <summary>
/// A frame of 100 characters of 50 bones with two mixed tracks, 30 regions and 2 meshes. Target: at most 4 times a plain loop over arrays
/// with the same vertices, and no allocation.
/// </summary>
[MemoryDiagnoser]
public class SkeletonBenchmarks
{
    private const int Characters = 100, Bones = 50, Regions = 30, Meshes = 2, Points = 24, Keys = 5;

    /// <summary>
    /// One array of angles in degrees for each track, with the five keys of a bone side by side:
    /// key 3 of bone 2 is at 2 * 5 + 3 = 13.
    /// </summary>
    private readonly float[][] _values = new float[2][];
    private readonly float[] _angles = new float[Bones];
    private readonly Matrix3x2[] _places = new Matrix3x2[Bones];
    /// <summary>
    /// Room for one figure, 30 * 4 + 2 * 24 = 168 vertices, which each character in the loop
    /// overwrites.
    /// </summary>
    private readonly Vertex[] _vertices = new Vertex[Regions * 4 + Meshes * Points];
    private Engine _engine = null!;
    private float _time;

    [GlobalSetup]
    public void SetUp()
    {
        string folder = Directory.CreateTempSubdirectory("stage-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "content"));
        var random = new Random(3);
        // Angles lie from -20 up to 20. They must exist before Describe is called, which copies
        // them into the file.
        for (int track = 0; track < 2; track++) _values[track] = [.. Enumerable.Range(0, Bones * Keys).Select(_ => random.NextSingle() * 40 - 20)];
        File.WriteAllText(Path.Combine(folder, "content", "figure.json"), JsonSerializer.Serialize(new { data = "SkeletonData", fields = Describe() }));
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Application = new ApplicationSettings { DataFolder = folder } });
        SkeletonData data = _engine.Assets.Load<SkeletonData>("figure").Wait()!;
        for (int i = 0; i < Characters; i++)
        {
            var view = _engine.Scenes.Create("figure").Add<SkeletonView>();
            view.Data = data;
            view.Initialize();
            view.State!.SetAnimation(0, "0", loop: true);
            // The second track plays over the first at half strength, which PlainLoop matches with
            // its factor of 0.5.
            view.State.SetAnimation(1, "1", loop: true).Alpha = 0.5f;
        }

        // Some frames pass before measuring, so that the work of the first ones isn't counted.
        _engine.Run(frames: 3);
        Directory.Delete(folder, recursive: true);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark]
    public void Frame() => _engine.Run(frames: 1);

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        // Wraps after one second, the time of the last key, and so stays below 1 as Evaluate
        // needs.
        _time = (_time + 1 / 60f) % 1;
        for (int i = 0; i < Characters; i++)
        {
            for (int bone = 0; bone < Bones; bone++)
            {
                float angle = Evaluate(_values[0], bone);
                angle += (Evaluate(_values[1], bone) - angle) * 0.5f;
                (float sine, float cosine) = MathF.SinCos(angle * (MathF.PI / 180));
                var place = new Matrix3x2(cosine, sine, -sine, cosine, 0.1f, 0);
                // The parent of a bone is (bone - 1) / 2, so bones 5 and 6 both hang on bone 2. A
                // parent's number is always lower, so its place is ready by now. The bone's own
                // turn and shift come first in the product, then the parent's.
                _places[bone] = bone == 0 ? place : place * _places[(bone - 1) / 2];
            }

            int vertex = 0;
            for (int region = 0; region < Regions; region++)
            {
                // The two bits of the corner are its x and y: 0 to 3 give (0, 0), (1, 0), (0, 1)
                // and (1, 1).
                for (int corner = 0; corner < 4; corner++) Write(vertex++, Vector2.Transform(new Vector2(corner & 1, corner >> 1), _places[region]));
            }

            for (int point = 0; point < Meshes * Points; point++)
            {
                Vector2 place = new(point, 1);
                // Skinning with two bones: the point is placed by each of them and the results are
                // averaged.
                Write(vertex++, Vector2.Transform(place, _places[point % Bones]) * 0.5f + Vector2.Transform(place, _places[(point + 1) % Bones]) * 0.5f);
            }
        }
    }

    private void Write(int vertex, Vector2 place) =>
        _vertices[vertex] = new Vertex(new Vector3(place, 0), new Colour32(255, 255, 255), place) { Normal = -Vector3.UnitZ };

    private float Evaluate(float[] values, int bone)
    {
        // Keys are a quarter of a second apart, so time * 4 gives the key in its whole part and
        // the way to the next in its fraction. At 0.3 s place is 1.2: key 1 weighs 0.896 and key 2
        // weighs 0.104. As the time is below 1, key + 1 never leaves the bone's five values.
        float place = _time * (Keys - 1), t = place % 1, t2 = t * t, t3 = t2 * t;
        int key = bone * Keys + (int)place;
        return (2 * t3 - 3 * t2 + 1) * values[key] + (3 * t2 - 2 * t3) * values[key + 1];
    }

    /// <summary>
    /// The figure as anonymous objects, whose property names become the names in the JSON. Slot i
    /// hangs on bone i; the first 30 show the region and the last two a mesh.
    /// </summary>
    private object Describe() => new
    {
        pages = new { page = new { size = new[] { 64, 64 } } },
        regions = new { part = new { page = "page", rect = new[] { 0, 0, 16, 16 } } },
        bones = Enumerable.Range(0, Bones).Select(i => new { name = $"{i}", parent = i == 0 ? null : $"{(i - 1) / 2}", position = new[] { 0.1f, 0 } }),
        slots = Enumerable.Range(0, Regions + Meshes).Select(i => new { name = $"{i}", bone = $"{i}", attachment = i < Regions ? "part" : "mesh" }),
        skins = new
        {
            @default = Enumerable.Range(0, Regions + Meshes).ToDictionary(i => $"{i}", i => i < Regions ? new { part = new object() } : (object)new
            {
                // Every point is bound half and half to two neighbouring bones. The corners run 0,
                // 1, 2, then 1, 2, 3, and so on to 21, 22, 23: a strip of 22 triangles over 24
                // points.
                mesh = new
                {
                    region = "part",
                    points = Enumerable.Range(0, Points).Select(point => new
                    {
                        at = new[] { point, 1 }, weights = new[] { point % Bones, (point + 1) % Bones }.ToDictionary(bone => $"{bone}", _ => 0.5f),
                    }),
                    triangles = Enumerable.Range(0, (Points - 2) * 3).Select(corner => corner / 3 + corner % 3),
                },
            }),
        },
        animations = Enumerable.Range(0, 2).ToDictionary(track => $"{track}", track => new
        {
            bones = Enumerable.Range(0, Bones).ToDictionary(bone => $"{bone}", bone => new
            {
                rotation = new { keys = Enumerable.Range(0, Keys).Select(key => new[] { key * 0.25f, _values[track][bone * Keys + key] }) },
            }),
        }),
    };
}
