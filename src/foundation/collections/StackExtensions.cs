using System.Collections.Generic;

namespace CV.Core;

public static class StackExtensions
{
    public static T? PeekOrDefault<T>(this Stack<T>? stack) => stack != null && stack.TryPeek(out T? top) ? top : default;

    /// <summary>The last item ends on top.</summary>
    public static void PushMany<T>(this Stack<T> stack, IEnumerable<T> items)
    {
        foreach (T item in items) stack.Push(item);
    }
}
