/*
 * Builds one binary tree in several node shapes, so that serializers can be compared on equal
 * data. TreeNodes.Create fixes the shape and the values but knows no node type: the caller's
 * delegate turns them into a node. LooseNode holds its members as object, while TypedNode and
 * TypedMemory declare their types.
 */
using System;
using CV.Core;
using MemoryPack;
using MessagePack;

namespace Lyrra.Benchmarks.Serialization;

/// <summary>Nodes of a binary tree, the same for each library in the form that suits it best.</summary>
public static class TreeNodes
{
    public delegate T Make<T>(string name, int number, double ratio, bool isOpen, T? left, T? right);

    /// <summary>
    /// The children of node i are 2i and 2i + 1, as in a heap, so the tree has exactly count nodes.
    /// With count 3, node 1 gets 2 and 3, whose children 4 to 7 lie past the count and are null.
    /// </summary>
    public static T? Create<T>(int count, Make<T> make, int index = 1) where T : class => index > count ? null : make(
        "node " + index % 100, index, index / 7.0, index % 2 == 0,
        Create(count, make, index * 2), Create(count, make, index * 2 + 1));
}

public class LooseNode : StoredObject
{
    public object? Name, Number, Ratio, IsOpen, Left, Right;

    /// <summary>
    /// Each lambda returns a reference to its field, so one entry can both read and write it.
    /// </summary>
    private static readonly StoredMembers<LooseNode> _members = new()
    {
        { "Name", o => ref o.Name },
        { "Number", o => ref o.Number },
        { "Ratio", o => ref o.Ratio },
        { "IsOpen", o => ref o.IsOpen },
        { "Left", o => ref o.Left },
        { "Right", o => ref o.Right },
    };

    protected override StoredMembers Members => _members;
}

public class TypedNode : StoredObject
{
    public string? Name;
    public int Number;
    public double Ratio;
    public bool IsOpen;
    public TypedNode? Left, Right;

    private static readonly StoredMembers<TypedNode> _members = new()
    {
        { "Name", o => ref o.Name },
        { "Number", o => ref o.Number },
        { "Ratio", o => ref o.Ratio },
        { "IsOpen", o => ref o.IsOpen },
        { "Left", o => ref o.Left },
        { "Right", o => ref o.Right },
    };

    protected override StoredMembers Members => _members;
}

[MemoryPackable(GenerateType.CircularReference)]
public partial class TypedMemory
{
    [MemoryPackOrder(0)] public string? Name;
    [MemoryPackOrder(1)] public int Number;
    [MemoryPackOrder(2)] public double Ratio;
    [MemoryPackOrder(3)] public bool IsOpen;
    [MemoryPackOrder(4)] public TypedMemory? Left;
    [MemoryPackOrder(5)] public TypedMemory? Right;
}
