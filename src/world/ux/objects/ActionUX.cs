using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Shows one run of an action. It tells scripts that the action begins and ends, and ends after that.</summary>
public class ActionUX : UXObject
{
    private static readonly ScriptMembers<ActionUX> _members = new ScriptMembers<ActionUX>(UXMembers)
        .Value("action", shown => shown.Action);

    public ActionUX(SimAction action, UXObject? owner, UXManager manager) : base(manager, owner, null, action, null)
    {
        Action = action;
        InitializeOrDestroy();
    }

    public SimAction Action { get; }

    protected override ScriptMembers Members => _members;

    private IEventScope?[] Scopes => [Action.Parent, Action, this];

    /// <param name="happened">The one that tells of the action, while it is being published.</param>
    public void Begin(IEventScope?[] scopes, Event happened)
    {
        OnEvent(scopes, happened);
        // The object's own handlers were subscribed too late to hear the event.
        GetEventHandler(false)?.Dispatch(scopes, happened);
        Manager.Publish(ActionUXEvent("begin"), Scopes);
    }

    protected override void InitializeEventHandlers()
    {
        base.InitializeEventHandlers();
        Ivra.EventHandler events = GetEventHandler(true)!;
        // An action needn't be among the scopes of its own events.
        events.Subscribe("end_action", (scopes, happened) =>
        {
            if (Array.IndexOf(scopes, Action) >= 0 || (happened as NamedEvent)?.Param<SimAction>("action") == Action)
                TellEnd(ActionUXEvent("end"), Scopes);
        });
        events.Subscribe("end_action_ux", Action, () => Manager.QueueAction(Destroy));
    }

    /// <summary>Where the action ends with its episode, nobody is left to hear of it.</summary>
    private void TellEnd(Event end, IEventScope?[] scopes) => Manager.QueueAction(() =>
    {
        if (!Destroyed) Manager.Publish(end, scopes);
    });

    private NamedEvent ActionUXEvent(string name) =>
        new([$"{name}_action_ux", $"{name}_{Action.Name}_ux"], "action_ux", this, "trigger", Action.Trigger);
}
