using System;
using System.Diagnostics.CodeAnalysis;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// Stands before a value that may lose its ground, such as a property of an engine object that may be gone. While the check fails it
/// reads the default, drops what is written, can't be watched and shows scripts nothing.
/// </summary>
public class CheckedValue<T> : IScoped, IValue<T>, IValue, IBindable, IScriptInspectable
{
    private readonly Func<bool> _check;
    private readonly IValue<T> _value;
    private readonly IBindable? _bindable;
    private readonly IScoped? _scoped;
    private readonly T _default;
    private string? _cachedScope;

    public CheckedValue(Func<bool> check_, IValue<T> value_, T default_)
    {
        ArgumentNullException.ThrowIfNull(check_);
        ArgumentNullException.ThrowIfNull(value_);
        _check = check_;
        _value = value_;
        _bindable = value_ as IBindable;
        _scoped = value_ as IScoped;
        _default = default_;
    }

    /// <summary>The last scope that was seen stays readable.</summary>
    public string? Scope
    {
        get => _scoped is not null && _check() ? _cachedScope = _scoped.Scope : _cachedScope;
        set
        {
            if (_scoped is not null && _check()) _cachedScope = _scoped.Scope = value;
        }
    }

    [MaybeNull]
    public WeakEvent OnChange
    {
        get => Checked?.OnChange;
        set
        {
            if (Checked is { } bindable) bindable.OnChange = value;
        }
    }

    private IBindable? Checked => _bindable is not null && _check() ? _bindable : null;

    public T Get() => _check() ? _value.Get() : _default;

    object? IGettable.Get() => Boxed.Of(Get());

    public void Set(T value_)
    {
        if (_check()) _value.Set(value_);
    }

    void ISettable.Set(object? value_) => Set(ScriptConvert.Convert<T>(value_));

    public void AddDependency(IBindable? value_) => Checked?.AddDependency(value_);

    public void RemoveDependency(IBindable? value_) => Checked?.RemoveDependency(value_);

    public bool ScriptTryGet(object? key_, out object? result_)
    {
        result_ = null;
        return _check() && ((object)_value).ScriptTryGet(key_, out result_);
    }
}
