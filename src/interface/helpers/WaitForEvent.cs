using System;
using CV.Ivra;
using CV.Praxel;
using Stage;

namespace CV.Util;

/// <summary>Lets a routine wait until the present session has published an event of that name, in any scope.</summary>
public class WaitForEvent : Wait
{
    private readonly EventAction _handler;
    private bool _eventTriggered;

    public WaitForEvent(string eventName)
    {
        UXManager manager = GameManager.UX?.Manager
            ?? throw new InvalidOperationException($"No session runs that could publish '{eventName}'.");
        _handler = new EventAction(manager, (_, _) =>
        {
            _eventTriggered = true;
            _handler!.Unsubscribe();
        }).Subscribe(eventName);
    }

    public override bool IsOver => _eventTriggered;

    public bool keepWaiting => !_eventTriggered;
}
