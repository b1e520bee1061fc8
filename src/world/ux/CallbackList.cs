using System;
using System.Collections.Generic;

namespace CV.Praxel;

/// <summary>
/// Callbacks in the order in which they were added. Thousands of them can come and go, also out of one another: one that is removed isn't
/// called any more, and one that is added waits for the next call.
/// </summary>
internal sealed class CallbackList
{
    /// <summary>Removed callbacks leave a gap. Equal ones know the place of the one before.</summary>
    private readonly List<(Action? Action, int Equal)> _entries = [];

    private readonly Dictionary<Action, int> _places = [];
    private int _gaps;
    private int _running;

    public int Count => _entries.Count - _gaps;

    public void Add(Action? action)
    {
        if (action is null) return;
        _entries.Add((action, _places.GetValueOrDefault(action, -1)));
        _places[action] = _entries.Count - 1;
    }

    /// <summary>Removes the latest one that equals it.</summary>
    public void Remove(Action? action)
    {
        if (action is null || !_places.TryGetValue(action, out int place)) return;
        int equal = _entries[place].Equal;
        if (equal < 0) _places.Remove(action);
        else _places[action] = equal;
        _entries[place] = default;
        _gaps++;
        Close();
    }

    public void Invoke()
    {
        _running++;
        try
        {
            for (int i = 0, count = _entries.Count; i < count; i++) _entries[i].Action?.Invoke();
        }
        finally
        {
            _running--;
            Close();
        }
    }

    private void Close()
    {
        if (_running > 0 || _gaps <= _entries.Count / 2) return;
        _entries.RemoveAll(static entry => entry.Action is null);
        _places.Clear();
        _gaps = 0;
        for (int i = 0; i < _entries.Count; i++)
        {
            Action action = _entries[i].Action!;
            _entries[i] = (action, _places.GetValueOrDefault(action, -1));
            _places[action] = i;
        }
    }
}
