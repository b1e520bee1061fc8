using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A collection that knows the dictionary in which it stands, and takes itself out of it.</summary>
public class RemovableValueCollection<T>(IDictionary<T, ValueCollection> dictionary_, T id_) : ValueCollection, IDelayedRemovable
    where T : notnull
{
    private IDictionary<T, ValueCollection>? _dictionary = dictionary_;

    /// <summary>Happens at once, also when a time or a delay is given.</summary>
    public virtual void Remove(IScriptInspectable? context_, DateTime? specificTime_, TimeSpan? delay_)
    {
        _dictionary?.Remove(id_);
        _dictionary = null;
    }
}

/// <summary>A removable collection that is also a value, like a <see cref="GettableValueCollection"/>.</summary>
public class RemovableGettableValueCollection<T>(IDictionary<T, ValueCollection> dictionary_, T id_)
    : RemovableValueCollection<T>(dictionary_, id_), IGettable where T : notnull
{
    public virtual object? Get() => Evaluate();

    public override string ToString() => this.UnwrapGettable()?.ToString() ?? "<null>";

    protected override bool TryGet(object? key_, out object? result_) =>
        base.TryGet(key_, out result_) || Get().ScriptTryGet(key_, out result_);
}

public static class RemovableValueCollection
{
    /// <summary>Doesn't put the collection into the dictionary.</summary>
    public static RemovableValueCollection<T> Create<T>(IDictionary<T, ValueCollection> dictionary_, T id_, bool gettable_)
        where T : notnull =>
        gettable_ ? new RemovableGettableValueCollection<T>(dictionary_, id_) : new RemovableValueCollection<T>(dictionary_, id_);
}
