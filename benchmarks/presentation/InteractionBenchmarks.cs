/*
 * Measures one frame of a screen that waits for input, with an engine on a NullPlatform. SetUp
 * writes a data folder with a font and a screen in JSON, starts the engine on it, copies the
 * loaded screen and sets its badges, tooltip and typewriter going. Idle then moves that same
 * engine on by one frame per call, so the screen's state carries over between calls. CleanUp ends
 * the engine before it deletes the folder.
 */
using System;
using System.IO;
using System.Linq;
using BenchmarkDotNet.Attributes;
using Corvane.Kelvar.UI;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Platform;

namespace Lyrra.Benchmarks;

/// <summary>
/// A frame of a screen that waits for its player: 100 buttons with badges, a tooltip, and a text that writes itself. Nothing is drawn.
/// Target: 0 bytes.
/// </summary>
[MemoryDiagnoser]
public class InteractionBenchmarks
{
    private readonly string _folder = Directory.CreateTempSubdirectory("interaction-").FullName;
    private Engine _engine = null!;
    private CVTypewriter _typewriter = null!;
    private string _story = "";

    [GlobalSetup]
    public void SetUp()
    {
        // A bare property without braces around it, so that it can be spliced into a components
        // object, alone or beside others.
        string label = """ "MeshTextUI": { "fontSize": 24 } """;
        string button = $$""" { "rect": { "size": [100, 40] }, "components": { "Image": {}, "CVButton": {}, "CVTooltip": {} }, "children": [ { "rect": {}, "components": { {{label}}, "PipNotificationWidget": {} } } ] } """;
        Directory.CreateDirectory(Path.Combine(_folder, "content/fonts"));
        File.Copy(Path.Combine(AppContext.BaseDirectory, "fonts/NotoSans-Regular.ttf"), Path.Combine(_folder, "content/fonts/Sans.ttf"));
        File.WriteAllText(Path.Combine(_folder, "content/fonts/default.json"), """{ "data": "FontFamily", "fields": { "fonts": ["fonts/Sans"] } }""");
        // With two dollar signs, single braces are plain JSON and doubled ones insert a value. The
        // button goes in 100 times, joined by commas.
        File.WriteAllText(Path.Combine(_folder, "content/screen.json"), $$"""
            { "object": { "rect": {}, "components": { "Canvas": {}, "UIManager": { "tooltip": "#tooltip:Tooltip" }, "TooltipUIHelper": {} }, "children": [
              { "rect": { "size": [1000, 600] }, "components": { "GridLayout": {} }, "children": [ {{string.Join(',', Enumerable.Repeat(button, 100))}} ] },
              { "id": "text", "rect": { "size": [600, 400] }, "components": { {{label}}, "CVTypewriter": {} } },
              { "active": false, "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "children": [ { "id": "tooltip", "rect": { "pivot": [0.5, 1] }, "components": {
                "CanvasGroup": {}, "Tooltip": { "canvasGroup": "#tooltip:CanvasGroup", "title": "#title:MeshTextUI", "body": "#body:MeshTextUI", "topPoint": "#point" }, "ColumnLayout": {}, "SizeFitter": { "width": "Preferred", "height": "Preferred" } }, "children": [
                  { "id": "title", "rect": {}, "components": { {{label}} } }, { "id": "body", "rect": {}, "components": { {{label}} } },
                  { "id": "point", "rect": { "size": [20, 20] }, "components": { "LayoutElement": { "ignoresLayout": true } } } ] } ] } ] } }
            """);
        _engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(), Application = new ApplicationSettings { DataFolder = _folder }, Components = [typeof(UIManager).Assembly],
        });
        SceneObject screen = _engine.Assets.LoadBuiltIn<SceneObject>("screen")!.Copy();
        int count = 0;
        foreach (Transform each in screen.Transform.Children[0].Children)
        {
            // Runs from 1 to 11 and then to 0: the 12th button gets 0, the 13th gets 1 again. It
            // is declared inside the loop so that each closure keeps its own number; a captured
            // count would read 100 for all of them afterwards.
            int own = ++count % 12;
            each.SceneObject.GetBelow<PipNotificationWidget>()!.Setup(() => own);
        }

        _typewriter = screen.GetBelow<CVTypewriter>()!;
        _story = string.Concat(Enumerable.Repeat("The letter is longer than you thought, and the lamp burns low. ", 40));
        TooltipManager.ShowTooltip(screen.Transform.Children[0].Children[5].SceneObject, "Lamp", "It burns low.");
        _typewriter.StartTyping(_story);
        // Gets the first frames, with whatever only they have to do, out of the way before
        // anything is measured.
        _engine.Run(frames: 120);
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        _engine.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark]
    public void Idle()
    {
        // The story has 40 times 63, so 2,520 characters, and can run out while frames are
        // measured. Starting over keeps the typewriter at work.
        if (_typewriter.Done) _typewriter.StartTyping(_story);
        _engine.Run(frames: 1);
    }
}
