/*
 * Looks up, converts, creates and removes dictionary entries, and mostly lets a missing dictionary
 * count as an empty one. There are two ways to convert: the methods with "As" in their names use
 * ScriptConvert, while GetAndConvert uses the private ChangeType and the rules of .NET. The
 * untyped lookups go through the TryGetValue defined here, which accepts null; GetAs reads the
 * dictionary directly and doesn't.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Runtime.CompilerServices;

namespace CV.Core;

// A Dictionary fits the typed and the untyped overloads alike. The untyped ones have the lower priority, so that it takes the typed.
public static partial class HelperExtensions
{
    /// <summary>
    /// A null key gives the default too, where the dictionary's own lookup would throw. For
    /// numbers, a missing key and a stored 0 look the same.
    /// </summary>
    public static TValue? GetOrDefault<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue>? dictionary, TKey? key) =>
        dictionary != null && key != null && dictionary.TryGetValue(key, out TValue? value) ? value : default;

    /// <summary>
    /// The fallback stands in for a missing key only: a null stored under the key is returned as
    /// null.
    /// </summary>
    public static TValue GetOrDefault<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue>? dictionary, TKey? key, TValue fallback) =>
        dictionary != null && key != null && dictionary.TryGetValue(key, out TValue? value) ? value : fallback;

    /// <summary>The value under a key as scripts would convert it; the default when there is none or it doesn't convert.</summary>
    [return: NotNullIfNotNull(nameof(fallback))]
    public static TAs? GetOrDefaultAs<TAs>(
        this IReadOnlyDictionary<string, object?>? dictionary, string key, TAs? fallback = default) =>
        dictionary != null && dictionary.TryGetValue(key, out object? value)
            ? ScriptConvert.ConvertOrDefault(value, fallback)
            : fallback;

    [OverloadResolutionPriority(-1)]
    [return: NotNullIfNotNull(nameof(fallback))]
    public static TAs? GetOrDefaultAs<TAs>(this IDictionary? dictionary, object key, TAs? fallback = default) =>
        dictionary.TryGetValue(key, out object? value) ? ScriptConvert.ConvertOrDefault(value, fallback) : fallback;

    public static bool TryGetValue([NotNullWhen(true)] this IDictionary? dictionary, object key, out object? data)
    {
        // Asks Contains first, because the untyped indexer of the usual dictionaries gives null
        // for a missing key, just as for a stored null.
        bool found = dictionary != null && dictionary.Contains(key);
        data = found ? dictionary![key] : null;
        return found;
    }

    /// <summary>False as well when the value doesn't convert.</summary>
    public static bool TryGetAs<T>(this IDictionary? dictionary, object key, [MaybeNullWhen(false)] out T data)
    {
        // Set beforehand, because a failed lookup skips TryConvert, which would otherwise be the
        // one to assign it.
        data = default;
        return dictionary.TryGetValue(key, out object? value) && ScriptConvert.TryConvert(value, out data);
    }

    public static TAs GetAs<TAs>(this IDictionary dictionary, object key) => ScriptConvert.Convert<TAs>(dictionary[key]);

    /// <summary>The value under a key as .NET would convert it; a gettable gives its value.</summary>
    public static T? GetAndConvert<T>(this Dictionary<string, object?> dict_, string key) =>
        dict_.TryGetValue(key, out object? value)
            ? ChangeType<T>(value)
            : throw new InvalidOperationException("dict_ does not contain key: " + key);

    /// <summary>
    /// A stored null gives the fallback when T is a value type, and int? counts as one here; for a
    /// string the null itself is returned. A value that can't be converted still throws.
    /// </summary>
    public static T? GetAndConvert<T>(this Dictionary<string, object?> dict, string key, T? fallback) =>
        dict.TryGetValue(key, out object? value) && (value != null || !typeof(T).IsValueType) ? ChangeType<T>(value) : fallback;

    /// <summary>
    /// Makes a separate value for each missing key, so entries don't share one.
    /// </summary>
    public static TValue GetOrCreate<TKey, TValue>(this IDictionary<TKey, TValue> dictionary, TKey key) where TValue : new() =>
        dictionary.GetOrCreate(key, static _ => new TValue());

    /// <summary>
    /// The factory runs only when the key is missing, and if it throws, nothing is stored. A stored
    /// null counts as present.
    /// </summary>
    public static TValue GetOrCreate<TKey, TValue>(this IDictionary<TKey, TValue> dictionary, TKey key, Func<TValue> factory) =>
        dictionary.TryGetValue(key, out TValue? value) ? value : dictionary[key] = factory();

    public static TValue GetOrCreate<TKey, TValue>(this IDictionary<TKey, TValue> dictionary, TKey key, Func<TKey, TValue> factory) =>
        dictionary.TryGetValue(key, out TValue? value) ? value : dictionary[key] = factory(key);

    public static TValue? RemoveOrDefault<TKey, TValue>(this IDictionary<TKey, TValue>? dictionary, TKey? key, TValue? fallback = default)
    {
        // A null stored under the key is not replaced by the fallback: it is returned and its
        // entry removed.
        if (dictionary == null || key == null || !dictionary.TryGetValue(key, out TValue? value)) return fallback;
        dictionary.Remove(key);
        return value;
    }

    [return: NotNullIfNotNull(nameof(fallback))]
    public static TAs? RemoveOrDefaultAs<TAs>(this IDictionary? dictionary, object key, TAs? fallback = default)
    {
        TAs? value = dictionary.GetOrDefaultAs(key, fallback);
        // Removes the entry even if its value didn't convert and the caller gets the fallback.
        dictionary?.Remove(key);
        return value;
    }

    /// <summary>Adds a pair unless the key is there already.</summary>
    public static void SafeAdd<K, V>(this Dictionary<K, V>? dictionary, K? key, V value) where K : notnull
    {
        // TryAdd keeps the old value, where Add would throw and the indexer would overwrite.
        if (dictionary != null && key != null) dictionary.TryAdd(key, value);
    }

    /// <summary>
    /// The order matters: a value that already is a T is returned untouched, so a gettable asked
    /// for as object stays a gettable. Null passes only for types that can hold it; for int it
    /// reaches Convert.ChangeType, which throws. The invariant culture reads the text "1.5" as the
    /// double 1.5 whatever the machine's settings.
    /// </summary>
    private static T? ChangeType<T>(object? value) => value switch
    {
        T typed => typed,
        IGettable<T> gettable => gettable.Get(),
        null when default(T) is null => default,
        _ => (T?)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture),
    };
}
