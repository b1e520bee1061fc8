using System.Collections.Generic;

namespace CV.Core;

public static class StackExtensions
{
    public static T? PeekOrDefault<T>(this Stack<T>? stack_) => stack_ != null && stack_.TryPeek(out T? top) ? top : default;

    /// <summary>The last item ends on top.</summary>
    public static void PushMany<T>(this Stack<T> stack_, IEnumerable<T> items_)
    {
        foreach (T item in items_) stack_.Push(item);
    }
}
