using System;
using System.Collections;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using CV.Core.Collections;

namespace CV.Core;

public static partial class HelperExtensions
{
    /// <summary>Of equal keys the last item stays.</summary>
    [return: NotNullIfNotNull(nameof(list))]
    public static Dictionary<TKey, TValue>? ToDictionary<TKey, TValue, T>(
        this IList<T>? list, Func<T, TKey> keyMapper, Func<T, TValue> valueMapper) where TKey : notnull
    {
        if (list == null) return null;
        var dictionary = new Dictionary<TKey, TValue>(list.Count);
        foreach (T item in list) dictionary[keyMapper(item)] = valueMapper(item);
        return dictionary;
    }

    [return: NotNullIfNotNull(nameof(list))]
    public static Dictionary<TKey, T>? ToDictionary<TKey, T>(this IList<T>? list, Func<T, TKey> keyMapper) where TKey : notnull =>
        list.ToDictionary(keyMapper, FuncUtil<T>.ReturnSelf);

    /// <summary>
    /// Adds names and values that take turns in an array. The values of a repeated name are gathered in a list; a missing name is left out
    /// with its value.
    /// </summary>
    public static Dictionary<string, object?> AddFromObjectArray(this Dictionary<string, object?> dictionary_, object?[]? entries_)
    {
        Contract.RequiresNotNull(dictionary_, nameof(dictionary_));
        if (entries_ == null) return dictionary_;
        if (entries_.Length % 2 != 0) throw new ArgumentException("entries_.Length % 2 != 0");
        for (int i = 0; i < entries_.Length; i += 2)
        {
            if (entries_[i]?.ToString() is not { } key) continue;
            object? value = entries_[i + 1];
            if (!dictionary_.TryAdd(key, value)) dictionary_[key] = WithItem(dictionary_[key], value);
        }
        return dictionary_;
    }

    /// <summary>Shows the entries whose key and value have the types asked for.</summary>
    [return: NotNullIfNotNull(nameof(dictionary))]
    public static IReadOnlyDictionary<TKey, TValue>? GetView<TKey, TValue>(this IDictionary? dictionary) where TKey : notnull =>
        dictionary is null or IReadOnlyDictionary<TKey, TValue>
            ? dictionary as IReadOnlyDictionary<TKey, TValue>
            : new DictionaryView<TKey, TValue>(dictionary);

    public static IEnumerable<DictionaryEntry> DictionaryEntries(this IDictionary dictionary)
    {
        foreach (DictionaryEntry entry in dictionary) yield return entry;
    }

    [OverloadResolutionPriority(-1)]
    public static string[] ToStrings(this IDictionary dictionary, Func<DictionaryEntry, string> toString)
    {
        var texts = new string[dictionary.Count];
        int i = 0;
        foreach (DictionaryEntry entry in dictionary) texts[i++] = toString(entry);
        return texts;
    }

    [OverloadResolutionPriority(-1)]
    public static void ForEach(this IDictionary? dictionary, Action<DictionaryEntry>? action)
    {
        if (dictionary == null || action == null) return;
        foreach (DictionaryEntry entry in dictionary) action(entry);
    }

    /// <returns>How many entries were removed. They go after the last test, so a test that fails changes nothing.</returns>
    [OverloadResolutionPriority(-1)]
    public static int RemoveAll(this IDictionary? dictionary, Func<DictionaryEntry, bool>? pred)
    {
        if (dictionary == null || pred == null) return 0;
        using ScratchList<object> keys = ScratchList.Create<object>(dictionary.Count);
        foreach (DictionaryEntry entry in dictionary)
        {
            if (pred(entry)) keys.Add(entry.Key);
        }
        foreach (object key in keys) dictionary.Remove(key);
        return keys.Count;
    }

    public static int RemoveAll<TKey, TValue>(this Dictionary<TKey, TValue>? dictionary, Func<TKey, TValue, bool>? pred) where TKey : notnull =>
        pred == null ? 0 : dictionary.RemoveAll(pred, static (key, value, pred) => pred(key, value));

    public static int RemoveAll<TKey, TValue, TParam>(
        this Dictionary<TKey, TValue>? dictionary, TParam param, Func<TKey, TValue, TParam, bool>? pred) where TKey : notnull
    {
        if (dictionary == null || pred == null) return 0;
        Dictionary<TKey, TValue>.Enumerator iter = dictionary.GetEnumerator();
        return dictionary.RemoveAll(ref iter, param, pred);
    }

    /// <summary>Starts behind the enumerator's current entry.</summary>
    public static int RemoveAll<TKey, TValue, TParam>(
        this Dictionary<TKey, TValue> dictionary, ref Dictionary<TKey, TValue>.Enumerator iter, TParam param,
        Func<TKey, TValue, TParam, bool> pred) where TKey : notnull
    {
        using ScratchList<TKey> keys = ScratchList.Create<TKey>();
        while (iter.MoveNext())
        {
            (TKey key, TValue value) = iter.Current;
            if (pred(key, value, param)) keys.Add(key);
        }
        // The last found goes first: later entries then fill the gaps in the order of the keys.
        for (int i = keys.Count - 1; i >= 0; i--) dictionary.Remove(keys[i]);
        return keys.Count;
    }

    private static IList WithItem(object? value, object? added)
    {
        // An array can't grow, so its items move to a list.
        IList list = value switch
        {
            IList { IsFixedSize: false, IsReadOnly: false } growable => growable,
            IList items => new List<object?>(System.Linq.Enumerable.Cast<object?>(items)),
            _ => new List<object?> { value },
        };
        list.Add(added);
        return list;
    }
}
