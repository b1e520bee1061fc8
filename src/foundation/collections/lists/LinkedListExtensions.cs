using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Ties the nodes of a plain linked list to tokens: a node leaves its list when one of its tokens fires.</summary>
public static class LinkedListExtensions
{
    public static LinkedListNode<T> AddFirst<T>(this LinkedList<T> list_, T val_, params CallbackToken?[]? tokens_) =>
        list_.QueueRemoval(list_.AddFirst(val_), tokens_);

    public static LinkedListNode<T> AddLast<T>(this LinkedList<T> list_, T val_, params CallbackToken?[]? tokens_) =>
        list_.QueueRemoval(list_.AddLast(val_), tokens_);

    public static LinkedListNode<T> AddBefore<T>(
        this LinkedList<T> list, LinkedListNode<T> node, T val_, params CallbackToken?[]? tokens_) =>
        list.QueueRemoval(list.AddBefore(node, val_), tokens_);

    public static LinkedListNode<T> AddAfter<T>(
        this LinkedList<T> list, LinkedListNode<T> node, T val_, params CallbackToken?[]? tokens_) =>
        list.QueueRemoval(list.AddAfter(node, val_), tokens_);

    /// <summary>Adds the value behind those that compare equal.</summary>
    public static LinkedListNode<T> SortedInsert<T>(
        this LinkedList<T> list_, T item_, Comparison<T> comparison_, params CallbackToken?[]? tokens_) =>
        list_.QueueRemoval(HelperExtensions.SortedInsert(list_, item_, comparison_), tokens_);

    public static void AddFirst<T>(this LinkedList<T> list_, LinkedListNode<T> newNode_, params CallbackToken?[]? tokens_)
    {
        list_.AddFirst(newNode_);
        list_.QueueRemoval(newNode_, tokens_);
    }

    public static void AddLast<T>(this LinkedList<T> list_, LinkedListNode<T> newNode_, params CallbackToken?[]? tokens_)
    {
        list_.AddLast(newNode_);
        list_.QueueRemoval(newNode_, tokens_);
    }

    public static void AddBefore<T>(
        this LinkedList<T> list_, LinkedListNode<T> node_, LinkedListNode<T> newNode_, params CallbackToken?[]? tokens_)
    {
        list_.AddBefore(node_, newNode_);
        list_.QueueRemoval(newNode_, tokens_);
    }

    public static void AddAfter<T>(
        this LinkedList<T> list_, LinkedListNode<T> node_, LinkedListNode<T> newNode_, params CallbackToken?[]? tokens_)
    {
        list_.AddAfter(node_, newNode_);
        list_.QueueRemoval(newNode_, tokens_);
    }

    /// <summary>The first of the tokens to fire removes the node, if it is still in this list by then. Gives the node back.</summary>
    public static LinkedListNode<T> QueueRemoval<T>(
        this LinkedList<T> list_, LinkedListNode<T> node_, params CallbackToken?[]? tokens_)
    {
        Action? remove = null;
        foreach (CallbackToken? token in tokens_ ?? [])
        {
            token?.OnInvoke(remove ??= () =>
            {
                if (node_.List == list_) list_.Remove(node_);
            });
        }
        return node_;
    }

    /// <summary>The action may remove the value's own node.</summary>
    public static void ForEach<T>(this LinkedList<T>? list_, Action<T> action_)
    {
        ArgumentNullException.ThrowIfNull(action_);
        for (LinkedListNode<T>? node = list_?.First, next; node is not null; node = next)
        {
            next = node.Next;
            action_(node.Value);
        }
    }

    public static void Clear<T>(this LinkedList<T>? list_, Action<T>? action_)
    {
        if (action_ is not null) list_.ForEach(action_);
        list_?.Clear();
    }
}
