using System;
using System.Collections.Generic;
using System.Linq;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Platform;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The hub's user interface, as it ships with the program.</summary>
[Collection("Engine")]
public sealed class HubDialogTests : IDisposable
{
    private readonly Engine _engine = new(new EngineSettings { Platform = new NullPlatform(), Components = [typeof(UIManager).Assembly] });
    private readonly List<string> _problems = [];
    private readonly HubUIManager _ui;

    public HubDialogTests()
    {
        Log.Written += Note;
        _ui = _engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/HubUI.prefab")!.Copy().Get<HubUIManager>()!;
        _engine.Run(frames: 1);
    }

    public void Dispose()
    {
        _engine.Dispose();
        Log.Written -= Note;
        Assert.Empty(_problems);
    }

    [Fact]
    public void Only_what_belongs_to_the_hub_outlives_an_episode()
    {
        string[] kept = ["HubLoadingDialog(Clone)", "series_loading_dialog_1"];
        foreach (string name in (string[])[.. kept, "leaf"])
        {
            var left = new SceneObject(name, rectangle: true);
            left.Transform.SetParent(_ui.TopLayerRoot, keepWorld: false);
        }

        _ui.ToggleEpisodeCameras(true);
        Assert.Equal((false, _ui.episodeUICamera), (_ui.UICamera!.SceneObject.IsActive, _ui.UICanvas!.Camera));
        // It still loads when the episode ends, and must not come after that.
        _ui.PushDialog<ScriptedPopup>(new ScriptSetupState());
        _ui.ShowDialog<ScriptedDialog>(new ScriptSetupState());
        _ui.ToggleEpisodeCameras(false);
        _ui.CleanupNonHubContent();
        _engine.Run(frames: 20);
        Assert.Equal((true, _ui.UICamera), (_ui.UICamera!.SceneObject.IsActive, _ui.UICanvas!.Camera));
        Assert.Equal(0, _ui.StackCount);
        Assert.Equal(kept, _ui.TopLayerRoot!.Children.Select(static child => child.SceneObject.Name));
        Assert.Null(_engine.Scenes.Find<ScriptedDialog>());
    }

    private void Note(LogEntry entry)
    {
        if (entry.Kind != LogKind.Log) _problems.Add(entry.Text);
    }
}
