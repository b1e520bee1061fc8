/*
 * Measures writing and reading the same kind of tree with CVSerializer, MessagePack and
 * MemoryPack. Four trees are built with one size, one for each pairing of a serializer with a
 * loose or typed form. Setup turns each into bytes once, which the read benchmarks take as input,
 * while the write benchmarks start from the trees. Only compare within a pair: loose with
 * MessagePack, typed with MemoryPack.
 */
using System;
using BenchmarkDotNet.Attributes;
using CV.Core;
using MemoryPack;
using MessagePack;

namespace Lyrra.Benchmarks.Serialization;

/// <summary>
/// A tree of 4,000 objects through the container and through its peers: MessagePack names each object's type as the container does,
/// MemoryPack keeps references but must know the types beforehand.
/// </summary>
[MemoryDiagnoser]
public class ContainerBenchmarks
{
    /// <summary>
    /// Shared by all four trees; a different size for one of them would make its times and bytes
    /// incomparable.
    /// </summary>
    private const int Count = 4_000;

    private static readonly SerializationSettings _settings = new TreeTypes();

    /// <summary>
    /// The lambda receives both subtrees as arguments, so a node is made after its children. The
    /// other three trees differ only in the node's type.
    /// </summary>
    private readonly LooseNode _looseNode = TreeNodes.Create<LooseNode>(Count, (name, number, ratio, isOpen, left, right) =>
        new() { Name = name, Number = number, Ratio = ratio, IsOpen = isOpen, Left = left, Right = right })!;

    private readonly M _looseMessage = TreeNodes.Create<M>(Count, (name, number, ratio, isOpen, left, right) =>
        new() { Name = name, Number = number, Ratio = ratio, IsOpen = isOpen, Left = left, Right = right })!;

    private readonly TypedNode _typedNode = TreeNodes.Create<TypedNode>(Count, (name, number, ratio, isOpen, left, right) =>
        new() { Name = name, Number = number, Ratio = ratio, IsOpen = isOpen, Left = left, Right = right })!;

    private readonly TypedMemory _typedMemory = TreeNodes.Create<TypedMemory>(Count, (name, number, ratio, isOpen, left, right) =>
        new() { Name = name, Number = number, Ratio = ratio, IsOpen = isOpen, Left = left, Right = right })!;

    /// <summary>
    /// Filled by Setup; the read benchmarks depend on it having run.
    /// </summary>
    private byte[] _looseContainer = [], _looseMessagePack = [], _typedContainer = [], _typedMemoryPack = [];

    [GlobalSetup]
    public void Setup()
    {
        _looseContainer = CVSerializer.Serialize(_looseNode, _settings)!;
        // Typeless writes the type's name along with the object, which is why reading it back
        // needs no type argument.
        _looseMessagePack = MessagePackSerializer.Typeless.Serialize(_looseMessage);
        _typedContainer = CVSerializer.Serialize(_typedNode, _settings)!;
        _typedMemoryPack = MemoryPackSerializer.Serialize(_typedMemory);
        // The leading slashes keep BenchmarkDotNet from taking the line for a measurement.
        Console.WriteLine(
            $"// Bytes, loose: container {_looseContainer.Length}, MessagePack {_looseMessagePack.Length}; "
            + $"typed: container {_typedContainer.Length}, MemoryPack {_typedMemoryPack.Length}");
    }

    /// <summary>
    /// Hands out the bytes themselves, since the method returns an object and no assignment
    /// converts the serializer's result as in Setup.
    /// </summary>
    [Benchmark]
    public object WriteLoose_Container() => CVSerializer.Serialize(_looseNode, _settings).Bytes!;

    [Benchmark]
    public object WriteLoose_MessagePack() => MessagePackSerializer.Typeless.Serialize(_looseMessage);

    [Benchmark]
    public object ReadLoose_Container() => CVDeserializer.Deserialize<LooseNode>(_looseContainer, _settings)!;

    [Benchmark]
    public object ReadLoose_MessagePack() => MessagePackSerializer.Typeless.Deserialize(_looseMessagePack)!;

    [Benchmark]
    public object WriteTyped_Container() => CVSerializer.Serialize(_typedNode, _settings).Bytes!;

    [Benchmark]
    public object WriteTyped_MemoryPack() => MemoryPackSerializer.Serialize(_typedMemory);

    [Benchmark]
    public object ReadTyped_Container() => CVDeserializer.Deserialize<TypedNode>(_typedContainer, _settings)!;

    /// <summary>
    /// The type has to be given here, as the bytes don't name it.
    /// </summary>
    [Benchmark]
    public object ReadTyped_MemoryPack() => MemoryPackSerializer.Deserialize<TypedMemory>(_typedMemoryPack)!;

    private sealed class TreeTypes : CVSerializableTypeRegistry
    {
        /// <summary>
        /// A node type that is to go through the container in these benchmarks is registered here;
        /// the peers' trees don't use these settings.
        /// </summary>
        public TreeTypes()
        {
            RegisterObjectType<LooseNode>();
            RegisterObjectType<TypedNode>();
        }
    }
}
