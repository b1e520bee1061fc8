/*
 * Measures one frame of a scrolling list whose item count is the benchmark's parameter. SetUp
 * writes a small scene to a temporary folder, starts an engine without a real platform on it, and
 * fills the list's panel with numbered strings. Scroll then moves the content by one view height
 * and runs a single frame. SetUp calls Scroll 300 times itself, so the measured calls start from a
 * list that has already been moving.
 */
using System;
using System.IO;
using System.Linq;
using BenchmarkDotNet.Attributes;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.UI;

namespace Lyrra.Benchmarks;

/// <summary>
/// A frame in which a list moves on by all that it shows, and hands each copy to another item. Target: 0 bytes, and at most 1.5 times as
/// long for 10,000 items as for 100.
/// </summary>
[MemoryDiagnoser]
public class ListBenchmarks
{
    private readonly string _folder = Directory.CreateTempSubdirectory("list-").FullName;
    private Engine _engine = null!;
    private RectTransform _content = null!;
    private int _filled;

    [Params(100, 10_000)]
    public int Items { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "content"));
        File.WriteAllText(Path.Combine(_folder, "content/list.json"), """
            { "object": { "rect": {}, "components": { "Canvas": {} }, "children": [ { "id": "view", "rect": { "size": [1000, 1000] }, "components": { "ScrollView": { "content": "#content" },
              "CVScrollPanel": { "scrollRect": "#view:ScrollView", "contentPanel": "#content", "horizontal": false, "xSpacing": 10, "ySpacing": 10 } },
              "children": [ { "id": "content", "rect": {} } ] }, { "rect": { "size": [200, 100] }, "components": { "Image": {} } } ] } }
            """);
        _engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(), Application = new ApplicationSettings { DataFolder = _folder }, Components = [typeof(UIManager).Assembly],
        });
        SceneObject screen = _engine.Assets.LoadBuiltIn<SceneObject>("list")!.Copy();
        var panel = screen.GetBelow<CVScrollPanel>()!;
        _content = panel.ContentPanel!;
        // The scene's second child, 200 by 100, is the item to copy. The callback only counts, so
        // that the check below can tell whether scrolling really fills copies.
        panel.Setup<Image, string>(screen.Transform.Children[1].SceneObject.Get<Image>()!, Enumerable.Range(0, Items).Select(static index => $"{index}").ToList(), (_, _) => _filled++);
        _engine.Run(frames: 60);
        for (int i = 0; i < 300; i++) Scroll();
        // Demands an average of 30 fills per scroll, 9000 in all, counting those of the first 60
        // frames. A list that stood still would otherwise give a flattering figure.
        if (_filled < 300 * 30) throw new InvalidOperationException($"Only {_filled} copies were filled.");
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        _engine.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark]
    public void Scroll()
    {
        float next = _content.AnchoredPosition.Y + 1000;
        // Starts over at the top before the view would pass the end. With content 3500 high, the
        // positions are 1000, 2000, then 0, because 3000 exceeds 2500.
        _content.AnchoredPosition = new(0, next > _content.Size.Y - 1000 ? 0 : next);
        _engine.Run(frames: 1);
    }
}
