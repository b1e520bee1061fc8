using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Ties the nodes of a plain linked list to tokens: a node leaves its list when one of its tokens fires.</summary>
public static class LinkedListExtensions
{
    public static LinkedListNode<T> AddFirst<T>(this LinkedList<T> list, T val, params CallbackToken?[]? tokens) =>
        list.QueueRemoval(list.AddFirst(val), tokens);

    public static LinkedListNode<T> AddLast<T>(this LinkedList<T> list, T val, params CallbackToken?[]? tokens) =>
        list.QueueRemoval(list.AddLast(val), tokens);

    public static LinkedListNode<T> AddBefore<T>(
        this LinkedList<T> list, LinkedListNode<T> node, T val, params CallbackToken?[]? tokens) =>
        list.QueueRemoval(list.AddBefore(node, val), tokens);

    public static LinkedListNode<T> AddAfter<T>(
        this LinkedList<T> list, LinkedListNode<T> node, T val, params CallbackToken?[]? tokens) =>
        list.QueueRemoval(list.AddAfter(node, val), tokens);

    /// <summary>Adds the value behind those that compare equal.</summary>
    public static LinkedListNode<T> SortedInsert<T>(
        this LinkedList<T> list, T item, Comparison<T> comparison, params CallbackToken?[]? tokens) =>
        list.QueueRemoval(HelperExtensions.SortedInsert(list, item, comparison), tokens);

    public static void AddFirst<T>(this LinkedList<T> list, LinkedListNode<T> newNode, params CallbackToken?[]? tokens)
    {
        list.AddFirst(newNode);
        list.QueueRemoval(newNode, tokens);
    }

    public static void AddLast<T>(this LinkedList<T> list, LinkedListNode<T> newNode, params CallbackToken?[]? tokens)
    {
        list.AddLast(newNode);
        list.QueueRemoval(newNode, tokens);
    }

    public static void AddBefore<T>(
        this LinkedList<T> list, LinkedListNode<T> node, LinkedListNode<T> newNode, params CallbackToken?[]? tokens)
    {
        list.AddBefore(node, newNode);
        list.QueueRemoval(newNode, tokens);
    }

    public static void AddAfter<T>(
        this LinkedList<T> list, LinkedListNode<T> node, LinkedListNode<T> newNode, params CallbackToken?[]? tokens)
    {
        list.AddAfter(node, newNode);
        list.QueueRemoval(newNode, tokens);
    }

    /// <summary>The first of the tokens to fire removes the node, if it is still in this list by then. Gives the node back.</summary>
    public static LinkedListNode<T> QueueRemoval<T>(
        this LinkedList<T> list, LinkedListNode<T> node, params CallbackToken?[]? tokens)
    {
        Action? remove = null;
        foreach (CallbackToken? token in tokens ?? [])
        {
            token?.OnInvoke(remove ??= () =>
            {
                if (node.List == list) list.Remove(node);
            });
        }
        return node;
    }

    /// <summary>The action may remove the value's own node.</summary>
    public static void ForEach<T>(this LinkedList<T>? list, Action<T> action_)
    {
        ArgumentNullException.ThrowIfNull(action_);
        for (LinkedListNode<T>? node = list?.First, next; node is not null; node = next)
        {
            next = node.Next;
            action_(node.Value);
        }
    }

    public static void Clear<T>(this LinkedList<T>? list, Action<T>? action)
    {
        if (action is not null) list.ForEach(action);
        list?.Clear();
    }
}
