/*
 * Hands out pooled sets filled from a sequence, and lets callers return one without naming its
 * item type.
 */
using System.Collections.Generic;

namespace CV.Core.CollectionPool;

public abstract class HashSetPool<T> : SharedPool<HashSet<T>, T>
{
    public static HashSet<T> Get(IEnumerable<T> items_)
    {
        HashSet<T> set = Get();
        // Duplicates collapse: from 1, 1, 2 the set takes two items.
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
