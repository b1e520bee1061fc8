using System;
using System.IO;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// 500 light probes among 8 lamps, beside a loop over arrays that computes the same. Target: at most 4 times as long, and no allocation.
/// </summary>
[MemoryDiagnoser]
public class ProbeBenchmarks
{
    private const int Probes = 500, Lamps = 8;

    private readonly CVLightProbe[] _probes = new CVLightProbe[Probes];
    private readonly Vector3[] _centres = new Vector3[Probes], _places = new Vector3[Lamps];
    private readonly Vector4[] _results = new Vector4[Probes * 7];
    private readonly string _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
    private Engine _engine = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Application = new ApplicationSettings { DataFolder = _folder } });
        for (int i = 0; i < Lamps; i++)
        {
            SceneObject lamp = _engine.Scenes.Create("lamp");
            lamp.Transform.Position = _places[i] = new Vector3(i, 3, 0);
            var light = lamp.Add<Light>();
            (light.Shape, light.Range, light.Intensity) = (LightShape.Point, 100, 1);
            lamp.Add<CVLight>();
        }

        for (int i = 0; i < Probes; i++)
        {
            SceneObject model = _engine.Scenes.Create("model");
            model.Transform.Position = _centres[i] = new Vector3(i % 20, 0, i / 20);
            model.Add<MeshFilter>().Shape = MeshShape.Cube;
            model.Add<MeshRenderer>().SharedMaterial = new Material((Shader?)null);
            _probes[i] = model.Add<CVLightProbe>();
        }

        _engine.Run(frames: 2);
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        _engine.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark]
    public void Light()
    {
        foreach (CVLightProbe probe in _probes) probe.UpdateLighting();
    }

    [Benchmark(Baseline = true)]
    public void BareLoop()
    {
        Span<Vector3> c = stackalloc Vector3[9];
        for (int i = 0; i < Probes; i++)
        {
            c.Clear();
            c[0] = new Vector3(0.2f * 3.544908f);
            foreach (Vector3 place in _places)
            {
                Vector3 way = place - _centres[i];
                float squared = way.LengthSquared();
                if (squared >= 10_000) continue;
                (float x, float y, float z) = (way.X, way.Y, way.Z);
                float distance = MathF.Sqrt(squared), strength = 1 / (1 + 25 * squared / 10_000);
                (x, y, z) = (x / distance, y / distance, z / distance);
                var light = new Vector3(strength * 2.956793f);
                c[0] += light * 0.2820948f;
                c[1] += light * (-y * 0.4886025f);
                c[2] += light * (z * 0.4886025f);
                c[3] += light * (-x * 0.4886025f);
                c[4] += light * (x * y * 1.092548f);
                c[5] += light * (-y * z * 1.092548f);
                c[6] += light * ((z * z - 0.3333333f) * 0.9461747f);
                c[7] += light * (-x * z * 1.092548f);
                c[8] += light * ((x * x - y * y) * 0.5462742f);
            }

            Span<Vector4> result = _results.AsSpan(i * 7, 7);
            for (int j = 0; j < 3; j++)
            {
                result[j] = new Vector4(-0.325735f * c[3][j], -0.325735f * c[1][j], 0.325735f * c[2][j], 0.2820948f * c[0][j] - 0.0788479f * c[6][j]);
                result[3 + j] = new Vector4(0.2731371f * c[4][j], -0.2731371f * c[5][j], 0.2365437f * c[6][j], -0.2731371f * c[7][j]);
            }

            result[6] = new Vector4(0.1365686f * c[8], 1);
        }
    }
}
