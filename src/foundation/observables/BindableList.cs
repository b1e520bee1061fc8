using System.Collections.Generic;

namespace CV.Core.Collections;

/// <summary>A list that can be watched.</summary>
public class BindableList<T> : WrappedList<T>, IBindableCollection
{
    private WeakEvent? _onChange;
    private WeakEvent? _onAdd;
    private WeakEvent? _onRemove;

    public BindableList()
    {
    }

    public BindableList(int capacity) : base(capacity)
    {
    }

    public BindableList(IEnumerable<T> items) : base(items)
    {
    }

    public virtual WeakEvent OnChange { get => _onChange ??= new WeakEvent(); set => _onChange = value; }

    public virtual WeakEvent OnAdd => _onAdd ??= new WeakEvent();

    /// <summary>
    /// Raised before the value goes; by <see cref="Remove"/> after it. Handlers must not change the list while it is being cleared.
    /// </summary>
    public virtual WeakEvent OnRemove => _onRemove ??= new WeakEvent();

    public virtual void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    public override void Add(T item)
    {
        base.Add(item);
        Added(item);
    }

    public override void Insert(int index, T item)
    {
        base.Insert(index, item);
        Added(item);
    }

    protected override void SetItem(int index, T value)
    {
        _onRemove?.Invoke(this[index]);
        base.SetItem(index, value);
        Added(value);
    }

    public override void RemoveAt(int index)
    {
        _onRemove?.Invoke(this[index]);
        base.RemoveAt(index);
        _onChange?.Invoke();
    }

    public override bool Remove(T item)
    {
        if (!base.Remove(item)) return false;
        _onRemove?.Invoke(item);
        _onChange?.Invoke();
        return true;
    }

    public override void Clear()
    {
        if (_onRemove is not null)
        {
            foreach (T item in _list) _onRemove.Invoke(item);
        }
        base.Clear();
        _onChange?.Invoke();
    }

    private void Added(T item)
    {
        _onAdd?.Invoke(item);
        _onChange?.Invoke();
    }
}
