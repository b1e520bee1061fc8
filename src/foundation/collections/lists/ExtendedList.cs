using System.Collections.Generic;

namespace CV.Core;

public class ExtendedList<T> : List<T>, IExtendedList<T>;

public static class ExtendedListExt
{
    /// <summary>A view of the list itself: what it sorts and removes is sorted and removed there.</summary>
    public static IExtendedList<T> AsExtendedList<T>(this List<T> source_) => new ListConverter<T, T>(source_);
}
