using System;
using System.Collections.Generic;
using System.Reflection;

namespace Stage;

/// <summary>Calls of components' methods that are due later, once or again and again, in the order in which they were asked for.</summary>
internal sealed class TimedCalls
{
    private readonly List<TimedCall> _calls = [];

    public void Add(ScriptBehaviour owner, string method, float delay, float? interval)
    {
        if (!owner.IsAlive) return;
        if (Array.Find(Messages.Find(owner.GetType(), method, isOwn: true), static found => found.GetParameters().Length == 0) is { } found)
            _calls.Add(new TimedCall(owner, found, Delay.Scaled(delay), interval, Time.Frame));
        else
            Log.Error($"'{owner.GetType().Name}' has no method '{method}' to call without an argument.");
    }

    public bool Has(ScriptBehaviour owner, string? method) => _calls.Exists(call => call.Is(owner, method));

    public void Cancel(ScriptBehaviour owner, string? method)
    {
        foreach (TimedCall call in _calls)
        {
            if (call.Is(owner, method)) call.IsOver = true;
        }
    }

    public void Run()
    {
        for (int i = 0, count = _calls.Count; i < count; i++) _calls[i].RunIfDue();
        _calls.RemoveAll(static call => call.IsOver);
    }

    private sealed class TimedCall(ScriptBehaviour owner, MethodInfo method, Delay delay, float? interval, long began)
    {
        /// <summary>Methods with a result can't be called as an action.</summary>
        private readonly Action _call = method.ReturnType == typeof(void)
            ? method.CreateDelegate<Action>(owner)
            : () => method.Invoke(owner, BindingFlags.DoNotWrapExceptions, null, null, null);

        private Delay _delay = delay;

        public bool IsOver { get; set; }

        public bool Is(ScriptBehaviour component, string? name) =>
            !IsOver && ReferenceEquals(owner, component) && (name is null || method.Name == name);

        public void RunIfDue()
        {
            if (!owner.IsAlive) IsOver = true;
            if (IsOver || Time.Frame == began || !_delay.IsOver) return;
            if (interval is { } seconds) _delay = _delay.Next(seconds);
            else IsOver = true;
            Guarded.Run(_call);
        }
    }
}
