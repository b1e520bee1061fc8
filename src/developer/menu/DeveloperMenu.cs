using System;
using System.Collections.Generic;
using System.IO;
using CV.Core;
using CV.Engine;
using Stage;
using Stage.Input;

namespace CV.Praxel;

/// <summary>
/// The menu in which developers look at the running program and change it. It lies above everything else, whatever scenes come and go.
/// </summary>
public sealed class DeveloperMenu
{
    /// <summary>In seconds. What the menu shows changes also by itself.</summary>
    private const double RefreshTime = 1;

    private readonly Stage.Engine _engine;
    private readonly ScriptAPI _api;
    private SceneObject? _panel;
    private double _refreshed;

    private DeveloperMenu(Stage.Engine engine, Context? hub)
    {
        _engine = engine;
        _api = new ScriptAPI(Context.Create()
            .Set("hub", hub)
            .Set("time_scale", new GetterSetter<float>(static () => GameManager.OverrideTimeScale, SetSpeed, "UX", strictSet: true))
            .Set("sound", BuildSound())
            .SetGetter("ux", static () => GameManager.UX?.Manager?.Context)
            .SetGetter("story", FindStory));
        engine.Steps.Add(FrameSlot.Pointer, int.MaxValue, Update);
    }

    /// <summary>Opens the menu with the first frame. From then on F1 closes it, and opens it again.</summary>
    /// <param name="hub">The hub's operations that the menu offers.</param>
    public static DeveloperMenu Start(Stage.Engine engine, Context? hub = null)
    {
        var menu = new DeveloperMenu(engine, hub);
        engine.AddStartup(() =>
        {
            menu.Open();
            return System.Threading.Tasks.Task.CompletedTask;
        });
        return menu;
    }

    /// <summary>For what opens below it.</summary>
    public void Close() => _panel?.Destroy();

    /// <summary>The application sets the engine's own speed anew in each frame.</summary>
    private static void SetSpeed(float scale) => GameManager.OverrideTimeScale = Math.Max(scale, 0);

    private static Context? FindStory() =>
        UXManager.GameConfig?.GetValueOrDefault("project_name") is string project ? GameManager.UX?.GetUXSim(project)?.Context : null;

    private static Context BuildSound() => Context.Create()
        .Set("music_volume", new GetterSetter<float>(CVAudioManager.GetMusicVolume, CVAudioManager.SetMusicVolume, "UX", strictSet: true))
        .Set("effects_volume", new GetterSetter<float>(CVAudioManager.GetEffectsVolume, CVAudioManager.SetEffectsVolume, "UX", strictSet: true))
        .SetGetter("is_initialized", static () => Boxed.Of(CVAudioManager.IsInitialized))
        .SetGetter("project", static () => CVAudioManager.GetProjectName())
        .SetFunction("set_music", CVAudioManager.SetMusic)
        .SetFunction("set_ambience", CVAudioManager.SetAmbience)
        .SetFunction("post_event", static (string name) => CVAudioManager.PostEvent(name))
        .SetFunction("stop_all", CVAudioManager.StopAll);

    private void Update()
    {
        if (Keyboard.WentDown(Key.F1))
        {
            if (_panel is { IsAlive: true }) _panel.DestroyNow();
            else Open();
        }
        else if (_panel is { IsAlive: true } && Time.ExactRealNow - _refreshed >= RefreshTime)
        {
            _refreshed = Time.ExactRealNow;
            _api.Refresh();
        }
    }

    /// <summary>Opens the menu, each time from new data: the program may have more by now than before.</summary>
    private void Open()
    {
        var reader = new JSONReader(path => _engine.Assets.ReadBuiltInText(path) ?? throw new FileNotFoundException($"There is no {path}."));
        _panel = _engine.Assets.LoadBuiltIn<SceneObject>("dev/Panel")!.Copy();
        _engine.Scenes.Keep(_panel);
        _panel.GetBelow<MenuWidget>()!.GenerateDebugMenu(new SetupMenuData(reader.GetDataFromFile("dev/menu"), _api, reader));
    }
}
