/*
 * Looks the name up in the context at each read or, with the Cache option, keeps the converted
 * value until the watched one reports a change. Value and AsBindable share that cache through
 * Refresh, and MarkDirty makes the next read of either renew it. RawValue and SetValue bypass it.
 */
using System;

namespace CV.Core;

/// <summary>Reads and writes the value behind a reference.</summary>
internal sealed class ScriptRefReader<T>(object? context, string name, Func<object?, T?>? convert, ScriptRef.Options options)
    : IScriptRef<T>
{
    private readonly bool _caches = options.HasFlag(ScriptRef.Options.Cache);
    private bool _isDirty = true;
    private T? _cachedValue;
    private IBindable? _cachedBindable;

    public T? Value
    {
        get
        {
            if (!_caches) return Read(RawValue);
            Refresh();
            return _cachedValue;
        }
    }

    public IBindable? AsBindable
    {
        get
        {
            if (!_caches) return RawValue as IBindable;
            Refresh();
            return _cachedBindable;
        }
    }

    public object? RawValue => context.ScriptGet(name);

    public void SetValue(T? value)
    {
        // The name isn't bound anew: the value found under it has to accept the new one, so a
        // plain value or null raises.
        switch (RawValue)
        {
            case ISettable<T?> settable: settable.Set(value); break;
            case ISettable settable: settable.Set(value); break;
            default: throw new InvalidOperationException("Referenced variable is not settable.");
        }
    }

    private T? Read(object? value) => convert is not null ? convert(value) : ScriptConvert.ConvertOrDefault<T>(value);

    /// <summary>The first value that can be watched is the one that is watched for good.</summary>
    private void Refresh()
    {
        if (!_isDirty) return;
        object? value = RawValue;
        _cachedValue = Read(value);
        // A value without an OnChange is read once and then stays, and AsBindable gives null for
        // it.
        if (_cachedBindable is null && value is IBindable { OnChange: { } onChange } bindable)
        {
            _cachedBindable = bindable;
            onChange.Add(MarkDirty);
        }
        // Comes last, so a conversion that raises is tried again at the next read.
        _isDirty = false;
    }

    private void MarkDirty() => _isDirty = true;
}
