using System;
using CV.Core;

namespace CV.Praxel;

/// <summary>
/// A native value whose parts scripts also read, write and watch one at a time. Writing a part writes the whole, so that listeners of both
/// hear of it.
/// </summary>
public abstract class PartedGetterSetter<T>(Func<T> get, Action<T> set, string? scope, bool strictSet)
    : GetterSetter<T>(get, set, scope, strictSet), IScriptInspectable
{
    protected static readonly ScriptMembers CommonMembers = new ScriptMembers<PartedGetterSetter<T>>()
        .Value("on_change", it => it.OnChange)
        .Value("scope", it => it.Scope);

    private object?[]? _parts;

    protected abstract ScriptMembers Members { get; }

    /// <summary>The parts that were asked for so far.</summary>
    protected ReadOnlySpan<object?> Parts => _parts;

    public bool ScriptTryGet(object? key, out object? result) =>
        Members.TryGet(this, ref _parts, key, out result) || TryGet(key, out result);

    /// <summary>Answers keys that name no part.</summary>
    protected virtual bool TryGet(object? key, out object? result)
    {
        result = null;
        return false;
    }

    protected GetterSetter<float> Part(Func<T, float> get, Func<T, float, T> with) =>
        new(() => get(Get()), part => Set(with(Get(), part)), Scope, IsStrict);
}
