/*
 * Walks a tree from its root through a function that gives a node's children, keeping pending work
 * in a queue or stack instead of recursing. Nothing runs until the result is enumerated, and a
 * cycle in the data has no end.
 */
using System;
using System.Collections.Generic;

namespace CV.Core;

// Lazy walks over a tree. They remember no nodes: one that is reached twice comes twice.
public static partial class HelperExtensions
{
    /// <summary>Level by level.</summary>
    public static IEnumerable<T> BreadthFirstTraversal<T>(this T root, Func<T, IEnumerable<T>> getChildren)
    {
        var toVisit = new Queue<T>([root]);
        while (toVisit.TryDequeue(out T? node))
        {
            // The node goes out before its children are asked for, so the consumer can still
            // change them.
            yield return node;
            foreach (T child in getChildren(node)) toVisit.Enqueue(child);
        }
    }

    /// <summary>Each node after its subtree. Children come from the last to the first.</summary>
    public static IEnumerable<T> DepthFirstPostTraversal<T>(this T node, Func<T, IEnumerable<T>> getChildren)
    {
        var toVisit = new Stack<(T Node, bool Opened)>([(node, false)]);
        while (toVisit.TryPop(out (T Node, bool Opened) top))
        {
            if (top.Opened)
            {
                yield return top.Node;
                continue;
            }
            // The node goes back beneath its children, marked as opened: a root a with children b
            // and c comes out as c, b, a.
            toVisit.Push((top.Node, true));
            foreach (T child in getChildren(top.Node)) toVisit.Push((child, false));
        }
    }

    /// <summary>Each node before its subtree.</summary>
    public static IEnumerable<T> DepthFirstPreTraversal<T>(this T node, Func<T, IEnumerable<T>> getChildren)
    {
        yield return node;
        // One enumerator stays open per level of the current path, so a child list is read only as
        // far as the walk gets.
        var open = new Stack<IEnumerator<T>>([getChildren(node).GetEnumerator()]);
        try
        {
            while (open.TryPeek(out IEnumerator<T>? siblings))
            {
                if (siblings.MoveNext())
                {
                    T child = siblings.Current;
                    yield return child;
                    open.Push(getChildren(child).GetEnumerator());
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
