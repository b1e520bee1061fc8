using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// The types that containers may hold, by the hash of their names, with the factories that make them. Filled by its constructor, then
/// only read, by any number of threads. The hashes are in stored data: a registered type keeps its name and namespace for good.
/// </summary>
public class CVSerializableTypeRegistry
{
    private readonly Dictionary<int, Type> _hashToType = [];
    private readonly Dictionary<Type, int> _typeToHash = [];
    private readonly Dictionary<Type, Func<object?>> _typeToConstructor = [];
    private readonly Dictionary<Type, Func<int, object>> _typeToCollectionConstructor = [];
    private readonly Dictionary<Type, Func<int[], Array>> _typeToArrayConstructor = [];
    private CVSerializableTypeRegistry? _import;

    public CVSerializableTypeRegistry()
    {
        Register(typeof(object), () => new object());
        RegisterArrayType<object>();
        RegisterListType<object>();
        RegisterCollectionsOf<bool>();
        RegisterCollectionsOf<byte>();
        RegisterCollectionsOf<char>();
        RegisterCollectionsOf<decimal>();
        RegisterCollectionsOf<double>();
        RegisterCollectionsOf<int>();
        RegisterCollectionsOf<long>();
        RegisterCollectionsOf<sbyte>();
        RegisterCollectionsOf<short>();
        RegisterCollectionsOf<uint>();
        RegisterCollectionsOf<ulong>();
        RegisterCollectionsOf<ushort>();
    }

    /// <summary>The registered types, without those of the imported registry.</summary>
    public IReadOnlyCollection<Type> Types => _typeToHash.Keys;

    /// <summary>Registers a type that is made by its constructor without arguments, or as its zero value.</summary>
    public void RegisterObjectType<T>() where T : new() => Register(typeof(T), static () => new T());

    /// <summary>Registers a type with its factory, which takes the place of an earlier one.</summary>
    public void Register(Type type, Func<object?> factory)
    {
        _typeToConstructor[type] = factory;
        Register(type);
    }

    public void Register<T>() => Register(typeof(T));

    /// <summary>Registers a type that is only named, or made by default. A factory that it already has stays.</summary>
    public void Register(Type type_)
    {
        ArgumentNullException.ThrowIfNull(type_);
        int hash = GetTypeHash(type_);
        if (_hashToType.TryAdd(hash, type_)) _typeToHash.Add(type_, hash);
        else if (_hashToType[hash] != type_)
            throw new InvalidOperationException($"Hash Collision:\n{_hashToType[hash].DeclarationName(true)}\n{GetTypeName(type_)}");
    }

    public void RegisterListType<T>()
    {
        _typeToCollectionConstructor[typeof(List<T>)] = CreateListInstance<T>;
        Register<List<T>>();
    }

    public void RegisterDictionaryType<TKey, TValue>() where TKey : notnull
    {
        _typeToCollectionConstructor[typeof(Dictionary<TKey, TValue>)] = CreateDictionaryInstance<TKey, TValue>;
        Register<Dictionary<TKey, TValue>>();
    }

    public void RegisterArrayType<T>(int rank = 1)
    {
        Type type = rank < 2 ? typeof(T[]) : typeof(T).MakeArrayType(rank);
        _typeToArrayConstructor[type] = CreateArrayInstance<T>;
        Register(type);
    }

    /// <summary>Makes this registry find the types of another one, too. It creates instances with its own factories alone.</summary>
    public CVSerializableTypeRegistry Import(CVSerializableTypeRegistry other)
    {
        if (other._import == this) throw new InvalidOperationException("recursive import");
        _import = other;
        return this;
    }

    /// <summary>Null for a type that is not registered.</summary>
    public int? GetHash(Type type) => _typeToHash.TryGetValue(type, out int hash) ? hash : _import?.GetHash(type);

    /// <summary>Null for a hash that no registered type has.</summary>
    public Type? GetType(int hash) => _hashToType.TryGetValue(hash, out Type? type) ? type : _import?.GetType(hash);

    public object? CreateInstance(Type type) =>
        _typeToConstructor.TryGetValue(type, out Func<object?>? create) ? create() : Activator.CreateInstance(type, nonPublic: true);

    public object CreateCollectionInstance(Type type, int count) =>
        _typeToCollectionConstructor.TryGetValue(type, out Func<int, object>? create)
            ? create(count)
            : Activator.CreateInstance(type, count)!;

    public Array CreateArrayInstance(Type type, int[] counts) =>
        _typeToArrayConstructor.TryGetValue(type, out Func<int[], Array>? create)
            ? create(counts)
            : Array.CreateInstance(type.GetElementType()!, counts);

    /// <summary>The text whose hash stored data hold.</summary>
    public static string GetTypeName(Type type_)
    {
        ArgumentNullException.ThrowIfNull(type_);
        return type_.ToString();
    }

    public static int GetTypeHash(Type type) => GetTypeNameHash(GetTypeName(type));

    public static int GetTypeNameHash(string typeName_)
    {
        ArgumentNullException.ThrowIfNull(typeName_);
        return typeName_.GetDeterministicHashCode();
    }

    public static object CreateListInstance<T>(int count) => new List<T>(count);

    public static object CreateDictionaryInstance<TKey, TValue>(int count) where TKey : notnull => new Dictionary<TKey, TValue>(count);

    public static Array CreateArrayInstance<T>(int[] counts) =>
        counts.Length == 1 ? new T[counts[0]] : Array.CreateInstance(typeof(T), counts);

    private void RegisterCollectionsOf<T>()
    {
        RegisterArrayType<T>();
        RegisterListType<T>();
    }
}
