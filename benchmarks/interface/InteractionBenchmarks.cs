/*
 * Measures two kinds of frame, each with a set-up of its own: Idle runs a screen of buttons,
 * tooltip and typewriter, and Drag moves a held piece across a grid of places. Both set-ups write
 * their scene as JSON into a temporary folder and start an engine on it. Only the fields for the
 * chosen benchmark are filled, so _typewriter is null during Drag and _mouse is null during Idle.
 * CleanUp serves both.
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
/// A frame of a screen that waits for its player: 100 buttons with badges and gestures, a tooltip, and a text that writes itself. And a
/// frame in which something is dragged on, past 50 places that it could be dropped on. Nothing is drawn. Target: 0 bytes.
/// </summary>
[MemoryDiagnoser]
public class InteractionBenchmarks
{
    private readonly string _folder = Directory.CreateTempSubdirectory("interaction-").FullName;
    private Engine _engine = null!;
    private CVTypewriter _typewriter = null!;
    private string _story = "";
    private NullPlatform _mouse = null!;
    /// <summary>
    /// Stays between 0 and 999 and carries over from call to call, so the measured frames go on
    /// where the set-up stopped.
    /// </summary>
    private int _step;

    [GlobalSetup(Target = nameof(Idle))]
    public void SetUp()
    {
        string label = """ "MeshTextUI": { "fontSize": 24 } """;
        string button = $$""" { "rect": { "size": [100, 40] }, "components": { "Image": {}, "CVButton": {}, "CVTooltip": {}, "InteractionTap": {} }, "children": [ { "rect": {}, "components": { {{label}}, "PipNotificationWidget": {} } } ] } """;
        Directory.CreateDirectory(Path.Combine(_folder, "content/fonts"));
        File.Copy(Path.Combine(AppContext.BaseDirectory, "fonts/NotoSans-Regular.ttf"), Path.Combine(_folder, "content/fonts/Sans.ttf"));
        File.WriteAllText(Path.Combine(_folder, "content/fonts/default.json"), """{ "data": "FontFamily", "fields": { "fonts": ["fonts/Sans"] } }""");
        // A reference such as #title:MeshTextUI names an object's id and then a component on it.
        // The order of the children matters too, as the code below takes the first child for the
        // grid of buttons.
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
            // Declared inside the loop, so each badge's callback keeps its own number; capturing
            // count would give all of them 100. The numbers run from 0 to 11: the first button
            // gets 1, the twelfth 0 and the last 4.
            int own = ++count % 12;
            each.SceneObject.GetBelow<PipNotificationWidget>()!.Setup(() => own);
        }

        _typewriter = screen.GetBelow<CVTypewriter>()!;
        // One sentence has 63 characters with its final space, so 40 of them make 2,520.
        _story = string.Concat(Enumerable.Repeat("The letter is longer than you thought, and the lamp burns low. ", 40));
        TooltipManager.ShowTooltip(screen.Transform.Children[0].Children[5].SceneObject, "Lamp", "It burns low.");
        _typewriter.StartTyping(_story);
        // Lets the work of the first frames pass before anything is timed.
        _engine.Run(frames: 120);
    }

    [GlobalSetup(Target = nameof(Drag))]
    public void SetUpDrag()
    {
        string place = """ { "rect": { "size": [40, 40] }, "components": { "Image": {}, "InteractionDrop": { "key": "place" } } } """;
        Directory.CreateDirectory(Path.Combine(_folder, "content"));
        File.WriteAllText(Path.Combine(_folder, "content/piece.json"), """{ "data": "InteractionDropKey" }""");
        // The places carry this key and the dragged piece carries the other; the include list
        // connects the two.
        File.WriteAllText(Path.Combine(_folder, "content/place.json"), """{ "data": "InteractionDropKey", "fields": { "include": ["piece"] } }""");
        File.WriteAllText(Path.Combine(_folder, "content/table.json"), $$"""
            { "object": { "rect": {}, "components": { "Canvas": {}, "EventSystem": {} }, "children": [
              { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "components": { "GridLayout": { "cellSize": [100, 100] } }, "children": [ {{string.Join(',', Enumerable.Repeat(place, 50))}} ] },
              { "rect": { "anchorMin": [0, 0], "anchorMax": [0, 0], "position": [100, 100] }, "components": { "Image": {}, "CanvasGroup": {}, "InteractionDrag": { "key": "piece" } } } ] } }
            """);
        // The platform is kept in _mouse because the pointer events are sent through it.
        _engine = new Engine(new EngineSettings
        {
            Platform = _mouse = new NullPlatform(), Application = new ApplicationSettings { DataFolder = _folder }, Components = [typeof(UIManager).Assembly],
        });
        _engine.Assets.LoadBuiltIn<SceneObject>("table")!.Copy();
        _engine.Run(frames: 3);
        // The press uses the same numbers as the piece's position, 100 and 100. No release
        // follows, so the drag lasts through all the measured frames.
        _mouse.Send(new PlatformEvent(PlatformEventKind.ButtonDown, 0, 100, 100));
        _engine.Run(frames: 2);
        // Six hundred moves of 7 sweep the range more than four times and leave _step at 200.
        for (int i = 0; i < 600; i++) Drag();
        // Without a drag under way, the benchmark would only time a pointer that moves.
        if (!InteractionHandler.IsDragging) throw new InvalidOperationException("Nothing is dragged.");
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
        // Starts the text again once it is written, so that a frame has typing to do; the restart
        // counts as part of that frame.
        if (_typewriter.Done) _typewriter.StartTyping(_story);
        _engine.Run(frames: 1);
    }

    [Benchmark]
    public void Drag()
    {
        // The step grows before it is used: the first move goes to 107, 103, as 7 / 2 is cut to 3.
        // After 994 comes 1, so the pointer jumps back to the start. Since 7 and 1000 share no
        // factor, a position returns only after 1,000 calls, within 100 to 1099 across and 100 to
        // 599 in the other direction.
        _step = (_step + 7) % 1000;
        _mouse.Send(new PlatformEvent(PlatformEventKind.PointerMoved, 0, 100 + _step, 100 + _step / 2));
        _engine.Run(frames: 1);
    }
}
