using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// Runs each registered action once when it fires. It is empty again before the first of them runs, so it can serve many times.
/// </summary>
public class CallbackToken : ICallbackToken, IDisposable
{
    private List<Action> _invokeAction = [];

    public void OnInvoke(Action onInvoke_) => _invokeAction.Add(onInvoke_);

    public virtual void OnInvoke(ICallbackOperation callback_) => OnInvoke(callback_.Execute);

    public virtual void Invoke()
    {
        List<Action> actions = _invokeAction;
        _invokeAction = [];
        foreach (Action action in actions) action();
    }

    /// <summary>Fires, and drops what was registered meanwhile.</summary>
    public virtual void Dispose()
    {
        Invoke();
        _invokeAction.Clear();
    }
}
