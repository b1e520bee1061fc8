using System;
using CV.Core;

namespace CV.Praxel;

/// <summary>
/// A native value whose parts scripts also read, write and watch one at a time. Writing a part writes the whole, so that listeners of both
/// hear of it.
/// </summary>
public abstract class PartedGetterSetter<T>(Func<T> get_, Action<T> set_, string? scope_, bool strictSet_)
    : GetterSetter<T>(get_, set_, scope_, strictSet_), IScriptInspectable
{
    protected static readonly ScriptMembers CommonMembers = new ScriptMembers<PartedGetterSetter<T>>()
        .Value("on_change", it => it.OnChange)
        .Value("scope", it => it.Scope);

    private object?[]? _parts;

    protected abstract ScriptMembers Members { get; }

    /// <summary>The parts that were asked for so far.</summary>
    protected ReadOnlySpan<object?> Parts => _parts;

    public bool ScriptTryGet(object? key_, out object? result_) =>
        Members.TryGet(this, ref _parts, key_, out result_) || TryGet(key_, out result_);

    /// <summary>Answers keys that name no part.</summary>
    protected virtual bool TryGet(object? key_, out object? result_)
    {
        result_ = null;
        return false;
    }

    protected GetterSetter<float> Part(Func<T, float> get_, Func<T, float, T> with_) =>
        new(() => get_(Get()), part => Set(with_(Get(), part)), Scope, IsStrict);
}
