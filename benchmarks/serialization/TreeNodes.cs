using System;
using CV.Core;
using MemoryPack;
using MessagePack;

namespace Lyrra.Benchmarks.Serialization;

/// <summary>Nodes of a binary tree, the same for each library in the form that suits it best.</summary>
public static class TreeNodes
{
    public delegate T Make<T>(string name_, int number_, double ratio_, bool isOpen_, T? left_, T? right_);

    public static T? Create<T>(int count_, Make<T> make_, int index_ = 1) where T : class => index_ > count_ ? null : make_(
        "node " + index_ % 100, index_, index_ / 7.0, index_ % 2 == 0,
        Create(count_, make_, index_ * 2), Create(count_, make_, index_ * 2 + 1));
}

public class LooseNode : StoredObject
{
    public object? Name, Number, Ratio, IsOpen, Left, Right;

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
