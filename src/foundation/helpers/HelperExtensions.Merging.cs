/*
 * Puts dictionaries together in two ways: the Merge methods change the first dictionary and return
 * it, while Merged and the copy methods fill a new one. Merge adds only keys that are not there
 * yet, whereas the copying path goes through CopyTo, which overwrites, so there the order of the
 * copies decides which value stays. The untyped IDictionary overloads yield to the typed ones by a
 * lower overload priority.
 */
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
    [return: NotNullIfNotNull(nameof(dictionary)), NotNullIfNotNull(nameof(that))]
    public static Dictionary<TKey, TValue>? Merge<TKey, TValue>(this Dictionary<TKey, TValue>? dictionary, Dictionary<TKey, TValue>? that)
        where TKey : notnull
    {
        // No copy is made here, so a later change to the result also changes the caller's second
        // dictionary.
        if (dictionary == null) return that;
        if (that == null) return dictionary;
        foreach ((TKey key, TValue value) in that) dictionary.TryAdd(key, value);
        return dictionary;
    }

    public static Dictionary<TKey, TValue> Merge<TKey, TValue>(this Dictionary<TKey, TValue>? dictionary, TKey key, TValue value)
        where TKey : notnull
    {
        // The caller must keep the returned reference, since a missing dictionary is replaced by a
        // new one that only the result points to.
        dictionary ??= new Dictionary<TKey, TValue>(1);
        dictionary.TryAdd(key, value);
        return dictionary;
    }

    [OverloadResolutionPriority(-1)]
    [return: NotNullIfNotNull(nameof(dictionary)), NotNullIfNotNull(nameof(that))]
    public static IDictionary? Merge(this IDictionary? dictionary, IDictionary? that)
    {
        if (dictionary == null) return that;
        if (that == null) return dictionary;
        foreach (DictionaryEntry entry in that)
        {
            // IDictionary has no TryAdd, and Add throws on a key that is already there.
            if (!dictionary.Contains(entry.Key)) dictionary.Add(entry.Key, entry.Value);
        }
        return dictionary;
    }

    /// <summary>A new dictionary with the pairs of both.</summary>
    public static Dictionary<TKey, TValue> Merged<TKey, TValue>(
        this IReadOnlyDictionary<TKey, TValue>? dictionary, IReadOnlyDictionary<TKey, TValue>? that) where TKey : notnull
    {
        // The sum is the room needed when no keys are shared, so filling never has to grow the
        // table.
        var merged = new Dictionary<TKey, TValue>((dictionary?.Count ?? 0) + (that?.Count ?? 0));
        that?.CopyTo(merged);
        // This goes second so that its values overwrite: {a: 1} merged with {a: 2, b: 3} gives {a:
        // 1, b: 3}.
        dictionary?.CopyTo(merged);
        return merged;
    }

    public static Dictionary<TKey, TValue> Merged<TKey, TValue>(
        this IReadOnlyDictionary<TKey, TValue>? dictionary, TKey? key, TValue value) where TKey : notnull
    {
        Dictionary<TKey, TValue> merged = dictionary?.Copy(1) ?? new Dictionary<TKey, TValue>(1);
        merged.SafeAdd(key, value);
        return merged;
    }

    /// <summary>
    /// A Dictionary has both interfaces, so without the lower priority a call with two of them
    /// would be ambiguous between this and the typed overload.
    /// </summary>
    [OverloadResolutionPriority(-1)]
    public static Dictionary<object, object?> Merged(this IDictionary? dictionary, IDictionary? that)
    {
        var merged = new Dictionary<object, object?>((dictionary?.Count ?? 0) + (that?.Count ?? 0));
        that?.CopyTo(merged);
        dictionary?.CopyTo(merged);
        return merged;
    }

    public static Dictionary<object, object?> Merged(this IDictionary? dictionary, DictionaryEntry entry) =>
        dictionary.Merged(entry.Key, entry.Value);

    [OverloadResolutionPriority(-1)]
    public static Dictionary<object, object?> Merged(this IDictionary? dictionary, object? key, object? value)
    {
        var merged = new Dictionary<object, object?>((dictionary?.Count ?? 0) + 1);
        merged.SafeAdd(key, value);
        // Copied after the new pair, so an entry that already has this key overwrites the new
        // value.
        dictionary?.CopyTo(merged);
        return merged;
    }

    public static Dictionary<K, V> Copy<K, V>(this IReadOnlyDictionary<K, V> dictionary, int modifyCapacity = 0) where K : notnull
    {
        // The copy compares keys by the default comparer, even if the source was made with
        // another. The extra capacity saves a resize when the caller adds pairs straight away.
        var copy = new Dictionary<K, V>(dictionary.Count + modifyCapacity);
        dictionary.CopyTo(copy);
        return copy;
    }

    [return: NotNullIfNotNull(nameof(dictionary))]
    public static Dictionary<K, V>? CopyOrNull<K, V>(this IReadOnlyDictionary<K, V>? dictionary) where K : notnull => dictionary?.Copy();

    public static Dictionary<K, V> CopyOrNew<K, V>(this IReadOnlyDictionary<K, V>? dictionary, int newCapacity = 0) where K : notnull =>
        dictionary?.Copy() ?? new Dictionary<K, V>(newCapacity);

    /// <summary>Stores every pair in the target, over what is there.</summary>
    public static void CopyTo<TDict, TKey, TValue>(this TDict dictionary, IDictionary<TKey, TValue> target)
        where TDict : IEnumerable<KeyValuePair<TKey, TValue>>
    {
        foreach ((TKey key, TValue value) in dictionary) target[key] = value;
    }

    public static void CopyTo<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary, IDictionary<object, object?> target)
        where TKey : notnull
    {
        foreach ((TKey key, TValue value) in dictionary) target[key] = value;
    }

    [OverloadResolutionPriority(-1)]
    public static void CopyTo(this IDictionary dictionary, IDictionary<object, object?> target)
    {
        foreach (DictionaryEntry entry in dictionary) target[entry.Key] = entry.Value;
    }
}
