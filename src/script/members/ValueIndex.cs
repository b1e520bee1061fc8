using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// Values whose names come from content, such as the parameters of an animator. Whether a name exists is asked at every lookup; its value
/// is made at the first one and kept.
/// </summary>
public class ValueIndex<T> : IScriptInspectable
{
    private readonly Func<string, bool> _exists;
    private readonly Func<string, IValue<T>> _create;
    private Dictionary<string, IValue<T>>? _cache;

    public ValueIndex(Func<string, bool> exists_, Func<string, IValue<T>> create_)
    {
        ArgumentNullException.ThrowIfNull(exists_);
        ArgumentNullException.ThrowIfNull(create_);
        (_exists, _create) = (exists_, create_);
    }

    public ValueIndex(Func<string, bool> exists, Func<string, T> get_, Action<string, T> set_, bool strictSet = true)
        : this(exists, name => new GetterSetter<T>(() => get_(name), value => set_(name, value), "UX", strictSet))
    {
        ArgumentNullException.ThrowIfNull(get_);
        ArgumentNullException.ThrowIfNull(set_);
    }

    public bool ScriptTryGet(object? key, out object? result)
    {
        result = null;
        if (!ScriptConvert.TryConvert(key, out string? name) || name is null || !_exists(name)) return false;
        result = (_cache ??= []).GetOrCreate(name, _create);
        return true;
    }
}
