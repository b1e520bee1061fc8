using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// Runs each registered action once when it fires. It is empty again before the first of them runs, so it can serve many times.
/// </summary>
public class CallbackToken : ICallbackToken, IDisposable
{
    private Action? _invokeAction;

    /// <summary>Fires, and drops what was registered meanwhile.</summary>
    public virtual void Dispose()
    {
        Invoke();
        _invokeAction = null;
    }

    public virtual void Invoke()
    {
        Action? actions = _invokeAction;
        _invokeAction = null;
        actions?.Invoke();
    }

    public virtual void OnInvoke(ICallbackOperation callback) => OnInvoke(callback, null);

    /// <summary>When the cancel token fires first, the operation is withdrawn.</summary>
    public void OnInvoke(ICallbackOperation callback_, CallbackToken? cancel)
    {
        ArgumentNullException.ThrowIfNull(callback_);
        OnInvoke(callback_.Execute, cancel);
    }

    /// <summary>When the cancel token fires first, the action is withdrawn: the latest one that equals it.</summary>
    public virtual void OnInvoke(Action onInvoke, CallbackToken? cancel_ = null)
    {
        if (cancel_ == this) throw new ArgumentException("cancel_ == this");
        _invokeAction += onInvoke;
        cancel_?.OnInvoke(() => _invokeAction -= onInvoke);
    }

    /// <summary>Tokens under text ids: all tokens of an id fire together.</summary>
    public class Registry
    {
        private readonly Dictionary<string, LinkedList<CallbackToken>> _tokens = [];

        /// <summary>The token leaves the group when the removal token fires.</summary>
        public void Register(string id_, CallbackToken token, CallbackToken? removalToken)
        {
            ArgumentNullException.ThrowIfNull(id_);
            if (!_tokens.TryGetValue(id_, out LinkedList<CallbackToken>? tokens)) _tokens[id_] = tokens = [];
            tokens.AddLast(token, removalToken);
        }

        /// <summary>Fires the tokens of one id, or of all ids, and forgets them.</summary>
        public void Invoke(string? id)
        {
            if (id is null)
            {
                _tokens.Keys.SafeForEach(Invoke);
            }
            else if (_tokens.TryGetValue(id, out LinkedList<CallbackToken>? tokens))
            {
                tokens.SafeForEach(static token => token.Invoke());
                _tokens.Remove(id);
            }
        }
    }
}

/// <summary>An action that is an object, so that it can be compared, inspected and saved.</summary>
public interface ICallbackOperation
{
    void Execute();

    /// <summary>True while executing would still have an effect.</summary>
    bool IsValid();
}

/// <summary>The end of a lifetime. The operations registered with it run when it comes.</summary>
public interface ICallbackToken
{
    void Invoke();

    void OnInvoke(ICallbackOperation callback);
}
