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

    public virtual WeakEvent OnChange { get => _onChange ??= new WeakEvent(); set => _onChange = value; }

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

/// <summary>A dictionary that says which layer owns it.</summary>
public class ScopedBindableDictionary<K, V> : BindableDictionary<K, V>, IScoped where K : notnull
{
    public ScopedBindableDictionary(string? scope_) => Scope = scope_;

    public ScopedBindableDictionary(IDictionary<K, V> dictionary_, string? scope_) : base(dictionary_) => Scope = scope_;

    public virtual string? Scope { get; set; }
}
