using System.Collections.Generic;
using BenchmarkDotNet.Attributes;
using Stage;
using Stage.Platform;
using Stage.UI;

namespace Lyrra.Benchmarks;

/// <summary>
/// Frames of 1,000 widgets in 50 rows under the mouse, without drawing. One widget of another size is to cost at most a tenth of
/// laying out everything, and one of another colour at most a tenth of building all meshes.
/// </summary>
public class WidgetBenchmarks
{
    private readonly NullPlatform _platform = new();
    private Engine _engine = null!;
    private RectTransform _column = null!;
    private LayoutElement _changing = null!;
    private readonly List<Image> _images = [];

    [GlobalSetup]
    public void SetUp()
    {
        _engine = new Engine(new EngineSettings { Platform = _platform });
        _engine.Scenes.Create("events").Add<EventSystem>();
        Canvas canvas = _engine.Scenes.Create("canvas", rectangle: true).Add<Canvas>();
        _column = Add("column", canvas.RectTransform);
        _column.SceneObject.Add<ColumnLayout>();
        for (int i = 0; i < 50; i++)
        {
            RectTransform row = Add("row", _column);
            row.SceneObject.Add<RowLayout>();
            for (int j = 0; j < 20; j++)
            {
                SceneObject widget = Add("widget", row).SceneObject;
                _images.Add(widget.Add<Image>());
                widget.Add<Button>();
                _changing = widget.Add<LayoutElement>();
                (_changing.PreferredWidth, _changing.PreferredHeight) = (50, 10);
            }
        }

        _platform.Send(new PlatformEvent(PlatformEventKind.PointerMoved, 0, 640, 360));
        _engine.Run(frames: 2);
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    [Benchmark]
    public void Idle() => _engine.Run(frames: 1);

    [Benchmark]
    public void OneChange()
    {
        _changing.PreferredWidth = 110 - _changing.PreferredWidth;
        _engine.Run(frames: 1);
    }

    [Benchmark]
    public void OneColour()
    {
        _images[500].Colour = _images[500].Colour == Colour.White ? Colour.Black : Colour.White;
        _engine.Run(frames: 1);
    }

    [Benchmark]
    public void AllMeshes()
    {
        foreach (Image image in _images) image.MarkChanged();
        _engine.Run(frames: 1);
    }

    [Benchmark(Baseline = true)]
    public void Everything()
    {
        Layout.Rebuild(_column);
        _engine.Run(frames: 1);
    }

    private RectTransform Add(string name, RectTransform parent)
    {
        var added = (RectTransform)_engine.Scenes.Create(name, rectangle: true).Transform;
        added.SetParent(parent, keepWorld: false);
        return added;
    }
}
