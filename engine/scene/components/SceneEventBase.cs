using System.Collections.Generic;

namespace Stage;

/// <summary>
/// What events of components have in common: listeners from data files run first and stay when the others are removed. Only a
/// new event object drops both.
/// </summary>
[Authored]
public abstract class SceneEventBase
{
    /// <summary>In the order in which they run.</summary>
    [Authored]
    public List<AuthoredListener> Authored { get; private set; } = [];

    /// <summary>Takes away what was added in code.</summary>
    public abstract void RemoveAll();

    private protected void RaiseAuthored(object? argument, bool hasArgument)
    {
        foreach (AuthoredListener listener in Authored)
        {
            if (!listener.Enabled || listener.Target == null) continue;
            if (listener.HasArgument) Messages.Call(listener.Target, listener.Method, listener.Argument, true);
            else Messages.Call(listener.Target, listener.Method, argument, hasArgument);
        }
    }
}
