using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A place in a list or a map as a value of its own, which scripts read, set and watch. It also changes when what is there does.
/// </summary>
public abstract class ContentValue : IBindableValue, IDelayedRemovable, IScriptInspectable
{
    private WeakEvent? _followed;

    public virtual WeakEvent OnChange { get; set; } = new();

    /// <summary>The owner's, which alone can change it.</summary>
    public virtual string? Scope { get => Owner.Scope; set => throw new NotSupportedException(); }

    protected abstract IScoped Owner { get; }

    public abstract object? Get();

    public abstract void Set(object? value);

    public virtual void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    public abstract void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay);

    public virtual bool ScriptTryGet(object? key, out object? result) => Get().ScriptTryGet(key, out result);

    public override string ToString() => this.UnwrapGettable()?.ToString() ?? "<null>";

    /// <summary>Tells that something else is in this place now.</summary>
    internal void Notify(object? content)
    {
        Follow(content);
        OnChange.Invoke();
    }

    /// <summary>The content may come without a notification: then it is equal to what was there.</summary>
    internal void Follow(object? content)
    {
        _followed?.Remove(OnChange);
        _followed = (content as IBindable)?.OnChange;
        _followed?.Add(OnChange);
    }
}
