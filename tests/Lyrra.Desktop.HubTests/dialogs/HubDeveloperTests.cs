using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Hub.UI;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Input;
using Stage.Platform;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>What the program has for developers in the hub.</summary>
[Collection("Engine")]
public sealed class HubDeveloperTests : IDisposable
{
    private readonly NullPlatform _platform = new();
    private readonly Engine _engine;

    public HubDeveloperTests()
    {
        Log.Output = null;
        _engine = new Engine(new EngineSettings { Platform = _platform, Components = [typeof(UIManager).Assembly] });
        (GameManager.UX = new GameUX()).BindToSession(new GameSession());
        _engine.Assets.WaitsForLoads = true;
        HubDeveloperTools.Start(_engine);
        _engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/HubUI.prefab")!.Copy();
        _engine.Run(frames: 2);
    }

    public void Dispose()
    {
        PlayerLevelManager.Instance?.Cleanup();
        LocalizationManager.Instance?.Cleanup();
        _engine.Dispose();
        GameManager.UX = null;
    }

    [Fact]
    public void The_tools_open_once_work_and_go_with_the_page_below()
    {
        bool isReady = false;
        new PlayerLevelManager().Initialize(_ => isReady = true);
        Run("Tools for testers");
        Run("Tools for testers");
        _engine.Run(frames: 30);
        Assert.True(isReady);
        HubDebugDialog dialog = Assert.Single(FindAll<HubDebugDialog>());
        foreach ((string label, int level) in (ReadOnlySpan<(string, int)>)[("A level up", 1), ("A level up", 2), ("A level down", 1), ("A level down", 1)])
        {
            Press(dialog, label);
            Assert.Equal(level, PlayerLevelManager.Instance!.Level);
        }

        Assert.DoesNotContain(FindAll<CVButton>(), static button => button.Text?.Text == "Complete the episode");

        var errors = _engine.Scenes.Find<ErrorDebug>()!.errorSelector!;
        Assert.Equal(Enum.GetNames<LyrraErrorCodes>(), errors.Options);
        errors.Value = errors.Options.IndexOf(nameof(LyrraErrorCodes.FatalSimError));
        Press(dialog, "Show this error");
        _engine.Run(frames: 10);
        Assert.Equal("The story can’t go on", _engine.Scenes.Find<HubErrorDialog>()!.LocTitleText!.TargetTextObject!.Text);

        InputField player = _engine.Scenes.Find<PlayerId>()!.PlayerIdInputField!;
        Assert.StartsWith("PlayerId: ", player.Text);
        player.OnFocus.Raise(player.Text);
        Assert.Equal(player.Text, TextEntry.Clipboard);

        GameManager.UX!.Manager!.Publish(new HubFlowStateExitEvent(null), HubEventScope.Instance);
        _engine.Run(frames: 30);
        Assert.Empty(FindAll<HubDebugDialog>());
    }

    [Fact]
    public void Longer_texts_come_and_go()
    {
        _engine.Localizer.Selected = _engine.Localizer.Find("de-DE")!;
        HubDeveloperTools.ShowTools();
        _engine.Run(frames: 10);
        HubDebugDialog dialog = _engine.Scenes.Find<HubDebugDialog>()!;
        Press(dialog, "Turn PseudoLoc ON");
        Assert.True(_engine.Localizer.Selected!.Pseudo);
        Press(dialog, "Turn PseudoLoc OFF");
        Assert.Equal("de-DE", _engine.Localizer.Selected.Code);
    }

    [Fact]
    public void The_log_shows_its_last_lines_the_newest_first()
    {
        for (int line = 0; line < 600; line++) Log.Info($"line {line}.");
        Log.Warning("careful");
        Run("The log");
        _engine.Run(frames: 10);
        HubLogsDialog dialog = _engine.Scenes.Find<HubLogsDialog>()!;
        Assert.Equal(500, dialog.LastUsedData!.Count);
        string text = dialog.LogTextArea!.Text;
        Assert.True(text.IndexOf("careful") < text.IndexOf("line 599.") && text.IndexOf("line 599.") < text.IndexOf("line 598."));
        Assert.DoesNotContain("line 99.", text);
        dialog.DebugLogsToggle!.Value = false;
        Assert.StartsWith("<color=#FFFC00>careful\n   at ", dialog.LogTextArea.Text);
        Assert.DoesNotContain("line", dialog.LogTextArea.Text.Split('\n')[0]);
        dialog.WarningLogsToggle!.Value = dialog.ErrorLogsToggle!.Value = false;
        Assert.Empty(dialog.LogTextArea.Text);
        dialog.closeButton!.Press();
        _engine.Run(frames: 30);
        Assert.Empty(FindAll<HubLogsDialog>());
    }

    /// <summary>From the developer menu.</summary>
    private void Run(string action)
    {
        // It closes before what it opens.
        if (_engine.Scenes.Find<MenuWidget>() is null)
        {
            _platform.Send(new PlatformEvent(PlatformEventKind.KeyDown, (long)Key.F1));
            _engine.Run(frames: 2);
            _platform.Send(new PlatformEvent(PlatformEventKind.KeyUp, (long)Key.F1));
        }

        FindAll<TabWidget>().Single(static tab => tab.SceneObject.GetBelow<MeshText>()!.Text == "Hub").SceneObject.GetBelow<Button>()!.Press();
        _engine.Run(frames: 2);
        FindAll<ActionWidget>().Single(widget => TextsOf(widget.SceneObject).Contains(action)).SceneObject.GetBelow<CVButton>()!.Press();
        _engine.Run(frames: 1);
    }

    private void Press(DialogBase dialog, string label)
    {
        List<CVButton> buttons = [];
        dialog.SceneObject.GetAllBelow(buttons);
        buttons.Single(button => button.Text?.Text == label).Press();
    }

    private static IEnumerable<string> TextsOf(SceneObject part)
    {
        List<MeshText> texts = [];
        part.GetAllBelow(texts);
        return texts.Select(static text => text.Text);
    }

    private List<T> FindAll<T>() where T : class
    {
        List<T> found = [];
        _engine.Scenes.FindAll(found);
        return found;
    }
}
