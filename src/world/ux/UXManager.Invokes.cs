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

    public void RegisterInvokable(InvokableKey key_, Action<object?[]?>? action_)
    {
        if (action_ is null) _registeredInvokables.Remove(key_);
        else _registeredInvokables[key_] = action_;
    }

    public void UnregisterInvokable(InvokableKey key_) => _registeredInvokables.Remove(key_);

    public bool AnyInvokesScheduled(InvokableKey key_) => _scheduledInvokes.ContainsKey(key_);

    /// <summary>Calls an operation at a time, or at once where that is over. A game that stands still holds the others back.</summary>
    public void ScheduleInvoke(DateTime callAt_, InvokableKey key_, object?[]? parameters_)
    {
        if (!_registeredInvokables.TryGetValue(key_, out Action<object?[]?>? invokable)) return;
        if (callAt_ <= Now)
        {
            invokable(parameters_);
            return;
        }

        WaitTask task = WaitTask.Get("UXManager.ScheduleInvoke");
        task.Until = () => Now >= callAt_;
        task.OnComplete = () =>
        {
            // The function may ask whether more calls are to come: this one no longer counts.
            Forget(key_, task);
            invokable(parameters_);
        };
        task.ResetToken.OnInvoke(() => Forget(key_, task));
        _scheduledInvokes.GetOrCreate(key_).Add(task);
        _asyncTaskManager.Add(task);
    }

    public void CancelAllInvokes(InvokableKey key_)
    {
        if (!_scheduledInvokes.Remove(key_, out List<ITask>? tasks)) return;
        foreach (ITask task in tasks) task.Cancel();
    }

    private void Forget(InvokableKey key, ITask task)
    {
        if (_scheduledInvokes.TryGetValue(key, out List<ITask>? tasks) && tasks.Remove(task) && tasks.Count == 0) _scheduledInvokes.Remove(key);
    }
}
