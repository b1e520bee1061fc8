/*
 * Keeps reusable lists, sets and dictionaries in static pools, which SharedPool holds and forwards
 * to. The generic classes fix the collection and item types and pass on the inherited statics; the
 * set and list ones add overloads that fill the collection before handing it out. The non-generic
 * classes beside them let the compiler infer type arguments from a call. A collection is taken
 * with Get and given back with Return, or taken with Use and given back when the returner is
 * disposed; after that the caller must no longer touch it.
 */
using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.CollectionPool;

/// <summary>One pool for the whole process and each type of collection. Collections come back empty and keep their capacity.</summary>
public abstract class SharedPool<TCollection, TItem> where TCollection : class, ICollection<TItem>, new()
{
    /// <summary>
    /// Static in a generic class, so it exists once per pair of type arguments: ListPool&lt;int&gt;
    /// and ListPool&lt;string&gt; have separate pools, while all users of ListPool&lt;int&gt; share
    /// one.
    /// </summary>
    private static readonly ThreadSafePool<TCollection> _pool =
        new(static () => new TCollection(), static collection => collection.Clear());

    private protected SharedPool() { }

    /// <summary>The number of free collections.</summary>
    public static int Count { get => _pool.Count; set => _pool.Count = value; }

    /// <summary>How many free collections are kept at most; no limit when null.</summary>
    public static int? MaxCount { get => _pool.MaxCount; set => _pool.MaxCount = value; }

    public static TCollection Get() => _pool.Get();

    public static void Return(TCollection? collection) => _pool.Return(collection);

    /// <summary>Takes a collection until the result is disposed.</summary>
    public static Pool<TCollection>.Returner Use(out TCollection collection) => _pool.Use(out collection);

    public static void Clear() => _pool.Clear();
}

public abstract class DictionaryPool<K, V> : SharedPool<Dictionary<K, V>, KeyValuePair<K, V>> where K : notnull;

public static class DictionaryPool
{
    public static void Return<K, V>(Dictionary<K, V>? dictionary) where K : notnull => DictionaryPool<K, V>.Return(dictionary);
}

public abstract class HashSetPool<T> : SharedPool<HashSet<T>, T>
{
    public static HashSet<T> Get(IEnumerable<T> items)
    {
        HashSet<T> set = Get();
        // The set arrives empty, so it ends up with just the distinct items: 1, 2, 2 gives a set
        // of two.
        set.UnionWith(items);
        return set;
    }

    public static Pool<HashSet<T>>.Returner Use(IEnumerable<T> items, out HashSet<T> set)
    {
        Pool<HashSet<T>>.Returner returner = Use(out set);
        set.UnionWith(items);
        return returner;
    }
}

public static class HashSetPool
{
    public static void Return<T>(HashSet<T>? set) => HashSetPool<T>.Return(set);
}

public abstract class ListPool<T> : SharedPool<List<T>, T>
{
    public static List<T> Get(IEnumerable<T> items)
    {
        List<T> list = Get();
        list.AddRange(items);
        return list;
    }

    public static Pool<List<T>>.Returner Use(IEnumerable<T> items, out List<T> list)
    {
        Pool<List<T>>.Returner returner = Use(out list);
        list.AddRange(items);
        return returner;
    }
}

public static class ListPool
{
    public static void Return<T>(List<T>? list) => ListPool<T>.Return(list);

    public static List<T> Get<T>(IEnumerable<T> items) => ListPool<T>.Get(items);

    public static Pool<List<T>>.Returner Use<T>(IEnumerable<T> items, out List<T> list) => ListPool<T>.Use(items, out list);

    /// <summary>
    /// Draws on the same pool as ListPool&lt;object?&gt;. Value types are boxed one by one as the
    /// loop reads them.
    /// </summary>
    public static Pool<List<object?>>.Returner Use(IEnumerable items, out List<object?> list)
    {
        Pool<List<object?>>.Returner returner = ListPool<object?>.Use(out list);
        foreach (object? item in items) list.Add(item);
        return returner;
    }
}
