using System;
using System.Collections;
using System.Collections.Concurrent;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>How the values of a type are stored. The first kind that fits counts.</summary>
internal enum StoredKind
{
    Members,
    OwnBytes,
    ByteArray,
    List,
    Dictionary,
    Enumeration,
    None,
}

/// <summary>A type as writer, reader and cloner see it, worked out once.</summary>
internal sealed class StoredType
{
    private static readonly ConcurrentDictionary<Type, StoredType> _types = new();

    private StoredType(Type type)
    {
        Type = type;
        ReservedID = IDs.ReservedTypeID(type);
        Kind = type switch
        {
            _ when type.IsAssignableTo(typeof(ICVSerializable)) => StoredKind.Members,
            _ when type.IsAssignableTo(typeof(ICVSerializableValue)) => StoredKind.OwnBytes,
            _ when type == typeof(byte[]) => StoredKind.ByteArray,
            _ when type.IsAssignableTo(typeof(IList)) => StoredKind.List,
            _ when type.IsAssignableTo(typeof(IDictionary)) => StoredKind.Dictionary,
            { IsEnum: true } => StoredKind.Enumeration,
            _ => StoredKind.None,
        };
        EntryTypes = type.IsArray ? [type.GetElementType()!] : type.GetGenericArguments();
    }

    public Type Type { get; }

    public StoredKind Kind { get; }

    public ushort? ReservedID { get; }

    /// <summary>The declared type of a list's elements, or those of a dictionary's keys and values.</summary>
    public Type[] EntryTypes { get; }

    public bool IsPlainList => Type.IsConstructedGenericType && Type.GetGenericTypeDefinition() == typeof(List<>);

    public static StoredType Of(Type type) => _types.GetOrAdd(type, static type => new StoredType(type));
}
