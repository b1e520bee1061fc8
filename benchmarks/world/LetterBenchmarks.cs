using System.IO;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Praxel;
using Stage;
using Stage.Platform;
using Stage.Text;
using Stage.UI;

namespace Lyrra.Benchmarks;

/// <summary>A text of 200 letters with a wave in it, without drawing. Target: no allocation.</summary>
[MemoryDiagnoser]
public class LetterBenchmarks
{
    private Engine _engine = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        Canvas canvas = _engine.Scenes.Create("canvas", rectangle: true).Add<Canvas>();
        SceneObject made = new("text", rectangle: true);
        made.SetActive(false);
        made.Transform.SetParent(canvas.Transform, keepWorld: false);
        var text = made.Add<MeshTextUI>();
        text.Font = new FontFamily { Fonts = [Font.Load(Path.Combine(System.AppContext.BaseDirectory, "fonts/NotoSans-Regular.ttf"))] };
        (text.FontSize, text.Text) = (12, string.Concat(Enumerable.Repeat("wave ", 50)));
        text.RectTransform.SizeDelta = new(600, 400);
        made.Add<VertexAttributeModifier>();
        made.SetActive(true);
        _engine.Run(frames: 10);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    /// <summary>Two frames, since a step takes longer than one.</summary>
    [Benchmark]
    public void Wave() => _engine.Run(frames: 2);
}
