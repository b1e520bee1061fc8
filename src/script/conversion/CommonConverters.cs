using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

public static class CommonConverters
{
    /// <summary>Makes typed lists of script lists. A value that is no list gives null.</summary>
    public static Func<object?, List<T>?> List<T>(Func<object?, T> element) => value =>
    {
        if (value.UnwrapGettable() is not IList source) return null;
        var list = new List<T>(source.Count);
        foreach (object? item in source) list.Add(element(item));
        return list;
    };
}
