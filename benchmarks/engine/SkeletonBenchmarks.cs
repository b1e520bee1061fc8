using System;
using System.Collections.Generic;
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
/// A frame with 100 skeletons of 50 bones, two tracks that mix, 30 pictures and 2 meshes of 25 points each, beside a loop over plain
/// arrays that writes the same vertices. Target: at most 4 times as long, and no allocation.
/// </summary>
[MemoryDiagnoser]
public class SkeletonBenchmarks
{
    private const int Count = 100, Bones = 50, Regions = 30, Meshes = 2, MeshPoints = 25, Keys = 5;
    private const float Step = 1 / 60f, Share = 0.5f;

    private readonly float[][] _angles = [new float[Bones * Keys], new float[Bones * Keys]];
    private readonly float[] _times = new float[Count];
    private readonly float[] _turns = new float[Bones];
    private readonly Matrix3x2[] _places = new Matrix3x2[Bones];
    private readonly Vertex[] _vertices = new Vertex[Count * (Regions * 4 + Meshes * MeshPoints)];
    private Engine _engine = null!;

    [GlobalSetup]
    public void SetUp()
    {
        string folder = Directory.CreateTempSubdirectory("skeletons-").FullName;
        Directory.CreateDirectory(Path.Combine(folder, "content"));
        File.WriteAllText(Path.Combine(folder, "content", "dancer.json"), WriteFile());
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Application = new ApplicationSettings { DataFolder = folder } });
        SkeletonData data = _engine.Assets.Load<SkeletonData>("dancer").Wait()!;
        for (int i = 0; i < Count; i++)
        {
            var view = _engine.Scenes.Create("dancer").Add<SkeletonView>();
            view.Data = data;
            view.Initialize();
            view.State!.Set(0, "0", loop: true);
            view.State.Set(1, "1", loop: true).Weight = Share;
            _engine.Run(frames: 1);
        }

        Directory.Delete(folder, recursive: true);
        int vertices = _engine.Scenes.Find("dancer")!.Get<MeshFilter>()!.Mesh!.VertexCount;
        if (vertices != _vertices.Length / Count) throw new InvalidOperationException($"Skeletons with {vertices} vertices are others.");
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public void PlainLoop()
    {
        int vertex = 0;
        var white = new Colour32(255, 255, 255);
        for (int i = 0; i < Count; i++)
        {
            float time = _times[i] = (_times[i] + Step) % (Keys - 1);
            int key = (int)time;
            float t = time - key, share = t * t * (3 - 2 * t);
            for (int bone = 0; bone < Bones; bone++)
            {
                int at = bone * Keys + key;
                float low = _angles[0][at] + (_angles[0][at + 1] - _angles[0][at]) * share;
                float high = _angles[1][at] + (_angles[1][at + 1] - _angles[1][at]) * share;
                (float sine, float cosine) = MathF.SinCos((low + (high - low) * Share) * (MathF.PI / 180));
                var place = new Matrix3x2(cosine, sine, -sine, cosine, 10, 0);
                _places[bone] = bone == 0 ? place : place * _places[(bone - 1) / 2];
            }

            for (int region = 0; region < Regions; region++)
            {
                Matrix3x2 place = _places[region];
                for (int corner = 0; corner < 4; corner++) Set(Vector2.Transform(new Vector2(corner / 2 * 8, corner % 2 * 4), place));
            }

            for (int point = 0; point < Meshes * MeshPoints; point++)
            {
                var own = new Vector2(point % 5, point / 5);
                Set((Vector2.Transform(own, _places[point % Bones]) + Vector2.Transform(own, _places[(point + 1) % Bones])) * 0.5f);
            }
        }

        void Set(Vector2 place) => (_vertices[vertex].Position, _vertices[vertex++].Colour) = (new Vector3(place, 0), white);
    }

    [Benchmark]
    public void Frame() => _engine.Run(frames: 1);

    private string WriteFile()
    {
        var chance = new Random(1);
        foreach (float[] angles in _angles)
        {
            foreach (ref float angle in angles.AsSpan()) angle = chance.Next(-40, 40);
        }

        string[] names = [.. Enumerable.Range(0, Bones).Select(bone => $"bone {bone}")], slots = [.. names[..(Regions + Meshes)]];
        var mesh = new
        {
            region = "patch",
            points = Enumerable.Range(0, MeshPoints).Select(point => (object[])
                [point % 5, point / 5, new Dictionary<string, float> { [names[point % Bones]] = 1, [names[(point + 1) % Bones]] = 1 }]),
            triangles = Enumerable.Range(0, 16).SelectMany(cell => (int[])[cell, cell + 1, cell + 5, cell + 1, cell + 5, cell + 6]),
        };
        return JsonSerializer.Serialize(new
        {
            data = nameof(SkeletonData),
            fields = new
            {
                bones = names.Index().ToDictionary(item => item.Item,
                    item => (object)(item.Index == 0 ? new { } : new { parent = names[(item.Index - 1) / 2], at = (int[])[10, 0] })),
                slots = slots.ToDictionary(slot => slot, slot => new { bone = slot }),
                pages = new { all = new { size = (int[])[8, 8], regions = new { patch = (int[])[0, 0, 8, 4] } } },
                skins = new
                {
                    @default = slots.Index().ToDictionary(item => item.Item, item => new Dictionary<string, object>
                    {
                        [item.Item] = item.Index < Regions ? new { region = "patch" } : mesh,
                    }),
                },
                animations = _angles.Index().ToDictionary(item => item.Index.ToString(), item => new
                {
                    curves = names.Index().ToDictionary(bone => $"{bone.Item}:rotation", bone => new
                    {
                        keys = Enumerable.Range(0, Keys).Select(key => (float[])[key, item.Item[bone.Index * Keys + key]]),
                    }),
                }),
            },
        });
    }
}
