using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <remarks>Calls that are due at a moment of game time.</remarks>
public partial class UXManager
{
    private readonly Dictionary<InvokableKey, Action<object?[]?>> _registeredInvokables = [];
    private readonly Dictionary<InvokableKey, List<ITask>> _scheduledInvokes = [];
    private InvokableKey _nextInvokableKey = InvokableKey.GenerateTimeBasedKey();

    public InvokableKey GenerateInvokableKey()
    {
        InvokableKey key = _nextInvokableKey;
        _nextInvokableKey = key.Next();
        return key;
    }

    public void RegisterInvokable(InvokableKey key, Action<object?[]?>? action)
    {
        if (action is null) _registeredInvokables.Remove(key);
        else _registeredInvokables[key] = action;
    }

    public void UnregisterInvokable(InvokableKey key) => _registeredInvokables.Remove(key);

    public bool AnyInvokesScheduled(InvokableKey key) => _scheduledInvokes.ContainsKey(key);

    /// <summary>Calls an operation at a time, or at once where that is over. A game that stands still holds the others back.</summary>
    public void ScheduleInvoke(DateTime callAt, InvokableKey key, object?[]? parameters)
    {
        if (!_registeredInvokables.TryGetValue(key, out Action<object?[]?>? invokable)) return;
        if (callAt <= Now)
        {
            invokable(parameters);
            return;
        }

        WaitTask task = WaitTask.Get("UXManager.ScheduleInvoke");
        task.Until = () => Now >= callAt;
        task.OnComplete = () =>
        {
            // The function may ask whether more calls are to come: this one no longer counts.
            Forget(key, task);
            invokable(parameters);
        };
        task.ResetToken.OnInvoke(() => Forget(key, task));
        _scheduledInvokes.GetOrCreate(key).Add(task);
        _asyncTaskManager.Add(task);
    }

    public void CancelAllInvokes(InvokableKey key)
    {
        if (!_scheduledInvokes.Remove(key, out List<ITask>? tasks)) return;
        foreach (ITask task in tasks) task.Cancel();
    }

    private void Forget(InvokableKey key, ITask task)
    {
        if (_scheduledInvokes.TryGetValue(key, out List<ITask>? tasks) && tasks.Remove(task) && tasks.Count == 0) _scheduledInvokes.Remove(key);
    }
}
