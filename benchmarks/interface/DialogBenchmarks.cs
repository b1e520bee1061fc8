/*
 * Measures a message box opened through UIManager against a bare copy of its template. SetUp
 * writes a font and the template into a temporary folder, starts an engine on it, registers the
 * dialog and loads the template, so neither benchmark pays for the first load. ByHand and Open
 * share that engine, and each removes what it showed before it returns.
 */
using System;
using System.IO;
using BenchmarkDotNet.Attributes;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.UI;

namespace Lyrra.Benchmarks;

/// <summary>
/// A message box whose template is loaded, from the push to the end of its show, beside copying the template and laying it out by hand.
/// Nothing is drawn. Target: at most twice the time.
/// </summary>
[MemoryDiagnoser]
public class DialogBenchmarks
{
    /// <summary>
    /// A JSON member without braces around it, so that it fits into any components object. The box
    /// holds it four times: title, message and two button labels.
    /// </summary>
    private const string Text = """
        "MeshTextUI": { "text": "The letter is longer than you thought, and the lamp burns low.", "fontSize": 24 }
        """;

    /// <summary>
    /// With two dollar signs only doubled braces insert a value, so the single braces stay plain
    /// JSON.
    /// </summary>
    private const string Button = $$"""
        { "name": "Button", "rect": {}, "components": { "Image": {}, "CVButton": {}, "LayoutElement": { "minHeight": 64 }, "RowLayout": {} },
          "children": [ { "name": "Label", "rect": {}, "components": { {{Text}} } } ] }
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory("dialogs-").FullName;
    private Engine _engine = null!;
    private UIManager _ui = null!;
    private SceneObject _template = null!;

    [GlobalSetup]
    public void SetUp()
    {
        // Neither File.Copy nor File.WriteAllText creates folders, so these must come first.
        Directory.CreateDirectory(Path.Combine(_folder, "content/UI/Dialogs"));
        Directory.CreateDirectory(Path.Combine(_folder, "content/fonts"));
        File.Copy(Path.Combine(AppContext.BaseDirectory, "fonts/NotoSans-Regular.ttf"), Path.Combine(_folder, "content/fonts/Sans.ttf"));
        File.WriteAllText(
            Path.Combine(_folder, "content/fonts/default.json"), """{ "data": "FontFamily", "fields": { "fonts": ["fonts/Sans"] } }""");
        // Assets are asked for without the content folder and the extension: this one is
        // UI/Dialogs/MessageBox, below.
        File.WriteAllText(Path.Combine(_folder, "content/UI/Dialogs/MessageBox.json"), $$"""
            { "object": { "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] }, "components": { "MessageBox": {}, "Image": {}, "ColumnLayout": {} },
              "children": [ { "name": "Card", "rect": {}, "components": { "Image": {}, "ColumnLayout": { "spacing": 16 }, "LayoutElement": { "preferredWidth": 600 } },
                "children": [
                  { "name": "Title", "rect": {}, "components": { {{Text}} } },
                  { "name": "Message", "rect": {}, "components": { {{Text}} } },
                  { "name": "Buttons", "rect": {}, "components": { "RowLayout": { "spacing": 16 } }, "children": [ {{Button}}, {{Button}} ] } ] } ] } }
            """);
        _engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(), Application = new ApplicationSettings { DataFolder = _folder }, Components = [typeof(UIManager).Assembly],
        });
        Canvas canvas = _engine.Scenes.Create("canvas", rectangle: true).Add<Canvas>();
        _ui = canvas.SceneObject.Add<UIManager>();
        _ui.RegisterDialogType<MessageBox>(canvas.Transform, "UI/Dialogs/MessageBox", DialogMode.ExclusivePopup);
        _template = _engine.Assets.LoadBuiltIn<SceneObject>("UI/Dialogs/MessageBox")!;
        _engine.Run(frames: 2);
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        // The engine runs on this folder, so it ends before the folder is deleted.
        _engine.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark(Baseline = true)]
    public void ByHand()
    {
        // The UIManager sits on the canvas's own object, so this is the same parent that the
        // dialog was registered with.
        SceneObject copy = _template.Copy(_ui.Transform);
        _engine.Run(frames: 1);
        copy.Destroy();
    }

    [Benchmark]
    public void Open()
    {
        // The callback captures this local, so each call also allocates a closure, which counts
        // towards the memory shown.
        bool isOpen = false;
        _ui.PushDialog<MessageBox>(new MessageBox.SetupState(), _ => isOpen = true);
        while (!isOpen) _engine.Run(frames: 1);
        _ui.PopDialog();
        // A dialog left on the stack would burden each later call, so the run stops instead.
        if (_ui.StackCount > 0) throw new InvalidOperationException("The dialog is still there.");
    }
}
