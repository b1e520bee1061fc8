using System.Collections.Generic;

namespace CV.Core;

/// <summary>A dictionary that can be watched.</summary>
public class BindableDictionary<K, V> : WrappedDictionary<K, V>, IBindable where K : notnull
{
    private WeakEvent? _onChange;

    public BindableDictionary()
    {
    }

    public BindableDictionary(IDictionary<K, V> dictionary_) : base(dictionary_)
    {
    }

    public BindableDictionary(int capacity_) : base(capacity_)
    {
    }

    public virtual WeakEvent OnChange
    {
        get => _onChange ??= new WeakEvent();
        set => _onChange = value;
    }

    public virtual void AddDependency(IBindable? value_) => value_?.OnChange?.Add(OnChange);

    public virtual void RemoveDependency(IBindable? value_) => value_?.OnChange?.Remove(OnChange);

    public override void Add(K key_, V value_)
    {
        base.Add(key_, value_);
        _onChange?.Invoke();
    }

    protected override void SetValue(K key_, V value_)
    {
        base.SetValue(key_, value_);
        _onChange?.Invoke();
    }

    public override bool Remove(K key_)
    {
        if (!base.Remove(key_)) return false;
        _onChange?.Invoke();
        return true;
    }

    public override void Clear()
    {
        base.Clear();
        _onChange?.Invoke();
    }
}
