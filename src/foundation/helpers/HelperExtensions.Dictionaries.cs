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
    public static TValue? GetOrDefault<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue>? dictionary_, TKey? key_) =>
        dictionary_ != null && key_ != null && dictionary_.TryGetValue(key_, out TValue? value) ? value : default;

    public static TValue GetOrDefault<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue>? dictionary_, TKey? key_, TValue default_) =>
        dictionary_ != null && key_ != null && dictionary_.TryGetValue(key_, out TValue? value) ? value : default_;

    /// <summary>The value under a key as scripts would convert it; the default when there is none or it doesn't convert.</summary>
    [return: NotNullIfNotNull(nameof(default_))]
    public static TAs? GetOrDefaultAs<TAs>(
        this IReadOnlyDictionary<string, object?>? dictionary_, string key_, TAs? default_ = default) =>
        dictionary_ != null && dictionary_.TryGetValue(key_, out object? value)
            ? ScriptConvert.ConvertOrDefault(value, default_)
            : default_;

    [OverloadResolutionPriority(-1)]
    [return: NotNullIfNotNull(nameof(default_))]
    public static TAs? GetOrDefaultAs<TAs>(this IDictionary? dictionary_, object key_, TAs? default_ = default) =>
        dictionary_.TryGetValue(key_, out object? value) ? ScriptConvert.ConvertOrDefault(value, default_) : default_;

    public static bool TryGetValue([NotNullWhen(true)] this IDictionary? dictionary_, object key_, out object? data_)
    {
        bool found = dictionary_ != null && dictionary_.Contains(key_);
        data_ = found ? dictionary_![key_] : null;
        return found;
    }

    /// <summary>False as well when the value doesn't convert.</summary>
    public static bool TryGetAs<T>(this IDictionary? dictionary_, object key_, [MaybeNullWhen(false)] out T data_)
    {
        data_ = default;
        return dictionary_.TryGetValue(key_, out object? value) && ScriptConvert.TryConvert(value, out data_);
    }

    public static TAs GetAs<TAs>(this IDictionary dictionary_, object key_) => ScriptConvert.Convert<TAs>(dictionary_[key_]);

    /// <summary>The value under a key as .NET would convert it; a gettable gives its value.</summary>
    public static T? GetAndConvert<T>(this Dictionary<string, object?> dict_, string key_) =>
        dict_.TryGetValue(key_, out object? value)
            ? ChangeType<T>(value)
            : throw new InvalidOperationException("dict_ does not contain key: " + key_);

    public static T? GetAndConvert<T>(this Dictionary<string, object?> dict_, string key_, T? default_) =>
        dict_.TryGetValue(key_, out object? value) && (value != null || !typeof(T).IsValueType) ? ChangeType<T>(value) : default_;

    public static TValue GetOrCreate<TKey, TValue>(this IDictionary<TKey, TValue> dictionary_, TKey key_) where TValue : new() =>
        dictionary_.GetOrCreate(key_, static _ => new TValue());

    public static TValue GetOrCreate<TKey, TValue>(this IDictionary<TKey, TValue> dictionary_, TKey key_, Func<TValue> factory_) =>
        dictionary_.TryGetValue(key_, out TValue? value) ? value : dictionary_[key_] = factory_();

    public static TValue GetOrCreate<TKey, TValue>(this IDictionary<TKey, TValue> dictionary_, TKey key_, Func<TKey, TValue> factory_) =>
        dictionary_.TryGetValue(key_, out TValue? value) ? value : dictionary_[key_] = factory_(key_);

    public static TValue? RemoveOrDefault<TKey, TValue>(this IDictionary<TKey, TValue>? dictionary_, TKey? key_, TValue? default_ = default)
    {
        if (dictionary_ == null || key_ == null || !dictionary_.TryGetValue(key_, out TValue? value)) return default_;
        dictionary_.Remove(key_);
        return value;
    }

    [return: NotNullIfNotNull(nameof(default_))]
    public static TAs? RemoveOrDefaultAs<TAs>(this IDictionary? dictionary_, object key_, TAs? default_ = default)
    {
        TAs? value = dictionary_.GetOrDefaultAs(key_, default_);
        dictionary_?.Remove(key_);
        return value;
    }

    /// <summary>Adds a pair unless the key is there already.</summary>
    public static void SafeAdd<K, V>(this Dictionary<K, V>? this_, K? key_, V value_) where K : notnull
    {
        if (this_ != null && key_ != null) this_.TryAdd(key_, value_);
    }

    private static T? ChangeType<T>(object? value) => value switch
    {
        T typed => typed,
        IGettable<T> gettable => gettable.Get(),
        null when default(T) is null => default,
        _ => (T?)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture),
    };
}
