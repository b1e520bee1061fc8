using System.Numerics;
using BenchmarkDotNet.Attributes;
using Silk.NET.OpenGL;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Texture = Stage.Drawing.Texture;

namespace Lyrra.Benchmarks;

/// <summary>Whole frames with as many quads as there are, from the first line of code to the shown picture.</summary>
public class QuadBenchmarks
{
    private SdlPlatform _platform = null!;
    private Engine _engine = null!;
    private Display _display = null!;
    private BareQuads _bare = null!;
    private Transform[] _sprites = [];
    private QuadBatch? _batch;
    private float _degrees;

    [Params(3_000, 10_000)]
    public int Quads { get; set; }

    [GlobalSetup(Targets = [nameof(BareLoop), nameof(BareLoopIntoWindow)])]
    public void SetUp()
    {
        _platform = new SdlPlatform(new WindowSettings { Title = "Quads", Hidden = true, Width = BareQuads.Width, Height = BareQuads.Height });
        _engine = new Engine(new EngineSettings { Platform = _platform });
        _display = new Display(_engine);
        _display.Device.Samples = 0;
        _bare = new BareQuads(_platform.Graphics!, Quads);
        _platform.VerticalSync = false;
    }

    [GlobalSetup(Target = nameof(Batch))]
    public void SetUpBatch()
    {
        SetUp();
        _batch = new QuadBatch(_display.Device);
        _engine.Steps.Add(FrameSlot.Draw, 0, () =>
        {
            _batch.ViewProjection = Projection.Pixels(BareQuads.Width, BareQuads.Height);
            foreach ((Vector2 place, Colour32 tint) in _bare.Quads) _batch.Draw(Texture.White, place, new Vector2(8), tint, _degrees);
            _batch.Flush();
        });
    }

    [GlobalSetup(Target = nameof(SceneObjects))]
    public void SetUpSceneObjects()
    {
        SetUp();
        Camera camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Clear) = (true, BareQuads.Height / 2f, CameraClear.Nothing);
        camera.Transform.Position = new Vector3(BareQuads.Width / 2f, BareQuads.Height / 2f, -10);
        var dot = new Sprite { Texture = Texture.White, PixelsPerUnit = 0.125f };
        _sprites = new Transform[Quads];
        for (int i = 0; i < Quads; i++)
        {
            SpriteRenderer sprite = new SceneObject("Sprite").Add<SpriteRenderer>();
            (sprite.Sprite, sprite.Colour, sprite.Transform.Position) = (dot, _bare.Quads[i].Tint, new Vector3(_bare.Quads[i].Place, 0));
            _sprites[i] = sprite.Transform;
        }
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        _batch?.Dispose();
        _display.Dispose();
        _engine.Dispose();
    }

    /// <summary>OpenGL alone. Its picture has a size of its own too, and is then shown in the window.</summary>
    [Benchmark(Baseline = true)]
    public void BareLoop()
    {
        _platform.BeginFrame();
        _display.Device.Target = _display.Target;
        _bare.Draw(_degrees += 1);
        GL gl = _platform.Graphics!;
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.BlitFramebuffer(0, 0, BareQuads.Width, BareQuads.Height, 0, 0, BareQuads.Width, BareQuads.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        _platform.Present();
        _display.Device.Target = null;
    }

    /// <summary>Straight into the window: the difference is what a picture of its own size costs where the processor draws.</summary>
    [Benchmark]
    public void BareLoopIntoWindow()
    {
        _platform.BeginFrame();
        _bare.Draw(_degrees += 1);
        _platform.Present();
    }

    [Benchmark]
    public void Batch()
    {
        _degrees += 1;
        _engine.Run(1);
    }

    /// <summary>Each quad is an object of the scene that moves. Target: at least 0.7 of the frame rate of the bare loop.</summary>
    [Benchmark]
    public void SceneObjects()
    {
        _degrees += 1;
        Quaternion turn = Rotation.FromEuler(0, 0, _degrees);
        foreach (Transform sprite in _sprites) sprite.LocalRotation = turn;
        _engine.Run(1);
    }
}
