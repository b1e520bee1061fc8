using System;
using System.Diagnostics.CodeAnalysis;
using CV.Core;
using Stage;

namespace CV.Ivra;

/// <summary>
/// Stands before a value that may lose its ground, such as a property of an engine object that may be gone. While the check fails it
/// reads the default, drops what is written, can't be watched and shows scripts nothing.
/// </summary>
public class CheckedValue<T> : IScoped, IValue<T>, IValue, IBindable, IScriptInspectable, IGrounded
{
    private static readonly Func<bool> _never = static () => false;

    private readonly IValue<T> _value;
    private readonly EngineObject? _owner;
    private readonly Func<bool> _check;
    private readonly T _default;
    private string? _cachedScope;

    public CheckedValue(Func<bool> check_, IValue<T> value_, T fallback)
    {
        ArgumentNullException.ThrowIfNull(check_);
        ArgumentNullException.ThrowIfNull(value_);
        (_check, _value, _default) = (check_, value_, fallback);
    }

    /// <summary>The value has its ground as long as an engine object lives; without one it never had any.</summary>
    public CheckedValue(EngineObject? owner, IValue<T> value) : this(_never, value, default!) => _owner = owner;

    /// <summary>The last scope that was seen stays readable.</summary>
    public string? Scope
    {
        get => _value is IScoped scoped && Holds ? _cachedScope = scoped.Scope : _cachedScope;
        set
        {
            if (_value is IScoped scoped && Holds) _cachedScope = scoped.Scope = value;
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

    public bool Holds => _owner is null ? _check() : _owner.IsAlive;

    private IBindable? Checked => _value is IBindable bindable && Holds ? bindable : null;

    public T Get() => Holds ? _value.Get() : _default;

    object? IGettable.Get() => Boxed.Of(Get());

    public void Set(T value)
    {
        if (Holds) _value.Set(value);
    }

    void ISettable.Set(object? value) => Set(ScriptConvert.Convert<T>(value));

    public void AddDependency(IBindable? value) => Checked?.AddDependency(value);

    public void RemoveDependency(IBindable? value) => Checked?.RemoveDependency(value);

    public bool ScriptTryGet(object? key, out object? result)
    {
        result = null;
        return Holds && ((object)_value).ScriptTryGet(key, out result);
    }

    public override string? ToString() => this.UnwrapGettable()?.ToString();
}

/// <summary>A value that can lose its ground, or a view. From then on it drops what is written.</summary>
internal interface IGrounded
{
    bool Holds { get; }
}
