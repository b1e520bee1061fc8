using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace CV.Praxel;

/// <summary>A place that routes lead through. Its own equality says which places are the same.</summary>
public interface IPathNode
{
    IEnumerable<IPathNode> GetConnections();

    Vector3 GetPosition();
}

public static class Pathing
{
    /// <summary>
    /// The best route by the sum of its squared steps: it prefers many short ones. Null where none leads there, which is known only after
    /// all places that can be reached were visited.
    /// </summary>
    public static Path<IPathNode>? FindPath(IPathNode start, IPathNode destination)
    {
        var closed = new HashSet<IPathNode>();
        var open = new PriorityQueue<double, Path<IPathNode>>();
        open.Enqueue(0, new Path<IPathNode>(start));
        while (!open.IsEmpty)
        {
            Path<IPathNode> path = open.Dequeue();
            IPathNode last = path.LastStep;
            if (closed.Contains(last)) continue;
            if (last.Equals(destination)) return path;
            closed.Add(last);
            foreach (IPathNode next in last.GetConnections())
            {
                Path<IPathNode> longer = path.AddStep(next, NodeDistance(last, next));
                open.Enqueue(longer.TotalCost + NodeDistance(destination, next), longer);
            }
        }

        return null;
    }

    /// <summary>Squared.</summary>
    public static double NodeDistance(IPathNode nodeA, IPathNode nodeB) => Vector3.DistanceSquared(nodeA.GetPosition(), nodeB.GetPosition());
}

/// <summary>A route, from its end back to its start. Longer ones share its steps.</summary>
public sealed class Path<Node>(Node lastStep, Path<Node>? previousSteps, double totalCost) : IEnumerable<Node>
{
    public Path(Node start) : this(start, null, 0)
    {
    }

    public Node LastStep { get; } = lastStep;

    public Path<Node>? PreviousSteps { get; } = previousSteps;

    public double TotalCost { get; } = totalCost;

    public Path<Node> AddStep(Node step, double stepCost) => new(step, this, TotalCost + stepCost);

    public IEnumerator<Node> GetEnumerator()
    {
        for (Path<Node>? path = this; path is not null; path = path.PreviousSteps) yield return path.LastStep;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Gives the lowest priority first, and equal ones in the order in which they came.</summary>
public sealed class PriorityQueue<P, V> where P : notnull
{
    private readonly SortedDictionary<P, Queue<V>> _list = [];

    public bool IsEmpty => _list.Count == 0;

    public void Enqueue(P priority, V value)
    {
        if (!_list.TryGetValue(priority, out Queue<V>? values)) _list[priority] = values = new Queue<V>();
        values.Enqueue(value);
    }

    /// <summary>An error where it is empty.</summary>
    public V Dequeue()
    {
        (P priority, Queue<V> values) = _list.First();
        V value = values.Dequeue();
        if (values.Count == 0) _list.Remove(priority);
        return value;
    }
}
