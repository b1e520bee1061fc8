using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Hub.Core.ActionPaths;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;
using Stage.Input;
using Stage.UI;

namespace CV.Hub.Behaviours.ActionPaths;

/// <summary>Lets a click on any button below an object run that button's action path.</summary>
public class HubActionPathButtonHandler : IEventHandler
{
    /// <summary>Milliseconds between two presses.</summary>
    private const double buttonHandleMinDelay = 0.01;

    /// <summary>In the engine's own time: the player may set the clock.</summary>
    private static readonly PerEngine<StrongBox<double>> _lastButtonHandledTime = new(static () => new(double.NegativeInfinity));

    private IEventDispatcher? _events;

    public HubActionPathButtonHandler()
    {
    }

    public HubActionPathButtonHandler(SceneObject go, params IReadOnlyList<object?>? actionData) => Initialize(go, actionData);

    public bool IsInitialized { get; protected set; }

    protected Dictionary<Button, Action> ButtonHandlers { get; } = [];

    /// <summary>Runs a path as a press on a button does: one that comes too early, or with several fingers, is dropped.</summary>
    /// <param name="buttonName">For telemetry.</param>
    public static void HandleActionPath(string? actionPathId, IReadOnlyList<object?>? actionData, string? buttonName)
    {
        double passed = (Time.Live - _lastButtonHandledTime.Current.Value) * 1000;
        if (passed is >= 0 and < buttonHandleMinDelay)
        {
            HubDebug.LogWarning($"Ignoring button input: {actionPathId}, {passed} ms from last input, {buttonHandleMinDelay} ms minimum.");
            return;
        }

        if (Touches.Count > 1)
        {
            HubDebug.LogWarning(
                $"Ignoring button input: {actionPathId}, More than {Touches.Count} finger(s) used. Only 1 finger allowed for buttons.");
            return;
        }

        if (string.IsNullOrEmpty(actionPathId)) return;
        _lastButtonHandledTime.Current.Value = Time.Live;
        object?[] data = [.. actionData ?? []];
        PublishTelemetry(null, actionPathId, buttonName, data);
        ActionPathManager.Instance.HandleActionPath(actionPathId, data);
    }

    /// <summary>Tells where the player goes. What the dictionary has already stays.</summary>
    public static void PublishTelemetry(
        Dictionary<string, object?>? telemetryData, string? actionPathId, string? buttonName, IReadOnlyList<object?> data)
    {
        telemetryData ??= Telemetry.RequestDictionary();
        IHubFlowStateAsync? state = HubFlow.Instance.CurrentFlowState;
        Add("navigation_path", actionPathId);
        Add("current_flow_state", state?.GetType().Name);
        Add("button_name", buttonName);
        Add("story_name", state is IEpisodeFlowState episode
            ? (episode.EpisodeEntry as IProjectName)?.ProjectName
            : data.OfType<ICatalogProviderEntry>().OfType<IProjectName>().FirstOrDefault()?.ProjectName);
        Telemetry.Publish("navigation", telemetryData, true, TelemetryScope.Corvane);

        void Add(string key, string? value)
        {
            if (!string.IsNullOrEmpty(value)) telemetryData.TryAdd(key, value);
        }
    }

    /// <summary>Once, until <see cref="Cleanup"/>.</summary>
    /// <param name="actionData">Comes before what the button has itself.</param>
    public virtual void Initialize(SceneObject go, params IReadOnlyList<object?>? actionData)
    {
        if (IsInitialized) return;
        List<Button> buttons = [];
        go.GetAllBelow(buttons, includeInactive: true);
        foreach (Button button in buttons) AddButton(button, actionData);
        _events = GameManager.UX?.Manager;
        _events?.AddSubscriber<CVOrmelleUIEvent>(this);
        IsInitialized = true;
    }

    public void Cleanup()
    {
        foreach ((Button button, Action action) in ButtonHandlers) button.OnClick.Remove(action);
        ButtonHandlers.Clear();
        _events?.RemoveHandler(this);
        _events = null;
        IsInitialized = false;
    }

    /// <summary>A button that is known already stays as it is.</summary>
    public virtual void AddButton(Button button, params IReadOnlyList<object?>? actionData)
    {
        if (!ButtonHandlers.ContainsKey(button)) AddOrReplaceButton(button, actionData);
    }

    public virtual void AddOrReplaceButton(Button button, params IReadOnlyList<object?>? actionData)
    {
        if (ButtonHandlers.Remove(button, out Action? former)) button.OnClick.Remove(former);
        Action action = ButtonHandlers[button] = () => HandleButton(button, actionData);
        button.OnClick.Add(action);
    }

    /// <summary>Runs the path of a button. Path and data are looked up on the button at each press.</summary>
    public virtual void HandleButton(Button? button, IReadOnlyList<object?>? initData)
    {
        if (button is not { IsAlive: true }) return;
        string name = button.SceneObject.Name;
        HubActionPathBehaviour? behaviour = button.SceneObject.Get<HubActionPathBehaviour>();
        if (behaviour is null) HubDebug.LogWarning($"HubActionPathBehaviour not found using button.name {name}");
        HandleActionPath(behaviour is null ? name : behaviour.actionPath, [.. initData ?? [], .. behaviour?.data ?? []], name);
    }

    /// <summary>A press that opens a page of the publisher must not go on to what lies below.</summary>
    public virtual void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is not CVOrmelleUIEvent { IsOrmelleUIShowing: true }) return;
        HubDebug.Log("Ormelle UI is showing, update last button input to now.");
        _lastButtonHandledTime.Current.Value = Time.Live;
    }
}

/// <summary>Handles the buttons of its object, for as long as that lives.</summary>
public class HubActionPathButtonHandlerBehavior : ScriptBehaviour
{
    private HubActionPathButtonHandler? _buttonHandler;

    protected override void WhenWoken() => _buttonHandler ??= new HubActionPathButtonHandler(SceneObject);

    protected override void WhenDestroyed() => _buttonHandler?.Cleanup();
}
