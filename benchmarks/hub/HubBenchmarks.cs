using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Reflection;
using BenchmarkDotNet.Attributes;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Stage.UI;

namespace Lyrra.Benchmarks;

/// <summary>
/// The catalog page with the 60 stories of the gallery, whose pictures and tables are loaded. Nothing is drawn. Targets: <see cref="Landing"/>
/// takes at most 3 times as long as <see cref="CopyTiles"/>, and lays the grid out at most 3 times; <see cref="Idle"/> and <see cref="Scroll"/>
/// allocate nothing; and the pictures of 60 tiles need at most 170 MB.
/// </summary>
[MemoryDiagnoser]
public class HubBenchmarks
{
    private Engine _engine = null!;
    private Transform _stage = null!;
    private SceneObject _page = null!, _template = null!, _tile = null!;
    private RectTransform _content = null!;
    private int _way = 1;

    [GlobalSetup]
    public void SetUp()
    {
        Log.Output = null;
        _engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Components = [Assembly.Load("Gallery"), typeof(DialogBase).Assembly] });
        _engine.Assets.WaitsForLoads = true;
        _engine.Scenes.Load("gallery/hub/catalog-sixty");
        _engine.Run(frames: 60);
        _page = _engine.Scenes.Find<ListingsDialog>()!.SceneObject;
        _stage = _page.Transform.Parent!;
        _template = _engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/Dialogs/Listings/Browser/ListingsDialog_R.prefab")!;
        _tile = _engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/Dialogs/Listings/Browser/Tile")!;
        _engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/Dialogs/Listings/Browser/Grid")!.Add<LayoutCounter>();
        LayoutCounter.Count = 0;
        Land();
        Console.WriteLine($"// The grid was laid out {LayoutCounter.Count} times. {MeasureTile() * 60 / 1_000_000} MB for the pictures of 60 tiles.");
        _content = _page.GetBelow<ScrollView>()!.Content!;
        // Each tile needs its memory once.
        for (int frame = 0; frame < 400; frame++) Scroll();
    }

    [GlobalCleanup]
    public void CleanUp() => _engine.Dispose();

    /// <summary>The work that can't be avoided: the tiles themselves, laid out once.</summary>
    [Benchmark(Baseline = true)]
    public void CopyTiles()
    {
        _page.DestroyNow();
        _page = new SceneObject("Page", rectangle: true);
        _page.Transform.SetParent(_stage, keepWorld: false);
        _page.Add<GridLayout>().CellSize = new Vector2(267, 380);
        for (int i = 0; i < 60; i++) _tile.Copy(_page.Transform);
        Layout.Update();
    }

    /// <summary>From the catalog's arrival until nothing on the page moves any more.</summary>
    [Benchmark]
    public void Landing() => Land();

    [Benchmark]
    public void Idle() => _engine.Run(frames: 1);

    [Benchmark]
    public void Scroll()
    {
        if (_content.AnchoredPosition.Y is < 0 or > 2000) _way = -_way;
        _content.AnchoredPosition += new Vector2(0, 20 * _way);
        _engine.Run(frames: 1);
    }

    private void Land()
    {
        _page.DestroyNow();
        _page = _template.Copy(_stage);
        do _engine.Run(frames: 1);
        while (Layout.RunCount > 0);
    }

    /// <summary>In bytes, with its smaller copies.</summary>
    private long MeasureTile()
    {
        List<RawImage> pictures = [];
        _page.GetBelow<TileGridContainer>()!.SceneObject.GetAllBelow(pictures);
        Texture picture = pictures.Select(static one => one.Texture).First(static texture => texture is not null)!;
        return picture.Width * picture.Height * 4L * 4 / 3;
    }

    /// <summary>On the grid's template, and so on each grid.</summary>
    private sealed class LayoutCounter : UIElement, ILayoutController
    {
        public static int Count { get; set; }

        public void SetLayoutHorizontal() => Count++;

        public void SetLayoutVertical()
        {
        }
    }
}
