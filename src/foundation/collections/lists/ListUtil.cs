using System.Collections.Generic;

namespace CV.Core;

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
