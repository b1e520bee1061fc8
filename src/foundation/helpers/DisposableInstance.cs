using System;

namespace CV.Core;

/// <summary>A value together with the action that releases it. A copy would release it again.</summary>
public struct DisposableInstance<T>(T instance, Action<T>? dispose) : IDisposable
{
    private T _instance = instance;
    private readonly Action<T>? _dispose = dispose;

    public readonly T Instance => _instance;

    public void Dispose()
    {
        T instance = _instance;
        _instance = default!;
        _dispose?.Invoke(instance);
    }

    public static implicit operator T(DisposableInstance<T> disposable) => disposable._instance;
}

/// <summary>A value together with the action that releases it, and a context that the action needs beside the value.</summary>
public struct DisposableInstance<T, P>(P param, T instance, Action<P, T>? dispose) : IDisposable
{
    private readonly P _param = param;
    private T _instance = instance;
    private readonly Action<P, T>? _dispose = dispose;

    public readonly T Instance => _instance;

    void IDisposable.Dispose()
    {
        T instance = _instance;
        _instance = default!;
        _dispose?.Invoke(_param, instance);
    }

    public static implicit operator T(DisposableInstance<T, P> disposable) => disposable._instance;
}

/// <summary>Runs its action at every <see cref="Dispose"/>, so that one shared instance can end many scopes.</summary>
public class DisposableAction(Action? action) : IDisposable
{
    private readonly Action? _action = action;

    public void Dispose() => _action?.Invoke();
}
