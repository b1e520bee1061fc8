using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.CollectionPool;

/// <summary>One pool for the whole process and each type of collection. Collections come back empty and keep their capacity.</summary>
public abstract class SharedPool<TCollection, TItem> where TCollection : class, ICollection<TItem>, new()
{
    private static readonly ThreadSafePool<TCollection> _pool =
        new(static () => new TCollection(), static collection => collection.Clear());

    private protected SharedPool() { }

    /// <summary>The number of free collections.</summary>
    public static int Count { get => _pool.Count; set => _pool.Count = value; }

    /// <summary>How many free collections are kept at most; no limit when null.</summary>
    public static int? MaxCount { get => _pool.MaxCount; set => _pool.MaxCount = value; }

    public static TCollection Get() => _pool.Get();

    public static void Return(TCollection? collection_) => _pool.Return(collection_);

    /// <summary>Takes a collection until the result is disposed.</summary>
    public static Pool<TCollection>.Returner Use(out TCollection collection_) => _pool.Use(out collection_);

    public static void Clear() => _pool.Clear();
}

public abstract class DictionaryPool<K, V> : SharedPool<Dictionary<K, V>, KeyValuePair<K, V>> where K : notnull;

public static class DictionaryPool
{
    public static void Return<K, V>(Dictionary<K, V>? dictionary_) where K : notnull => DictionaryPool<K, V>.Return(dictionary_);
}

public abstract class HashSetPool<T> : SharedPool<HashSet<T>, T>
{
    public static HashSet<T> Get(IEnumerable<T> items_)
    {
        HashSet<T> set = Get();
        set.UnionWith(items_);
        return set;
    }

    public static Pool<HashSet<T>>.Returner Use(IEnumerable<T> items_, out HashSet<T> set_)
    {
        Pool<HashSet<T>>.Returner returner = Use(out set_);
        set_.UnionWith(items_);
        return returner;
    }
}

public static class HashSetPool
{
    public static void Return<T>(HashSet<T>? set_) => HashSetPool<T>.Return(set_);
}

public abstract class ListPool<T> : SharedPool<List<T>, T>
{
    public static List<T> Get(IEnumerable<T> items_)
    {
        List<T> list = Get();
        list.AddRange(items_);
        return list;
    }

    public static Pool<List<T>>.Returner Use(IEnumerable<T> items_, out List<T> list_)
    {
        Pool<List<T>>.Returner returner = Use(out list_);
        list_.AddRange(items_);
        return returner;
    }
}

public static class ListPool
{
    public static void Return<T>(List<T>? list_) => ListPool<T>.Return(list_);

    public static List<T> Get<T>(IEnumerable<T> items_) => ListPool<T>.Get(items_);

    public static Pool<List<T>>.Returner Use<T>(IEnumerable<T> items_, out List<T> list_) => ListPool<T>.Use(items_, out list_);

    public static Pool<List<object?>>.Returner Use(IEnumerable items_, out List<object?> list_)
    {
        Pool<List<object?>>.Returner returner = ListPool<object?>.Use(out list_);
        foreach (object? item in items_) list_.Add(item);
        return returner;
    }
}
