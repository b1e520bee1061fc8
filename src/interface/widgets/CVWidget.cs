using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;

namespace Corvane.Kelvar.UI;

/// <summary>The base of widgets that follow values and events. What they follow ends with them.</summary>
public class CVWidget : ScriptBehaviour
{
    protected internal const string cSoundEventClickDefault = "Play_ui_button_medium";
    protected const string cSoundEventErrorDefault = "Play_ui_error";

    private readonly List<EventAction> _eventActions = [];
    private DialogBase? _dialog;
    private UIManager? _uiManager;

    public BindingManager BindingManager { get; } = new();

    /// <summary>The one that it lies in.</summary>
    public virtual DialogBase? Dialog => _dialog is { IsAlive: true } ? _dialog : _dialog = GuiHelper.GetDialog(this);

    public UIManager? UIManager => _uiManager is { IsAlive: true } ? _uiManager : _uiManager = SceneObject.GetAbove<UIManager>(includeInactive: true);

    /// <summary>Listens to the session's events, until the token fires or the widget goes.</summary>
    public void Subscribe(string eventName, Action<IEventScope?[], Event> handler, CallbackToken? token = null) =>
        Subscribe(eventName, null, handler, token);

    /// <inheritdoc cref="Subscribe(string, Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(IEventScope scope, Action<IEventScope?[], Event> handler, CallbackToken? token = null) =>
        Subscribe(null, scope, handler, token);

    /// <summary>Without a name it hears all of the scope, without a scope that name everywhere.</summary>
    public void Subscribe(string? eventName, IEventScope? scope, Action<IEventScope?[], Event> handler, CallbackToken? token = null)
    {
        if (GameManager.UX?.Manager is not { } events) throw new InvalidOperationException($"{Name} can't subscribe without a session.");
        EventAction action = new EventAction(events, handler).Subscribe(eventName, scope);
        _eventActions.Add(action);
        RegisterUnsubscribe(action, token);
    }

    /// <summary>Listens to everything.</summary>
    public void Subscribe(Action<IEventScope?[], Event> handler, CallbackToken? token = null) => Subscribe(null, null, handler, token);

    /// <inheritdoc cref="Subscribe(string, Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(string eventName, Action handler, CallbackToken? token = null) => Subscribe(eventName, (_, _) => handler(), token);

    /// <inheritdoc cref="Subscribe(string, Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(IEventScope scope, Action handler, CallbackToken? token = null) => Subscribe(scope, (_, _) => handler(), token);

    /// <inheritdoc cref="Subscribe(string, IEventScope, Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(string? eventName, IEventScope? scope, Action handler, CallbackToken? token = null) =>
        Subscribe(eventName, scope, (_, _) => handler(), token);

    /// <inheritdoc cref="Subscribe(Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(Action handler, CallbackToken? token = null) => Subscribe((_, _) => handler(), token);

    public void UnsubscribeAll()
    {
        foreach (EventAction action in _eventActions) action.Unsubscribe();
        _eventActions.Clear();
    }

    public void RegisterUnsubscribe(EventAction? action, CallbackToken? token)
    {
        if (action is null) return;
        token?.OnInvoke(() =>
        {
            _eventActions.Remove(action);
            action.Unsubscribe();
        });
    }

    protected override void WhenDestroyed()
    {
        UnsubscribeAll();
        BindingManager.UnbindAll();
    }
}
