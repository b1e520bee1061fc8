using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace CV.Core;

// On equal keys the value of the first dictionary stays, whichever way two are put together.
public static partial class HelperExtensions
{
    /// <summary>Adds to the first dictionary what it lacks, and returns it. When one is missing, the other is the result itself.</summary>
    [return: NotNullIfNotNull(nameof(this_)), NotNullIfNotNull(nameof(that_))]
    public static Dictionary<TKey, TValue>? Merge<TKey, TValue>(this Dictionary<TKey, TValue>? this_, Dictionary<TKey, TValue>? that_)
        where TKey : notnull
    {
        if (this_ == null) return that_;
        if (that_ == null) return this_;
        foreach ((TKey key, TValue value) in that_) this_.TryAdd(key, value);
        return this_;
    }

    public static Dictionary<TKey, TValue> Merge<TKey, TValue>(this Dictionary<TKey, TValue>? this_, TKey key_, TValue value_)
        where TKey : notnull
    {
        this_ ??= new Dictionary<TKey, TValue>(1);
        this_.TryAdd(key_, value_);
        return this_;
    }

    [OverloadResolutionPriority(-1)]
    [return: NotNullIfNotNull(nameof(this_)), NotNullIfNotNull(nameof(that_))]
    public static IDictionary? Merge(this IDictionary? this_, IDictionary? that_)
    {
        if (this_ == null) return that_;
        if (that_ == null) return this_;
        foreach (DictionaryEntry entry in that_)
        {
            if (!this_.Contains(entry.Key)) this_.Add(entry.Key, entry.Value);
        }
        return this_;
    }

    /// <summary>A new dictionary with the pairs of both.</summary>
    public static Dictionary<TKey, TValue> Merged<TKey, TValue>(
        this IReadOnlyDictionary<TKey, TValue>? this_, IReadOnlyDictionary<TKey, TValue>? that_) where TKey : notnull
    {
        var merged = new Dictionary<TKey, TValue>((this_?.Count ?? 0) + (that_?.Count ?? 0));
        that_?.CopyTo(merged);
        this_?.CopyTo(merged);
        return merged;
    }

    public static Dictionary<TKey, TValue> Merged<TKey, TValue>(
        this IReadOnlyDictionary<TKey, TValue>? this_, TKey? key_, TValue value_) where TKey : notnull
    {
        Dictionary<TKey, TValue> merged = this_?.Copy(1) ?? new Dictionary<TKey, TValue>(1);
        merged.SafeAdd(key_, value_);
        return merged;
    }

    [OverloadResolutionPriority(-1)]
    public static Dictionary<object, object?> Merged(this IDictionary? this_, IDictionary? that_)
    {
        var merged = new Dictionary<object, object?>((this_?.Count ?? 0) + (that_?.Count ?? 0));
        that_?.CopyTo(merged);
        this_?.CopyTo(merged);
        return merged;
    }

    public static Dictionary<object, object?> Merged(this IDictionary? this_, DictionaryEntry entry_) =>
        this_.Merged(entry_.Key, entry_.Value);

    [OverloadResolutionPriority(-1)]
    public static Dictionary<object, object?> Merged(this IDictionary? this_, object? key_, object? value_)
    {
        var merged = new Dictionary<object, object?>((this_?.Count ?? 0) + 1);
        merged.SafeAdd(key_, value_);
        this_?.CopyTo(merged);
        return merged;
    }

    public static Dictionary<K, V> Copy<K, V>(this IReadOnlyDictionary<K, V> this_, int modifyCapacity = 0) where K : notnull
    {
        var copy = new Dictionary<K, V>(this_.Count + modifyCapacity);
        this_.CopyTo(copy);
        return copy;
    }

    [return: NotNullIfNotNull(nameof(this_))]
    public static Dictionary<K, V>? CopyOrNull<K, V>(this IReadOnlyDictionary<K, V>? this_) where K : notnull => this_?.Copy();

    public static Dictionary<K, V> CopyOrNew<K, V>(this IReadOnlyDictionary<K, V>? this_, int newCapacity = 0) where K : notnull =>
        this_?.Copy() ?? new Dictionary<K, V>(newCapacity);

    /// <summary>Stores every pair in the target, over what is there.</summary>
    public static void CopyTo<TDict, TKey, TValue>(this TDict this_, IDictionary<TKey, TValue> target_)
        where TDict : IEnumerable<KeyValuePair<TKey, TValue>>
    {
        foreach ((TKey key, TValue value) in this_) target_[key] = value;
    }

    public static void CopyTo<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> this_, IDictionary<object, object?> target_)
        where TKey : notnull
    {
        foreach ((TKey key, TValue value) in this_) target_[key] = value;
    }

    [OverloadResolutionPriority(-1)]
    public static void CopyTo(this IDictionary this_, IDictionary<object, object?> target_)
    {
        foreach (DictionaryEntry entry in this_) target_[entry.Key] = entry.Value;
    }
}
