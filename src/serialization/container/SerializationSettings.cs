using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.IO;

namespace CV.Core;

/// <summary>
/// How to write or read a container: with the types of which registry, and with which replacements. Copies share their replacements.
/// </summary>
public struct SerializationSettings(CVSerializableTypeRegistry? typeRegistry_)
{
    public CVSerializableTypeRegistry? TypeRegistry = typeRegistry_;

    /// <summary>Makes the stream that the container is written to; none means memory.</summary>
    public Func<Stream?>? StreamFactory;

    /// <summary>Hears of the container's types after a write or a read. It refuses them by raising an error.</summary>
    public Action<ICVSerializedTypes>? ValidationCallback;

    public bool Report;

    private TypeLookup<Func<object, object?>>? _serializeReplacementFactories;
    private TypeLookup<Func<object, object?>>? _deserializeReplacementFactories;
    private Dictionary<int, int>? _deserializeTypeHashReplacements;

    public static implicit operator SerializationSettings(CVSerializableTypeRegistry? typeRegistry_) => new(typeRegistry_);

    /// <summary>Writes something else in place of each T. The function may return its argument to leave it as it is.</summary>
    public SerializationSettings RegisterSerializeReplacement<T>(Func<object, object?> replaceFactory_)
    {
        (_serializeReplacementFactories ??= new()).Add(typeof(T), replaceFactory_);
        return this;
    }

    /// <summary>Puts something else in the place of each T that was read.</summary>
    public SerializationSettings RegisterDeserializeReplacement<T>(Func<object, object?> replaceFactory_)
    {
        (_deserializeReplacementFactories ??= new()).Add(typeof(T), replaceFactory_);
        return this;
    }

    /// <summary>Reads what was stored under a type's old name as another type.</summary>
    public SerializationSettings RegisterDeserializeTypeNameReplacement(string typeName_, Type replacementType_) =>
        ReplaceTypeHash(typeName_, CVSerializableTypeRegistry.GetTypeHash(replacementType_));

    public SerializationSettings RegisterDeserializeTypeReplacement<T1, T2>() =>
        RegisterDeserializeTypeNameReplacement(CVSerializableTypeRegistry.GetTypeName(typeof(T1)), typeof(T2));

    /// <summary>Reads objects of a type that is no more as null.</summary>
    public SerializationSettings RegisterDeserializeTypeNameRemoval(string typeName_) => ReplaceTypeHash(typeName_, IDs.NULL);

    public SerializationSettings RegisterDeserializeTypeRemoval<T>() =>
        RegisterDeserializeTypeNameRemoval(CVSerializableTypeRegistry.GetTypeName(typeof(T)));

    public readonly bool TryGetSerializeReplacement(object? object_, out object? replacement_) =>
        TryGetReplacement(object_, out replacement_, _serializeReplacementFactories);

    public readonly bool TryGetDeserializeReplacement(object? object_, out object? replacement_) =>
        TryGetReplacement(object_, out replacement_, _deserializeReplacementFactories);

    public readonly bool TryGetDeserializeHashReplacement(int hash_, out int replacementHash_)
    {
        replacementHash_ = 0;
        return _deserializeTypeHashReplacements?.TryGetValue(hash_, out replacementHash_) == true;
    }

    /// <summary>False also when the rule for the object's type returns the object itself.</summary>
    public static bool TryGetReplacement(
        [NotNullWhen(true)] object? object_, out object? replacement_, TypeLookup<Func<object, object?>>? replacementFactories_)
    {
        replacement_ = null;
        if (object_ == null || replacementFactories_ == null) return false;
        if (!replacementFactories_.Lookup(object_.GetType(), out Func<object, object?>? replace) || replace == null) return false;

        object? replacement = replace(object_);
        if (ReferenceEquals(replacement, object_)) return false;
        replacement_ = replacement;
        return true;
    }

    private SerializationSettings ReplaceTypeHash(string typeName_, int hash_)
    {
        (_deserializeTypeHashReplacements ??= []).Add(CVSerializableTypeRegistry.GetTypeNameHash(typeName_), hash_);
        return this;
    }
}
