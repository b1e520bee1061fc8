using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Hub.App.FlowStates.Auth;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core;
using CV.Hub.Core.ActionPaths;
using CV.Hub.Core.ActionPaths.Config;
using CV.Hub.Core.ActionPaths.Handlers;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Praxel;
using Lyrra.Tests.Platform;
using Lyrra.Tests.Presentation;
using Quorrel.UI;
using Stage;
using Stage.Device;
using Stage.Input;
using Stage.Platform;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Hub;

using Event = CV.Core.Event;
using Task = System.Threading.Tasks.Task;

/// <summary>The hub's own paths, and the buttons that name them.</summary>
public class ActionPathTests : DialogTest, IActionPathHandler, IEpisodeExtensionHandler, IEventHandler
{
    private readonly List<string> _asked = [];
    private readonly FakeProvider _telemetry = new(TelemetryScope.Corvane);

    public ActionPathTests()
    {
        UI.RegisterDialogType<HubAuthLandingDialog>(UI.Transform, Address, DialogMode.Fullscreen);
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        GameManager.UX.Manager.AddSubscription(this, HubScopedSubscription.Instance);
        Telemetry.AddTelemetryProvider(_telemetry);
        Manager.Initialize(HubActionPathConfig.Instance.Config, GameManager.UX.Manager, this);
    }

    IReadOnlyList<ActionPathType> IActionPathHandler.ActionPathTypesHandled { get; } =
        [ActionPathType.NavigateFlow, ActionPathType.NavigateRelative];

    bool IActionPathHandler.IsInitialized => true;

    private static ActionPathManager Manager => ActionPathManager.Instance;

    private string Asked
    {
        get
        {
            string asked = string.Join('|', _asked);
            _asked.Clear();
            return asked;
        }
    }

    public override void Dispose()
    {
        GameManager.UX = null;
        base.Dispose();
    }

    void IActionPathHandler.Initialize(params IReadOnlyList<object?> initParams)
    {
    }

    bool IActionPathHandler.Handler(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data)
    {
        _asked.Add($"{actionIdentifier} {(primaryValue as Type)?.Name ?? primaryValue} {string.Join(' ', data)}".TrimEnd());
        return true;
    }

    bool IEpisodeExtensionHandler.EpisodeActionHandler(
        string source, string? id, ICatalogProviderEpisodeEntry? episodeEntry, ICatalogProviderEpisodeEntry? nextEpisodeEntry)
    {
        _asked.Add($"{id} {episodeEntry?.Identifier} {nextEpisodeEntry?.Identifier}".TrimEnd());
        return true;
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is HubNavigateRelativeEvent { SuccessCallback: not null } navigation)
            _asked.Add($"{navigation.Source}: {navigation.NavigateActionType}");
    }

    [Theory]
    [InlineData("Navigate.Back.Extra", "navigate.back: Back|navigate.back back x")]
    [InlineData("navigate.home", "navigate.home: Home|navigate.home home x")]
    [InlineData("navigate.join", "navigate.join LoginFlowState x")]
    [InlineData("navigate.comingsoon", "navigate.comingsoon CatalogDetailsFlowState x")]
    [InlineData("navigate..back", "", "HUB: InvokeDelegate failed.")]
    [InlineData("navigate", "", "HUB: InvokeDelegate failed.")]
    [InlineData("nowhere.back", "")]
    [InlineData("", "")]
    [InlineData(null, "")]
    public void Paths_are_followed_as_far_as_they_are_known(string? path, string expected, string? warning = null)
    {
        Manager.HandleActionPath(path, "x");
        Assert.Equal(expected, Asked);
        Assert.Equal(warning, TakeLog().SingleOrDefault(line => !line.Contains("initialize")));
    }

    [Fact]
    public void A_path_leads_to_a_page_unless_the_player_is_there()
    {
        Manager.HandleActionPath("navigate.signin");
        IHubFlowStateAsync page = Assert.IsType<LoginFlowState>(HubFlow.Instance.CurrentFlowState);
        Manager.HandleActionPath("navigate.signin");
        Assert.Same(page, HubFlow.Instance.CurrentFlowState);
        ActionPathManager.Cleanup();
        Manager.HandleActionPath("navigate.settings");
        Assert.Equal(["HUB: Not initialized."], TakeLog());
    }

    [Fact]
    public void Episode_paths_find_their_episode()
    {
        FakeEntry first = new() { Identifier = "first" }, second = new() { Identifier = "second" };
        Manager.HandleActionPath("episode.nextepisode", first, second);
        Manager.HandleActionPath("episode.userexit");
        Assert.Equal("", Asked);
        Manager.RegisterExtensionHandler(this);
        Manager.HandleActionPath("episode.nextepisode", first, second);
        Manager.HandleActionPath("episode.userexit");
        HubFlow.Instance.RequestFlowState<Chapter>(second);
        Manager.HandleActionPath("episode.userexit", first);
        Manager.HandleActionPath("episode.completed", "x", first);
        Assert.Equal("nextepisode first second|userexit|userexit second|completed second first", Asked);

        // While a chapter comes or goes, all paths are ignored.
        HubFlow.Instance.RequestFlowState<Leaving>(second);
        Manager.HandleActionPath("episode.userexit");
        Manager.HandleActionPath("navigate.settings");
        Assert.Equal("", Asked);
    }

    [Theory]
    [InlineData("", "")]
    [InlineData("navigate.back", " navigate back")]
    [InlineData("navigate..back", "navigate  back")]
    public void Paths_are_put_together(string expected, string parts) =>
        Assert.Equal(expected, ActionPathConstants.CreatePath(parts.Split(' ')));

    [Fact]
    public void Buttons_run_their_paths()
    {
        HubFlow.Instance.RequestFlowState<LoginFlowState>();
        HubActionPathButtonBehaviour button = AddButton("go", "navigate.settings", "own");
        var handler = new HubActionPathButtonHandler(UI.SceneObject, "bound");
        handler.AddButton(button, "ignored");
        button.Press();
        Assert.Equal("navigate.settings SettingsFlowState bound own", Asked);
        Assert.Equal(
            """navigation {"navigation_path":"navigate.settings","current_flow_state":"LoginFlowState","button_name":"go"}""",
            _telemetry.Events[^1]);

        // Presses are ignored in the same instant, with two fingers, and below a page of the publisher.
        button.Press();
        Assert.StartsWith("HUB: Ignoring button input: navigate.settings, 0 ms", TakeLog()[^1]);
        Engine.Run(frames: 1);
        Platform.Send(new PlatformEvent(PlatformEventKind.FingerDown, 1, 5, 5));
        Platform.Send(new PlatformEvent(PlatformEventKind.FingerDown, 2, 9, 9));
        Engine.Run(frames: 1);
        button.Press();
        Assert.StartsWith("HUB: Ignoring button input: navigate.settings, More than 2 finger", TakeLog()[^1]);
        Platform.Send(new PlatformEvent(PlatformEventKind.FingerUp, 1, 5, 5));
        Engine.Run(frames: 1);
        GameManager.UX!.Manager.Publish(new CV.Hub.Core.DataProviders.CVOrmelle.CVOrmelleUIEvent(true), HubEventScope.Instance);
        button.Press();
        Assert.StartsWith("HUB: Ignoring button input", TakeLog()[^1]);
        Assert.Equal("", Asked);

        Engine.Run(frames: 1);
        handler.AddOrReplaceButton(button, "new");
        button.ReInitialize("navigate.join", 1);
        button.Press();
        Assert.Equal("navigate.join LoginFlowState new 1", Asked);
        handler.Cleanup();
        Engine.Run(frames: 1);
        button.Press();
        Assert.Equal("", Asked);
    }

    [Fact]
    public void Templates_name_the_paths_of_their_buttons()
    {
        Write("settings.json", """
            { "object": { "rect": {}, "components": { "HubSettingsDialog": { "initActionData": ["#go"] } }, "children": [
                { "id": "go", "rect": {}, "components": { "CVButton": {}, "HubActionPathBehaviour": { "actionPath": "navigate.join" } } },
                { "name": "navigate.signin", "rect": {}, "components": { "CVButton": {} } } ] } }
            """);
        UI.RegisterDialogType<HubSettingsDialog>(UI.Transform, "settings", DialogMode.Fullscreen);
        UI.ShowDialog<HubSettingsDialog>();
        Engine.Run(frames: 10);
        List<CVButton> buttons = [];
        UI.SceneObject.GetAllBelow(buttons);
        foreach (CVButton button in buttons)
        {
            button.Press();
            Engine.Run(frames: 1);
        }

        Assert.Equal("navigate.join LoginFlowState go (SceneObject)|navigate.signin LoginFlowState go (SceneObject)", Asked);
        Assert.Equal(["HUB: HubActionPathBehaviour not found using button.name navigate.signin"], TakeLog());
    }

    /// <summary>As a click in its middle does.</summary>
    [Fact]
    public void The_back_key_presses_the_button_that_leads_back()
    {
        HubActionPathButtonBehaviour button = AddButton("back", "navigate.back");
        _ = new HubActionPathButtonHandler(UI.SceneObject);
        Assert.Equal("navigate.back: Back|navigate.back back", PressEscape());
        button.Interactable = false;
        Assert.Equal("", PressEscape());
        button.Interactable = true;
        SceneObject cover = AddImage("cover");
        Assert.Equal("", PressEscape());
        cover.Destroy();
        Input.Enabled = false;
        Assert.Equal("", PressEscape());
        Input.Enabled = true;

        // A key that closes a dialog doesn't lead back as well.
        Dialog.Happens = static (dialog, what) =>
        {
            if (what == "back") dialog.Close();
        };
        Open<Card>();
        Assert.Equal("", PressEscape());
        Assert.Equal("navigate.back: Back|navigate.back back", PressEscape());
    }

    private string PressEscape()
    {
        Platform.Send(new PlatformEvent(PlatformEventKind.KeyDown, (long)Key.Escape));
        Engine.Run(frames: 1);
        Platform.Send(new PlatformEvent(PlatformEventKind.KeyUp, (long)Key.Escape));
        Engine.Run(frames: 3);
        return Asked;
    }

    private HubActionPathButtonBehaviour AddButton(string name, string path, params object?[] data)
    {
        var button = AddImage(name).Add<HubActionPathButtonBehaviour>();
        button.Initialize(path, data);
        return button;
    }

    private SceneObject AddImage(string name)
    {
        if (UI.SceneObject.Get<Canvas>() is null) UI.SceneObject.Add<Canvas>();
        var image = new SceneObject(name, rectangle: true);
        image.Transform.SetParent(UI.Transform, false);
        ((RectTransform)image.Transform).SizeDelta = new Vector2(100);
        image.Add<Image>();
        return image;
    }

    private sealed class Chapter : BaseEpisodeFlowState
    {
        public override Task Exit(IHubFlowStateAsync nextState) => Task.CompletedTask;
    }

    private sealed class Leaving : UnloadEpisodeFlowState
    {
        public override Task Enter(IHubFlowStateAsync? prevState) => Task.CompletedTask;
    }
}
