using System.Collections.Generic;

namespace CV.Core.CollectionPool;

/// <summary>One pool for the whole process and each type of collection. Collections come back empty and keep their capacity.</summary>
public abstract class SharedPool<TCollection, TItem> where TCollection : class, ICollection<TItem>, new()
{
    private static readonly ThreadSafePool<TCollection> _pool =
        new(static () => new TCollection(), static collection => collection.Clear());

    private protected SharedPool() { }

    /// <summary>The number of free collections.</summary>
    public static int Count
    {
        get => _pool.Count;
        set => _pool.Count = value;
    }

    /// <summary>How many free collections are kept at most; no limit when null.</summary>
    public static int? MaxCount
    {
        get => _pool.MaxCount;
        set => _pool.MaxCount = value;
    }

    public static TCollection Get() => _pool.Get();

    public static void Return(TCollection? collection_) => _pool.Return(collection_);

    /// <summary>Takes a collection until the result is disposed.</summary>
    public static Pool<TCollection>.Returner Use(out TCollection collection_) => _pool.Use(out collection_);

    public static void Clear() => _pool.Clear();
}
