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
    public void Subscribe(string eventName_, Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) =>
        Subscribe(eventName_, null, handler_, token_);

    /// <inheritdoc cref="Subscribe(string, Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(IEventScope scope_, Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) =>
        Subscribe(null, scope_, handler_, token_);

    /// <summary>Without a name it hears all of the scope, without a scope that name everywhere.</summary>
    public void Subscribe(string? eventName_, IEventScope? scope_, Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null)
    {
        if (GameManager.UX?.Manager is not { } events) throw new InvalidOperationException($"{Name} can't subscribe without a session.");
        EventAction action = new EventAction(events, handler_).Subscribe(eventName_, scope_);
        _eventActions.Add(action);
        RegisterUnsubscribe(action, token_);
    }

    /// <summary>Listens to everything.</summary>
    public void Subscribe(Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) => Subscribe(null, null, handler_, token_);

    /// <inheritdoc cref="Subscribe(string, Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(string eventName_, Action handler_, CallbackToken? token_ = null) => Subscribe(eventName_, (_, _) => handler_(), token_);

    /// <inheritdoc cref="Subscribe(string, Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(IEventScope scope_, Action handler_, CallbackToken? token_ = null) => Subscribe(scope_, (_, _) => handler_(), token_);

    /// <inheritdoc cref="Subscribe(string, IEventScope, Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(string? eventName_, IEventScope? scope_, Action handler_, CallbackToken? token_ = null) =>
        Subscribe(eventName_, scope_, (_, _) => handler_(), token_);

    /// <inheritdoc cref="Subscribe(Action{IEventScope[], Event}, CallbackToken)"/>
    public void Subscribe(Action handler_, CallbackToken? token_ = null) => Subscribe((_, _) => handler_(), token_);

    public void UnsubscribeAll()
    {
        foreach (EventAction action in _eventActions) action.Unsubscribe();
        _eventActions.Clear();
    }

    public void RegisterUnsubscribe(EventAction? action_, CallbackToken? token_)
    {
        if (action_ is null) return;
        token_?.OnInvoke(() =>
        {
            _eventActions.Remove(action_);
            action_.Unsubscribe();
        });
    }

    protected override void WhenDestroyed()
    {
        UnsubscribeAll();
        BindingManager.UnbindAll();
    }
}
