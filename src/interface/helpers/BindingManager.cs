using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Praxel;

/// <summary>The subscriptions of a dialog or widget, which are released together.</summary>
public class BindingManager
{
    private readonly List<Binding> _bindings = [];

    /// <summary>Calls on every change. The same callback listens to a bindable only once.</summary>
    /// <param name="immediate_">Whether it is also called now.</param>
    public void Bind(IBindable? bindable_, Action? callback_, bool immediate_ = true)
    {
        if (bindable_ is null || callback_ is null) return;
        Unbind(bindable_, callback_);
        _bindings.Add(new Binding(bindable_, callback_, immediate_));
    }

    /// <summary>Ends a subscription, also one that was made without a manager.</summary>
    public void Unbind(IBindable? bindable_, Action? callback_)
    {
        if (bindable_ is null || callback_ is null) return;
        bindable_.OnChange?.Remove(callback_);
        foreach (Binding binding in _bindings)
        {
            if (binding.Binds(bindable_, callback_)) binding.Unbind();
        }

        // With those whose bindable has gone.
        _bindings.RemoveAll(static binding => !binding.IsBound);
    }

    /// <summary>Puts another bindable into the caller's variable, and listens to that.</summary>
    public void ReassignBind<T>(ref T? bindable_, T? newBindable_, Action? callback_, bool immediate_ = true) where T : class, IBindable
    {
        Unbind(bindable_, callback_);
        bindable_ = newBindable_;
        Bind(newBindable_, callback_, immediate_);
    }

    public void UnbindAll()
    {
        foreach (Binding binding in _bindings) binding.Unbind();
        _bindings.Clear();
    }
}
