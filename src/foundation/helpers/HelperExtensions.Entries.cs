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
    [return: NotNullIfNotNull(nameof(list_))]
    public static Dictionary<TKey, TValue>? ToDictionary<TKey, TValue, T>(
        this IList<T>? list_, Func<T, TKey> keyMapper_, Func<T, TValue> valueMapper_) where TKey : notnull
    {
        if (list_ == null) return null;
        var dictionary = new Dictionary<TKey, TValue>(list_.Count);
        foreach (T item in list_) dictionary[keyMapper_(item)] = valueMapper_(item);
        return dictionary;
    }

    [return: NotNullIfNotNull(nameof(list_))]
    public static Dictionary<TKey, T>? ToDictionary<TKey, T>(this IList<T>? list_, Func<T, TKey> keyMapper_) where TKey : notnull =>
        list_.ToDictionary(keyMapper_, FuncUtil<T>.ReturnSelf);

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
    [return: NotNullIfNotNull(nameof(this_))]
    public static IReadOnlyDictionary<TKey, TValue>? GetView<TKey, TValue>(this IDictionary? this_) where TKey : notnull =>
        this_ is null or IReadOnlyDictionary<TKey, TValue>
            ? this_ as IReadOnlyDictionary<TKey, TValue>
            : new DictionaryView<TKey, TValue>(this_);

    public static IEnumerable<DictionaryEntry> DictionaryEntries(this IDictionary dictionary_)
    {
        foreach (DictionaryEntry entry in dictionary_) yield return entry;
    }

    [OverloadResolutionPriority(-1)]
    public static string[] ToStrings(this IDictionary dictionary_, Func<DictionaryEntry, string> toString_)
    {
        var texts = new string[dictionary_.Count];
        int i = 0;
        foreach (DictionaryEntry entry in dictionary_) texts[i++] = toString_(entry);
        return texts;
    }

    [OverloadResolutionPriority(-1)]
    public static void ForEach(this IDictionary? dictionary_, Action<DictionaryEntry>? action_)
    {
        if (dictionary_ == null || action_ == null) return;
        foreach (DictionaryEntry entry in dictionary_) action_(entry);
    }

    /// <returns>How many entries were removed. They go after the last test, so a test that fails changes nothing.</returns>
    [OverloadResolutionPriority(-1)]
    public static int RemoveAll(this IDictionary? this_, Func<DictionaryEntry, bool>? pred_)
    {
        if (this_ == null || pred_ == null) return 0;
        using ScratchList<object> keys = ScratchList.Create<object>(this_.Count);
        foreach (DictionaryEntry entry in this_)
        {
            if (pred_(entry)) keys.Add(entry.Key);
        }
        foreach (object key in keys) this_.Remove(key);
        return keys.Count;
    }

    public static int RemoveAll<TKey, TValue>(this Dictionary<TKey, TValue>? this_, Func<TKey, TValue, bool>? pred_) where TKey : notnull =>
        pred_ == null ? 0 : this_.RemoveAll(pred_, static (key, value, pred) => pred(key, value));

    public static int RemoveAll<TKey, TValue, TParam>(
        this Dictionary<TKey, TValue>? this_, TParam param_, Func<TKey, TValue, TParam, bool>? pred_) where TKey : notnull
    {
        if (this_ == null || pred_ == null) return 0;
        Dictionary<TKey, TValue>.Enumerator iter = this_.GetEnumerator();
        return this_.RemoveAll(ref iter, param_, pred_);
    }

    /// <summary>Starts behind the enumerator's current entry.</summary>
    public static int RemoveAll<TKey, TValue, TParam>(
        this Dictionary<TKey, TValue> this_, ref Dictionary<TKey, TValue>.Enumerator iter_, TParam param_,
        Func<TKey, TValue, TParam, bool> pred_) where TKey : notnull
    {
        using ScratchList<TKey> keys = ScratchList.Create<TKey>();
        while (iter_.MoveNext())
        {
            (TKey key, TValue value) = iter_.Current;
            if (pred_(key, value, param_)) keys.Add(key);
        }
        // The last found goes first: later entries then fill the gaps in the order of the keys.
        for (int i = keys.Count - 1; i >= 0; i--) this_.Remove(keys[i]);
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
