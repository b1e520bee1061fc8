using System.Collections.Generic;

namespace CV.Core;

/// <summary>A dictionary that says which layer owns it.</summary>
public class ScopedBindableDictionary<K, V> : BindableDictionary<K, V>, IScoped where K : notnull
{
    public ScopedBindableDictionary(string? scope_) => Scope = scope_;

    public ScopedBindableDictionary(IDictionary<K, V> dictionary_, string? scope_) : base(dictionary_) => Scope = scope_;

    public virtual string? Scope { get; set; }
}
