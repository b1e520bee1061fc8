/*
 * Measures how much of a user interface is worked out again after a change. SetUp builds a column
 * of rows of widgets and runs two frames, so that the benchmarks start from a finished layout.
 * Each benchmark then makes its change, or none in Idle, and runs one frame, which has to deal
 * with it. ShareColumn puts the results in relation: it subtracts Idle from a single change and
 * from its full counterpart, and divides the two.
 */
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Columns;
using BenchmarkDotNet.Configs;
using BenchmarkDotNet.Reports;
using BenchmarkDotNet.Running;
using Stage;
using Stage.Platform;
using Stage.UI;

namespace Lyrra.Benchmarks;

/// <summary>
/// Frames of 1,000 widgets in 50 rows under the mouse, without drawing. One widget of another size is to cost at most a tenth of
/// laying out everything, and one of another colour at most a tenth of building all meshes, each beyond the frame itself.
/// </summary>
[Config(typeof(Columns))]
public class WidgetBenchmarks
{
    private readonly NullPlatform _platform = new();
    private Engine _engine = null!;
    private RectTransform _column = null!;
    /// <summary>
    /// Overwritten for each widget in SetUp, so it ends up as the last widget of the last row.
    /// </summary>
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

        // Sent before the frames below, so that they already handle the pointer and its first
        // arrival over the widgets isn't measured.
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
        // Switches between 50 and 60, since 110 - 50 = 60 and 110 - 60 = 50. Setting a fixed width
        // would change something in the first run only.
        _changing.PreferredWidth = 110 - _changing.PreferredWidth;
        _engine.Run(frames: 1);
    }

    [Benchmark]
    public void OneColour()
    {
        // Index 500 is the first widget of the row with index 25, as a row has 20. The colour has
        // to differ from the last run, or there would be nothing to update.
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
        // With keepWorld false the local placement is kept rather than the place in the world,
        // which the layout groups decide anyway.
        added.SetParent(parent, keepWorld: false);
        return added;
    }

    private sealed class Columns : ManualConfig
    {
        public Columns() => AddColumn(new ShareColumn(nameof(OneChange), nameof(Everything)), new ShareColumn(nameof(OneColour), nameof(AllMeshes)));
    }

    /// <summary>The cost of one change as a share of the cost of all, both without the idle frame that they include.</summary>
    private sealed class ShareColumn(string one, string all) : IColumn
    {
        /// <summary>
        /// Built from the name of the full benchmark, so the two share columns have different ids.
        /// </summary>
        public string Id => ColumnName;
        public string ColumnName => $"of {all}";
        public string Legend => $"{one} by {all}, both without {nameof(Idle)}";
        public bool AlwaysShow => true;
        public bool IsNumeric => true;
        public int PriorityInCategory => 0;
        public ColumnCategory Category => ColumnCategory.Custom;
        public UnitType UnitType => UnitType.Dimensionless;

        public bool IsAvailable(Summary summary) => true;

        public bool IsDefault(Summary summary, BenchmarkCase benchmarkCase) => false;

        public string GetValue(Summary summary, BenchmarkCase benchmarkCase, SummaryStyle style) => GetValue(summary, benchmarkCase);

        public string GetValue(Summary summary, BenchmarkCase benchmarkCase)
        {
            // The share belongs to the row of the single change; other rows stay empty.
            if (benchmarkCase.Descriptor.WorkloadMethod.Name != one) return "";
            double idle = Mean(nameof(Idle));
            // With means of 2 for Idle, 3 for the change and 12 for all, this is (3 - 2) / (12 -
            // 2), shown as 0.100.
            return ((Mean(one) - idle) / (Mean(all) - idle)).ToString("0.000", CultureInfo.InvariantCulture);

            // A benchmark that was filtered out or has no statistics gives NaN, which carries
            // through the division instead of throwing. Run all three benchmarks of a share to get
            // a number.
            double Mean(string method) => summary.Reports
                .FirstOrDefault(report => report.BenchmarkCase.Descriptor.WorkloadMethod.Name == method)?.ResultStatistics?.Mean ?? double.NaN;
        }
    }
}
