/*
 * Measures an idle frame of a whole application. SetUp writes a small content folder, starts an
 * engine on it with a canvas and a game root, binds a session with two simulations and pushes ten
 * message boxes. It runs frames until the boxes are shown and then checks that time passes in the
 * session. Frame runs one frame of that state, and CleanUp takes engine and folder down.
 */
using System;
using System.Collections;
using System.IO;
using BenchmarkDotNet.Attributes;
using CV.Praxel;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.UI;

namespace Lyrra.Benchmarks;

/// <summary>
/// A frame in which nothing happens: the application's root, a session with two simulations, and ten dialogs on the stack. Target: no
/// memory.
/// </summary>
[MemoryDiagnoser]
public class ShellBenchmarks
{
    private const int Dialogs = 10;

    private readonly string _folder = Directory.CreateTempSubdirectory("shell-").FullName;
    private Engine _engine = null!;

    [GlobalSetup]
    public void SetUp()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "content"));
        File.WriteAllText(Path.Combine(_folder, "content/config.json"), "{}");
        // The file's name has to match the address "box", under which the dialog type is
        // registered below.
        File.WriteAllText(Path.Combine(_folder, "content/box.json"), """{ "object": { "rect": {}, "components": { "MessageBox": {}, "Image": {} } } }""");
        _engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(), Components = [typeof(UIManager).Assembly],
            Application = new ApplicationSettings { DataFolder = _folder, PersistentFolder = Path.Combine(_folder, "kept") },
        });
        Canvas canvas = _engine.Scenes.Create("canvas", rectangle: true).Add<Canvas>();
        UIManager ui = canvas.SceneObject.Add<UIManager>();
        ui.RegisterDialogType<MessageBox>(canvas.Transform, "box", DialogMode.Popup);
        _engine.Scenes.Create("root").Add<Root>();
        _engine.Run(frames: 2);

        GameUX ux = GameManager.UX = new GameUX();
        ux.BindToSession(GameManager.Session = new GameSession());
        for (int i = 0; i < 2; i++) ux.SpawnUXSim($"story{i}", new() { Sim = new() }).InstantiateSim("");
        int shown = 0;
        for (int i = 0; i < Dialogs; i++) ui.PushDialog<MessageBox>(new MessageBox.SetupState(), _ => shown++);
        // Dialogs report through the callback while frames run. The limit of 1000 frames turns a
        // dialog that never opens into an error instead of an endless loop.
        for (int i = 0; i < 1000 && shown < Dialogs; i++) _engine.Run(frames: 1);
        if (shown < Dialogs) throw new InvalidOperationException("The dialogs don't open.");
        // After 100 more frames the first simulation's clock must be past this moment, or the
        // benchmark would measure a session that does nothing.
        DateTime before = ux.Manager.Now;
        _engine.Run(frames: 100);
        if (ux.GetUXSim("story0")!.Sim!.Now <= before) throw new InvalidOperationException("The session stands still.");
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        // The engine goes first, since it works on the folder that is deleted next.
        _engine.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Benchmark]
    public void Frame() => _engine.Run(frames: 1);

    /// <summary>The benchmark makes the session by hand, in place of a login.</summary>
    private sealed class Root : GameManager
    {
        /// <summary>
        /// Ends at once, because SetUp assigns GameManager.Session itself.
        /// </summary>
        protected override IEnumerator Login()
        {
            yield break;
        }

        protected override void PreloadAssets(Action callback) => callback();
    }
}
