/*
 * Hands out pooled lists filled from a sequence; the non-generic class infers the item type from
 * the arguments and forwards to the list pool of that type.
 */
using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.CollectionPool;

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

    /// <summary>
    /// For sequences whose item type is unknown at compile time: value types are boxed, and the
    /// list comes from the pool of object lists, whatever the items really are.
    /// </summary>
    public static Pool<List<object?>>.Returner Use(IEnumerable items_, out List<object?> list_)
    {
        Pool<List<object?>>.Returner returner = ListPool<object?>.Use(out list_);
        foreach (object? item in items_) list_.Add(item);
        return returner;
    }
}
