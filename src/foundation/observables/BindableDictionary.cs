/*
 * Raises a change event after each successful write to the dictionary, so that listeners find the
 * new content in place.
 */
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A dictionary that can be watched.</summary>
public class BindableDictionary<K, V> : WrappedDictionary<K, V>, IBindable where K : notnull
{
    /// <summary>
    /// Stays null until OnChange is first read, and writes before that notify nobody.
    /// </summary>
    private WeakEvent? _onChange;

    public BindableDictionary()
    {
    }

    public BindableDictionary(IDictionary<K, V> dictionary) : base(dictionary)
    {
    }

    public BindableDictionary(int capacity) : base(capacity)
    {
    }

    public virtual WeakEvent OnChange { get => _onChange ??= new WeakEvent(); set => _onChange = value; }

    /// <summary>
    /// Hangs this dictionary's own event on the other's, so a change there is passed on here.
    /// </summary>
    public virtual void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    /// <summary>
    /// Hands over the current OnChange; if that was replaced since AddDependency, it isn't the
    /// event that was added.
    /// </summary>
    public virtual void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    public override void Add(K key, V value)
    {
        base.Add(key, value);
        _onChange?.Invoke();
    }

    protected override void SetValue(K key, V value)
    {
        base.SetValue(key, value);
        _onChange?.Invoke();
    }

    public override bool Remove(K key)
    {
        // A missing key changes nothing and raises no event, whereas Clear raises one even when
        // already empty.
        if (!base.Remove(key)) return false;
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
    public ScopedBindableDictionary(string? scope) => Scope = scope;

    public ScopedBindableDictionary(IDictionary<K, V> dictionary, string? scope) : base(dictionary) => Scope = scope;

    public virtual string? Scope { get; set; }
}
