using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.IO;

namespace CV.Core;

/// <summary>
/// How to write or read a container: with the types of which registry, and with which replacements. Copies share their replacements.
/// </summary>
public struct SerializationSettings(CVSerializableTypeRegistry? typeRegistry)
{
    public CVSerializableTypeRegistry? TypeRegistry = typeRegistry;

    /// <summary>Makes the stream that the container is written to; none means memory.</summary>
    public Func<Stream?>? StreamFactory;

    /// <summary>Hears of the container's types after a write or a read. It refuses them by raising an error.</summary>
    public Action<ICVSerializedTypes>? ValidationCallback;

    public bool Report;

    private TypeLookup<Func<object, object?>>? _serializeReplacementFactories;
    private TypeLookup<Func<object, object?>>? _deserializeReplacementFactories;
    private Dictionary<int, int>? _deserializeTypeHashReplacements;

    public static implicit operator SerializationSettings(CVSerializableTypeRegistry? typeRegistry) => new(typeRegistry);

    /// <summary>Writes something else in place of each T. The function may return its argument to leave it as it is.</summary>
    public SerializationSettings RegisterSerializeReplacement<T>(Func<object, object?> replaceFactory)
    {
        (_serializeReplacementFactories ??= new()).Add(typeof(T), replaceFactory);
        return this;
    }

    /// <summary>Puts something else in the place of each T that was read.</summary>
    public SerializationSettings RegisterDeserializeReplacement<T>(Func<object, object?> replaceFactory)
    {
        (_deserializeReplacementFactories ??= new()).Add(typeof(T), replaceFactory);
        return this;
    }

    /// <summary>Reads what was stored under a type's old name as another type.</summary>
    public SerializationSettings RegisterDeserializeTypeNameReplacement(string typeName, Type replacementType) =>
        ReplaceTypeHash(typeName, CVSerializableTypeRegistry.GetTypeHash(replacementType));

    public SerializationSettings RegisterDeserializeTypeReplacement<T1, T2>() =>
        RegisterDeserializeTypeNameReplacement(CVSerializableTypeRegistry.GetTypeName(typeof(T1)), typeof(T2));

    /// <summary>Reads objects of a type that is no more as null.</summary>
    public SerializationSettings RegisterDeserializeTypeNameRemoval(string typeName) => ReplaceTypeHash(typeName, IDs.NULL);

    public SerializationSettings RegisterDeserializeTypeRemoval<T>() =>
        RegisterDeserializeTypeNameRemoval(CVSerializableTypeRegistry.GetTypeName(typeof(T)));

    public readonly bool TryGetSerializeReplacement(object? instance, out object? replacement) =>
        TryGetReplacement(instance, out replacement, _serializeReplacementFactories);

    public readonly bool TryGetDeserializeReplacement(object? instance, out object? replacement) =>
        TryGetReplacement(instance, out replacement, _deserializeReplacementFactories);

    public readonly bool TryGetDeserializeHashReplacement(int hash, out int replacementHash)
    {
        replacementHash = 0;
        return _deserializeTypeHashReplacements?.TryGetValue(hash, out replacementHash) == true;
    }

    /// <summary>False also when the rule for the object's type returns the object itself.</summary>
    public static bool TryGetReplacement(
        [NotNullWhen(true)] object? instance, out object? substitute, TypeLookup<Func<object, object?>>? replacementFactories)
    {
        substitute = null;
        if (instance == null || replacementFactories == null) return false;
        if (!replacementFactories.Lookup(instance.GetType(), out Func<object, object?>? replace) || replace == null) return false;

        object? replacement = replace(instance);
        if (ReferenceEquals(replacement, instance)) return false;
        substitute = replacement;
        return true;
    }

    private SerializationSettings ReplaceTypeHash(string typeName, int hash)
    {
        (_deserializeTypeHashReplacements ??= []).Add(CVSerializableTypeRegistry.GetTypeNameHash(typeName), hash);
        return this;
    }
}
