using System;

namespace CV.Core;

/// <summary>
/// Runs an action on every change of a bindable, for as long as its owner holds it. An action that fails is logged and never runs again.
/// </summary>
public class Binding
{
    private WeakRef<IBindable>? _bindable;
    private Action? _onChange;

    public Binding(IBindable bindable_, Action onChange_, bool immediate = true)
    {
        ArgumentNullException.ThrowIfNull(bindable_);
        ArgumentNullException.ThrowIfNull(onChange_);
        _bindable = WeakRef.Create(bindable_);
        _onChange = onChange_;
        if (immediate) OnChange();
        if (_onChange is not null) bindable_.OnChange?.Add(OnChange);
    }

    public bool IsBound => _bindable?.Target?.OnChange is not null;

    /// <summary>Whether it runs that action on changes of that bindable.</summary>
    public bool Binds(IBindable bindable, Action onChange) => _onChange == onChange && ReferenceEquals(_bindable?.Target, bindable);

    public void Unbind()
    {
        if (_bindable?.Target is { OnChange: not null } bindable) bindable.OnChange -= OnChange;
        _bindable = null;
        _onChange = null;
    }

    private void OnChange()
    {
        try
        {
            _onChange?.Invoke();
        }
        catch (Exception error)
        {
            Unbind();
            Stage.Log.Exception(error);
        }
    }
}

public static class BindingHelperExtensions
{
    /// <summary>Null when there is nothing to bind. The binding works only while the caller holds it.</summary>
    public static Binding? Bind(this IBindable? bindable, Action? onChange, bool immediate = true) =>
        bindable is null || onChange is null ? null : new Binding(bindable, onChange, immediate);
}
