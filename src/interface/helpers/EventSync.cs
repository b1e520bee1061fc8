using System;
using System.Collections.Generic;

namespace CV.Praxel;

/// <summary>
/// Calls once when all events have come that it waits for, each as often as it was asked for. Offered to programs that build on this one.
/// </summary>
public class EventSync
{
    private readonly Dictionary<string, int> _waitingEvents = [];
    private Action? _callback;

    public EventSync AddEvent(string eventName, int count = 1)
    {
        if (count > 0) _waitingEvents[eventName] = _waitingEvents.GetValueOrDefault(eventName) + count;
        return this;
    }

    /// <summary>Events that nothing waits for change nothing.</summary>
    public EventSync EventHappened(string eventName)
    {
        if (!_waitingEvents.TryGetValue(eventName, out int count)) return this;
        if (count > 1)
        {
            _waitingEvents[eventName] = count - 1;
            return this;
        }

        _waitingEvents.Remove(eventName);
        if (_waitingEvents.Count > 0) return this;
        // The callback may set another one, for the next events.
        Action? callback = _callback;
        _callback = null;
        try
        {
            callback?.Invoke();
        }
        catch
        {
            _callback ??= callback;
            throw;
        }

        return this;
    }

    /// <summary>Sets the callback. It isn't called for events that have all come before.</summary>
    public EventSync SetCallback(Action? callback)
    {
        _callback = callback;
        return this;
    }
}
