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

    public CollectionFilter(IBindableCollection? collection_, Func<T, bool> filter_)
    {
        ArgumentNullException.ThrowIfNull(filter_);
        _filter = filter_;
        _items = new List<T>(collection_?.Count ?? 0);
        if (collection_ is null) return;
        foreach (object? item in collection_) MaybeAdd((T)item!);
        collection_.OnAdd?.Add<T>(MaybeAdd);
        collection_.OnRemove?.Add<T>(MaybeRemove);
    }

    public override int Count => _items.Count;

    public virtual WeakEvent OnAdd => _onAdd ??= new WeakEvent();

    public virtual WeakEvent OnRemove => _onRemove ??= new WeakEvent();

    public virtual WeakEvent OnChange { get => _onChange ??= new WeakEvent(); set => _onChange = value; }

    /// <summary>Takes the item if it passes the filter.</summary>
    public void MaybeAdd(T item_)
    {
        if (!_filter(item_)) return;
        _items.Add(item_);
        _onAdd?.Invoke(Boxed.Of(item_));
        _onChange?.Invoke();
    }

    /// <summary>Gives up the first item that equals this one, if there is one.</summary>
    public void MaybeRemove(T item_)
    {
        if (!_items.Remove(item_)) return;
        _onRemove?.Invoke(Boxed.Of(item_));
        _onChange?.Invoke();
    }

    public virtual void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);

    protected override T GetItem(int index_) => _items[index_];
}

public class CollectionFilter(IBindableCollection? collection_, Func<object?, bool> filter_)
    : CollectionFilter<object?>(collection_, filter_);
