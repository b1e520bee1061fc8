using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Praxel;

/// <summary>The subscriptions of a dialog or widget, which are released together.</summary>
public class BindingManager
{
    private readonly List<Binding> _bindings = [];

    /// <summary>Calls on every change. The same callback listens to a bindable only once.</summary>
    /// <param name="immediate">Whether it is also called now.</param>
    public void Bind(IBindable? bindable, Action? callback, bool immediate = true)
    {
        if (bindable is null || callback is null) return;
        Unbind(bindable, callback);
        _bindings.Add(new Binding(bindable, callback, immediate));
    }

    /// <summary>Ends a subscription, also one that was made without a manager.</summary>
    public void Unbind(IBindable? bindable, Action? callback)
    {
        if (bindable is null || callback is null) return;
        bindable.OnChange?.Remove(callback);
        foreach (Binding binding in _bindings)
        {
            if (binding.Binds(bindable, callback)) binding.Unbind();
        }

        // With those whose bindable has gone.
        _bindings.RemoveAll(static binding => !binding.IsBound);
    }

    /// <summary>Puts another bindable into the caller's variable, and listens to that.</summary>
    public void ReassignBind<T>(ref T? bindable, T? newBindable, Action? callback, bool immediate = true) where T : class, IBindable
    {
        Unbind(bindable, callback);
        bindable = newBindable;
        Bind(newBindable, callback, immediate);
    }

    public void UnbindAll()
    {
        foreach (Binding binding in _bindings) binding.Unbind();
        _bindings.Clear();
    }
}
