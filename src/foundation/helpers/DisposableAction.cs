using System;

namespace CV.Core;

/// <summary>Runs its action at every <see cref="Dispose"/>, so that one shared instance can end many scopes.</summary>
public class DisposableAction(Action? action_) : IDisposable
{
    private readonly Action? _action = action_;

    public void Dispose() => _action?.Invoke();
}
