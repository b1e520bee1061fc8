using System;
using System.Collections.Generic;

namespace CV.Core;

public class ExtendedList<T> : List<T>, IExtendedList<T>;

public static class ExtendedListExt
{
    /// <summary>A view of the list itself: what it sorts and removes is sorted and removed there.</summary>
    public static IExtendedList<T> AsExtendedList<T>(this List<T> source) => new ListConverter<T, T>(source);
}

/// <summary>A list that sorts itself and drops elements by a test.</summary>
public interface IExtendedList<T> : IList<T>
{
    void Sort();

    void Sort(Comparison<T> comp);

    /// <summary>Gives the number of elements removed.</summary>
    int RemoveAll(Predicate<T> pred);
}

public static class ListUtil
{
    public static T[] ToArray<T>(IList<T>? list)
    {
        if (list is null or { Count: 0 }) return [];
        var array = new T[list.Count];
        list.CopyTo(array, 0);
        return array;
    }
}
