using System;

namespace CV.Core;

public static class CVLinkedListExtensions
{
    /// <summary>Adds the value behind those that compare equal.</summary>
    public static CVLinkedList<T>.NodeImpl SortedInsert<T>(this CVLinkedList<T> list_, T value_, params ICallbackToken?[]? tokens_)
        where T : IComparable<T>
    {
        ArgumentNullException.ThrowIfNull(list_);
        return list_.SortedInsert(value_, static (a, b) => a.CompareTo(b), tokens_);
    }
}
