using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>
/// The items of a collection that passed a filter when they were added, in the order in which they came. The view follows what its source
/// adds and removes; nothing else that happens there reaches it.
/// </summary>
public class CollectionFilter<T> : BaseList<T>, IBindableCollection
{
    private readonly List<T> _items;
    private readonly Func<T, bool> _filter;
    private WeakEvent? _onAdd;
    private WeakEvent? _onRemove;
    private WeakEvent? _onChange;

    public CollectionFilter(IBindableCollection? collection, Func<T, bool> filter_)
    {
        ArgumentNullException.ThrowIfNull(filter_);
        _filter = filter_;
        _items = new List<T>(collection?.Count ?? 0);
        if (collection is null) return;
        foreach (object? item in collection) MaybeAdd((T)item!);
        collection.OnAdd?.Add<T>(MaybeAdd);
        collection.OnRemove?.Add<T>(MaybeRemove);
    }

    public override int Count => _items.Count;

    public virtual WeakEvent OnAdd => _onAdd ??= new WeakEvent();

    public virtual WeakEvent OnRemove => _onRemove ??= new WeakEvent();

    public virtual WeakEvent OnChange { get => _onChange ??= new WeakEvent(); set => _onChange = value; }

    /// <summary>Takes the item if it passes the filter.</summary>
    public void MaybeAdd(T item)
    {
        if (!_filter(item)) return;
        _items.Add(item);
        _onAdd?.Invoke(Boxed.Of(item));
        _onChange?.Invoke();
    }

    /// <summary>Gives up the first item that equals this one, if there is one.</summary>
    public void MaybeRemove(T item)
    {
        if (!_items.Remove(item)) return;
        _onRemove?.Invoke(Boxed.Of(item));
        _onChange?.Invoke();
    }

    public virtual void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    protected override T GetItem(int index) => _items[index];
}

public class CollectionFilter(IBindableCollection? collection, Func<object?, bool> filter)
    : CollectionFilter<object?>(collection, filter);
