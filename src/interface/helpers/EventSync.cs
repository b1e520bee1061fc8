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

    public EventSync AddEvent(string eventName_, int count_ = 1)
    {
        if (count_ > 0) _waitingEvents[eventName_] = _waitingEvents.GetValueOrDefault(eventName_) + count_;
        return this;
    }

    /// <summary>Events that nothing waits for change nothing.</summary>
    public EventSync EventHappened(string eventName_)
    {
        if (!_waitingEvents.TryGetValue(eventName_, out int count)) return this;
        if (count > 1)
        {
            _waitingEvents[eventName_] = count - 1;
            return this;
        }

        _waitingEvents.Remove(eventName_);
        if (_waitingEvents.Count > 0) return this;
        _callback?.Invoke();
        _callback = null;
        return this;
    }

    /// <summary>Sets the callback. It isn't called for events that have all come before.</summary>
    public EventSync SetCallback(Action? callback_)
    {
        _callback = callback_;
        return this;
    }
}
