using System.Collections.Generic;
using BenchmarkDotNet.Attributes;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Stage.Text;
using Stage.Tweens;
using Stage.UI;

namespace Lyrra.Benchmarks;

/// <summary>
/// Searches through 1,000 objects, beside a plain search with a queue of its own. Target: no allocations, and at most 1.5 times as long.
/// </summary>
[MemoryDiagnoser]
public class ObjectSearchBenchmarks
{
    private Engine _engine = null!;
    private SceneObject _root = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        var all = new List<SceneObject> { new("0") };
        for (int i = 1; i < 1000; i++)
        {
            var child = new SceneObject($"{i}");
            child.Transform.SetParent(all[(i - 1) / 4].Transform);
            all.Add(child);
        }

        _root = all[0];
        all[^1].Add<Camera>();
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark(Baseline = true)]
    public SceneObject? PlainSearch()
    {
        var queue = new Queue<Transform>();
        queue.Enqueue(_root.Transform);
        while (queue.TryDequeue(out Transform? at))
        {
            if (at.SceneObject.Name == "999") return at.SceneObject;
            foreach (Transform child in at.Children) queue.Enqueue(child);
        }

        return null;
    }

    [Benchmark]
    public SceneObject? GetNamedChild() => _root.GetNamedChild("999");

    [Benchmark]
    public Camera? FindComponent() => _root.FindComponent<Camera>();

    [Benchmark]
    public void SetLayers() => _root.SetLayers(5);
}

/// <summary>
/// Helpers that screens call all the time. Target: no allocations, but for a live target's tween nothing beyond the tween.
/// </summary>
[MemoryDiagnoser]
public class WidgetHelperBenchmarks
{
    private Engine _engine = null!;
    private Image _image = null!;
    private Label _label = null!;
    private RectTransform _dead = null!;

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform() });
        _image = new SceneObject("image", rectangle: true).Add<Image>();
        _label = new SceneObject("label", rectangle: true).Add<Label>();
        _dead = (RectTransform)new SceneObject("dead", rectangle: true).Transform;
        _dead.SceneObject.DestroyNow();
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark]
    public bool Setters()
    {
        GuiHelper.SetTextSafe(_label, "text");
        _image.SetGameObjectActive(true);
        _image.SetColor(Colour.White);
        _image.SetAlpha(0.5f);
        return GuiHelper.ActivateIf(_image, true);
    }

    [Benchmark]
    public Tween DeadTarget() => _dead.DOAnchorPosSafe(1, 2, 1);

    /// <summary>Spare tweens are used again once a frame has taken back those that were killed.</summary>
    [Benchmark]
    public void LiveTarget()
    {
        _image.DOFadeSafe(0, 1).KillSafe();
        _engine.Run(frames: 1);
    }

    [Benchmark]
    public void LiveTargetOfTheEngine()
    {
        Tween.To(_image, Properties.GraphicColour.Alpha, 0, 1).Kill();
        _engine.Run(frames: 1);
    }
}
