using System;
using System.Collections.Generic;

namespace CV.Core;

// Lazy walks over a tree. They remember no nodes: one that is reached twice comes twice.
public static partial class HelperExtensions
{
    /// <summary>Level by level.</summary>
    public static IEnumerable<T> BreadthFirstTraversal<T>(this T node_, Func<T, IEnumerable<T>> getChildren_)
    {
        var toVisit = new Queue<T>([node_]);
        while (toVisit.TryDequeue(out T? node))
        {
            yield return node;
            foreach (T child in getChildren_(node)) toVisit.Enqueue(child);
        }
    }

    /// <summary>Each node after its subtree. Children come from the last to the first.</summary>
    public static IEnumerable<T> DepthFirstPostTraversal<T>(this T node_, Func<T, IEnumerable<T>> getChildren_)
    {
        var toVisit = new Stack<(T Node, bool Opened)>([(node_, false)]);
        while (toVisit.TryPop(out (T Node, bool Opened) top))
        {
            if (top.Opened)
            {
                yield return top.Node;
                continue;
            }
            toVisit.Push((top.Node, true));
            foreach (T child in getChildren_(top.Node)) toVisit.Push((child, false));
        }
    }

    /// <summary>Each node before its subtree.</summary>
    public static IEnumerable<T> DepthFirstPreTraversal<T>(this T node_, Func<T, IEnumerable<T>> getChildren_)
    {
        yield return node_;
        var open = new Stack<IEnumerator<T>>([getChildren_(node_).GetEnumerator()]);
        try
        {
            while (open.TryPeek(out IEnumerator<T>? siblings))
            {
                if (siblings.MoveNext())
                {
                    T child = siblings.Current;
                    yield return child;
                    open.Push(getChildren_(child).GetEnumerator());
                }
                else
                {
                    open.Pop().Dispose();
                }
            }
        }
        finally
        {
            while (open.TryPop(out IEnumerator<T>? siblings)) siblings.Dispose();
        }
    }
}
