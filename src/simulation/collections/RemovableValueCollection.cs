using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A collection that knows the dictionary in which it stands, and takes itself out of it.</summary>
public class RemovableValueCollection<T>(IDictionary<T, ValueCollection> dictionary, T id) : ValueCollection, IDelayedRemovable
    where T : notnull
{
    private IDictionary<T, ValueCollection>? _dictionary = dictionary;

    /// <summary>Happens at once, also when a time or a delay is given.</summary>
    public virtual void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay)
    {
        if (_dictionary is not null) Retire();
        _dictionary?.Remove(id);
        _dictionary = null;
    }
}

/// <summary>A removable collection that is also a value, like a <see cref="GettableValueCollection"/>.</summary>
public class RemovableGettableValueCollection<T>(IDictionary<T, ValueCollection> dictionary, T id)
    : RemovableValueCollection<T>(dictionary, id), IGettable where T : notnull
{
    public virtual object? Get() => Evaluate();

    public override string ToString() => this.UnwrapGettable()?.ToString() ?? "<null>";

    protected override bool TryGet(object? key, out object? result) =>
        base.TryGet(key, out result) || Get().ScriptTryGet(key, out result);
}

public static class RemovableValueCollection
{
    /// <summary>Doesn't put the collection into the dictionary.</summary>
    public static RemovableValueCollection<T> Create<T>(IDictionary<T, ValueCollection> dictionary, T id, bool gettable)
        where T : notnull =>
        gettable ? new RemovableGettableValueCollection<T>(dictionary, id) : new RemovableValueCollection<T>(dictionary, id);
}
