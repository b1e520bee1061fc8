using System;
using System.Collections;
using System.Collections.Generic;
using CV.Core.CollectionPool;
using CV.Core.Collections;

namespace CV.Core;

/// <summary>
/// A list for things that come and go while others watch. An entry leaves by itself when one of the tokens it was added with fires.
/// </summary>
public partial class CVLinkedList<T> : StrictStoredObject, IBindableCollection, IEnumerable<T>, IHasInspector
{
    private int _version;
    private WeakEvent? _onChange;
    private WeakEvent? _onAdd;
    private WeakEvent? _onRemove;

    public CVLinkedList()
    {
    }

    public CVLinkedList(IEnumerable<T>? items)
    {
        foreach (T item in items ?? []) AddLast(item);
    }

    public NodeImpl? First { get; private set; }

    public NodeImpl? Last { get; private set; }

    public int Count { get; private set; }

    public WeakEvent OnChange { get => _onChange ??= new WeakEvent(); set => _onChange = value; }

    /// <summary>Raised when the value is in the list and counted.</summary>
    public WeakEvent OnAdd => _onAdd ??= new WeakEvent();

    /// <summary>Raised when the value is out of the list and still counted.</summary>
    public WeakEvent OnRemove => _onRemove ??= new WeakEvent();

    public void AddDependency(IBindable? value) => value?.OnChange?.Add(OnChange);

    public void RemoveDependency(IBindable? value) => value?.OnChange?.Remove(OnChange);

    public NodeImpl AddFirst(T value, params ICallbackToken?[]? tokens) => Insert(null, value, First, tokens);

    public NodeImpl AddLast(T value, params ICallbackToken?[]? tokens) => Insert(Last, value, null, tokens);

    public NodeImpl AddBefore(NodeImpl node, T value, params ICallbackToken?[]? tokens) =>
        Insert(Own(node).Previous, value, node, tokens);

    public NodeImpl AddAfter(NodeImpl node, T value, params ICallbackToken?[]? tokens) =>
        Insert(Own(node), value, node.Next, tokens);

    /// <summary>Adds the value behind those that compare equal.</summary>
    public NodeImpl SortedInsert(T value, Comparison<T> comparison, params ICallbackToken?[]? tokens)
    {
        NodeImpl? next = First;
        while (next is not null && comparison(next.Value, value) <= 0) next = next.Next;
        return Insert(next is null ? Last : next.Previous, value, next, tokens);
    }

    public void Remove(NodeImpl node)
    {
        Unlink(Own(node));
        _onChange?.Invoke();
    }

    /// <summary>Removes the first entry that equals the value.</summary>
    public bool Remove(T value)
    {
        NodeImpl? node = Find(value);
        if (node is not null) Remove(node);
        return node is not null;
    }

    public bool Remove(Func<T, bool> where)
    {
        bool removed = false;
        ForEachNode(node =>
        {
            if (!where(node.Value)) return;
            Remove(node);
            removed = true;
        });
        return removed;
    }

    public T PopFirst() => Pop(First);

    public T PopLast() => Pop(Last);

    /// <summary>Runs the action on each value before it leaves. What the action adds stays in the list.</summary>
    public void Clear(Action<T>? action = null)
    {
        ForEachNode(node =>
        {
            action?.Invoke(node.Value);
            if (node.List == this) Unlink(node);
        });
        _onChange?.Invoke();
    }

    /// <summary>Moves all entries of another list to the front of this one. The tokens of the other list let go of them.</summary>
    /// <param name="token">Gives the token with which a moved entry leaves this list.</param>
    public void PrependAndClear(CVLinkedList<T> list, Func<T, ICallbackToken?>? token = null)
    {
        ArgumentNullException.ThrowIfNull(list);
        if (list == this || list.Count < 1) return;

        for (NodeImpl? node = list.First; node is not null; node = node.Next)
        {
            node.List = this;
            token?.Invoke(node.Value)?.OnInvoke(new RemoveNodeOperation(node));
            list._onRemove?.Invoke(node.Value);
            _onAdd?.Invoke(node.Value);
        }
        Join(list.Last, First);
        Join(null, list.First);
        Count += list.Count;
        list.Join(null, null);
        list.Count = 0;
        list._onChange?.Invoke();
        _onChange?.Invoke();
    }

    public bool Any(Func<T, bool> predicate)
    {
        ArgumentNullException.ThrowIfNull(predicate);
        for (NodeImpl? node = First; node is not null; node = node.Next)
        {
            if (predicate(node.Value)) return true;
        }
        return false;
    }

    public bool Contains(T item) => Find(item) is not null;

    /// <summary>The action may change the list. What leaves it before its turn is passed over.</summary>
    public void ForEach(Action<T> action_)
    {
        ArgumentNullException.ThrowIfNull(action_);
        ForEachNode(node => action_(node.Value));
    }

    public List<T> ToList()
    {
        var list = new List<T>(Count);
        ForEach(list.Add);
        return list;
    }

    public List<TResult> Select<TResult>(Func<T, TResult> select) => SelectWhere(select, static _ => true);

    public List<T> Where(Func<T, bool> where) => SelectWhere(static value => value, where);

    public List<TResult> SelectWhere<TResult>(Func<T, TResult> select, Func<TResult, bool> where)
    {
        List<TResult> results = [];
        ForEach(value =>
        {
            TResult result = select(value);
            if (where(result)) results.Add(result);
        });
        return results;
    }

    public List<TResult> WhereSelect<TResult>(Func<T, bool> where, Func<T, TResult> select)
    {
        List<TResult> results = [];
        ForEach(value =>
        {
            if (where(value)) results.Add(select(value));
        });
        return results;
    }

    /// <summary>Any change of the list ends the walk with an error.</summary>
    public Enumerator GetEnumerator() => new(this);

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Scripts see the values of this moment.</summary>
    public IScriptInspectable GetInspector() => new IListInspector(ToList());

    public override string ToString() => $"CVLinkedList<{typeof(T).DeclarationName(false)}>({Count})";

    private NodeImpl Own(NodeImpl node_)
    {
        ArgumentNullException.ThrowIfNull(node_);
        return node_.List == this ? node_ : throw new InvalidOperationException("node_.List != this");
    }

    private NodeImpl? Find(T value)
    {
        NodeImpl? node = First;
        while (node is not null && !EqualityComparer<T>.Default.Equals(node.Value, value)) node = node.Next;
        return node;
    }

    private T Pop(NodeImpl? node)
    {
        if (node is null) throw new InvalidOperationException("Count < 1");
        Remove(node);
        return node.Value;
    }

    private NodeImpl Insert(NodeImpl? previous, T value, NodeImpl? next, ICallbackToken?[]? tokens)
    {
        var node = new NodeImpl(this, value);
        Join(previous, node);
        Join(node, next);
        Count++;
        RemoveNodeOperation? remove = null;
        foreach (ICallbackToken? token in tokens ?? []) token?.OnInvoke(remove ??= new RemoveNodeOperation(node));
        _onAdd?.Invoke(value);
        _onChange?.Invoke();
        return node;
    }

    private void Unlink(NodeImpl node)
    {
        Join(node.Previous, node.Next);
        node.List = null;
        node.Previous = node.Next = null;
        try
        {
            _onRemove?.Invoke(node.Value);
        }
        finally
        {
            Count--;
        }
    }

    /// <summary>Makes two nodes neighbours. Null is the list's own end on that side.</summary>
    private void Join(NodeImpl? previous, NodeImpl? next)
    {
        if (previous is null) First = next;
        else previous.Next = next;
        if (next is null) Last = previous;
        else next.Previous = previous;
        _version++;
    }

    private void ForEachNode(Action<NodeImpl> action)
    {
        using var returner = ListPool<NodeImpl>.Use(out List<NodeImpl> nodes);
        for (NodeImpl? node = First; node is not null; node = node.Next) nodes.Add(node);
        foreach (NodeImpl node in nodes)
        {
            if (node.List == this) action(node);
        }
    }
}

public static class CVLinkedListExtensions
{
    /// <summary>Adds the value behind those that compare equal.</summary>
    public static CVLinkedList<T>.NodeImpl SortedInsert<T>(this CVLinkedList<T> list_, T value, params ICallbackToken?[]? tokens)
        where T : IComparable<T>
    {
        ArgumentNullException.ThrowIfNull(list_);
        return list_.SortedInsert(value, static (a, b) => a.CompareTo(b), tokens);
    }
}
