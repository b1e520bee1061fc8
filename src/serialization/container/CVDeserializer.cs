using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using System.Text;

namespace CV.Core;

/// <summary>
/// Reads a container back into objects: makes them all, then fills them, those referred to first, then runs their hooks. An object that
/// can't be read is an error only to the objects that refer to it.
/// </summary>
public sealed class CVDeserializer : ICVSerializedTypes
{
    private readonly SerializationSettings _settings;
    private readonly CVSerializableTypeRegistry _typeRegistry;
    private readonly ByteSource _source;
    private readonly BinaryReader _reader;

    private TableType[] _types = [];
    private string[] _strings = [];
    private Range[] _blocks = [];
    private object?[] _references = [];

    // Damaged data can have a million blocks without a type: they share an error, and nothing raises it.
    private DeserializationError? _tooShort, _typeBeyondTable;

    private CVDeserializer(ByteSource source, SerializationSettings settings)
    {
        _settings = settings;
        _typeRegistry = settings.TypeRegistry ?? throw new ArgumentNullException("_typeRegistry");
        _source = source;
        _reader = new BinaryReader(source, Encoding.UTF8);
    }

    /// <summary>The numbers of the container's entries, if the settings ask for them.</summary>
    public SerializationReport? Report { get; private set; }

    /// <summary>
    /// Reads a container. One that is older than its readers has neither an object nor bytes in its result: a reader of saved records
    /// must take that for damage, never for an empty record. No bytes at all give the same empty result.
    /// </summary>
    public static SerializationResult Deserialize(byte[]? bytes, SerializationSettings settings) =>
        bytes is { Length: > 0 } ? Read(bytes, bytes.Length, bytes, settings) : default;

    /// <summary>Reads a container from the stream's position to its end. An old one gives an empty result, as it does from bytes.</summary>
    public static SerializationResult Deserialize(Stream stream_, SerializationSettings settings)
    {
        ArgumentNullException.ThrowIfNull(stream_);
        using var copy = new MemoryStream();
        stream_.CopyTo(copy);
        return Read(copy.GetBuffer(), (int)copy.Length, null, settings);
    }

    /// <summary>The object of a container, or the default where there are no bytes, and where the container is too old.</summary>
    public static T? Deserialize<T>(byte[]? bytes, SerializationSettings settings) =>
        bytes is { Length: > 0 } ? (T?)Deserialize(bytes, settings).Object : default;

    public static T? Deserialize<T>(Stream stream, SerializationSettings settings) => (T?)Deserialize(stream, settings).Object;

    public static T? Base64DecodeAndDeserialize<T>(string? text, SerializationSettings settings) =>
        string.IsNullOrEmpty(text) ? default : Deserialize<T>(Convert.FromBase64String(text), settings);

    public IEnumerable<Type?> GetSerializedTypes() => _types.Select(type => type.Stored?.Type);

    private static SerializationResult Read(byte[] container, int count, byte[]? bytes, SerializationSettings settings)
    {
        var deserializer = new CVDeserializer(new ByteSource(container, count), settings);
        try
        {
            object? root = deserializer.ReadContainer();
            settings.ValidationCallback?.Invoke(deserializer);
            return new SerializationResult(root, bytes, deserializer.Report);
        }
        catch (VersionException error)
        {
            CVDebug.LogVerbose($"Deserialization failed with version error: {error.Message}");
            return default;
        }
    }

    private object? ReadContainer()
    {
        ReadTables();
        Range rest = (int)_source.Position..(int)_source.Length;

        for (int id = 0; id < _references.Length; id++) _references[id] = CreateObject(id);
        for (int id = _references.Length - 1; id >= 0; id--) _references[id] = FillObject(id, _references[id]);
        for (int id = _references.Length - 1; id >= 0; id--) (_references[id] as ICVSerializable)?.PostObjectDeserialize();

        _source.Enter(rest);
        int typeID = _source.ReadUInt16();
        object? root = ReadValue(typeID);
        if (root is DeserializationError error) ExceptionDispatchInfo.Throw(error.Exception);
        (root as IContainerRoot)?.OnRead(_references);
        return typeID == IDs.REFERENCE || root is ICVSerializable ? root : Replace(root);
    }

    private void ReadTables()
    {
        byte version = _reader.ReadByte();
        if (version < ContainerFormat.Version) throw new VersionException("Versions less than 4 are no longer supported.");

        _types = new TableType[_source.CheckCount(_source.ReadUInt16(), sizeof(int))];
        for (int id = 0; id < _types.Length; id++)
        {
            int hash = _source.ReadInt32();
            bool isReplaced = _settings.TryGetDeserializeHashReplacement(hash, out int replacement);
            Type? type = _typeRegistry.GetType(isReplaced ? replacement : hash);
            _types[id] = new TableType(type == null ? null : StoredType.Of(type), isReplaced);
        }

        for (int count = _source.ReadUInt16(); count > 0; count--)
        {
            int id = _source.ReadUInt16();
            byte typeVersion = _reader.ReadByte();
            if (id < _types.Length) _types[id].Version = typeVersion;
        }

        _strings = new string[_source.CheckCount(_source.ReadInt32())];
        for (int id = 0; id < _strings.Length; id++) _strings[id] = ReadText(id);

        _blocks = new Range[_source.CheckCount(_source.ReadInt32(), sizeof(int))];
        for (int id = 0; id < _blocks.Length; id++)
        {
            int length = _source.ReadInt32();
            int start = (int)_source.Position;
            _source.Take(length);
            _blocks[id] = start..(start + length);
        }
        _references = new object?[_blocks.Length];

        if (_settings.Report)
        {
            Report = new SerializationReport
            {
                TypeByteCount = _types.Length,
                VersionByteCount = _types.Count(type => type.Version != 0),
                StringByteCount = _strings.Length,
                ReferenceByteCount = _references.Length,
                Strings = _strings,
            };
        }
    }

    private string ReadText(int id)
    {
        try
        {
            string text = Encoding.UTF8.GetString(_source.Take(_reader.Read7BitEncodedInt()));
            return string.IsInterned(text) ?? text;
        }
        catch (Exception error)
        {
            throw new InvalidOperationException($"Failed to deserialize string {id}", error);
        }
    }

    /// <summary>The object of a block: complete where it needs nothing else, still empty where it refers to others.</summary>
    private object? CreateObject(int id)
    {
        try
        {
            _source.Enter(_blocks[id]);
            if (_source.Remaining < sizeof(ushort)) return _tooShort ??= new(new EndOfStreamException("A block has no type id."));
            int typeID = _source.ReadUInt16();
            if (typeID >= _types.Length) return typeID < IDs.RESERVED ? _typeBeyondTable ??= new(NoType(typeID)) : ReadValue(typeID);
            ref TableType type = ref _types[typeID];
            if (type.Stored == null) return type.IsReplaced ? null : type.Error ??= new(UnknownType(typeID));
            return type.Stored.Kind switch
            {
                StoredKind.Members => _typeRegistry.CreateInstance(type.Stored.Type),
                StoredKind.List or StoredKind.Dictionary => CreateCollection(type.Stored),
                StoredKind.None => null,
                _ => ReadValue(typeID),
            };
        }
        catch (Exception error)
        {
            return new DeserializationError(error);
        }
    }

    /// <summary>
    /// Fills the object of a block. The result is what references to the block find: the object, its replacement or the error that it came
    /// to.
    /// </summary>
    private object? FillObject(int id, object? instance)
    {
        if (instance is null or DeserializationError) return instance;
        try
        {
            _source.Enter(_blocks[id]);
            int typeID = _source.ReadUInt16();
            DeserializationError? error = instance switch
            {
                ICVSerializable value => ReadMembers(value, typeID),
                ICVSerializableValue or byte[] => null,
                IList or IDictionary => ReadEntries(instance, GetStored(typeID)),
                _ => null,
            };
            return error == null ? Replace(instance) : error with { IsInStep = true };
        }
        catch (Exception error)
        {
            return new DeserializationError(error);
        }
    }

    private DeserializationError? ReadMembers(ICVSerializable instance, int typeID)
    {
        for (int count = _source.ReadUInt16(); count > 0; count--)
        {
            int memberID = _source.ReadInt32();
            if ((uint)memberID >= _strings.Length) throw new ArgumentOutOfRangeException("memberID", "memberID >= Strings.Length");

            string name = _strings[memberID];
            DeserializationError? error = ReadMember(instance, _types[typeID].Version, name);
            if (error == null || error.IsInStep && instance.MemberDeserializationError(name, error.Exception)) continue;
            return error.Inside(new InvalidOperationException(
                $"Failed to deserialize member: {instance.GetTypeDeclarationName(false)}.{name}", error.Exception));
        }
        return null;
    }

    private DeserializationError? ReadMember(ICVSerializable instance, byte version, string name)
    {
        bool isRead = false;
        try
        {
            object? value = ReadValue();
            if (value is DeserializationError error) return error;
            isRead = true;
            instance.Deserialize(version, name, value);
            return null;
        }
        catch (Exception error)
        {
            return new DeserializationError(error, isRead);
        }
    }

    /// <summary>
    /// Reads a value where it stands. One that can't be had, though all its bytes were read, is a <see cref="DeserializationError"/>.
    /// </summary>
    private object? ReadValue(int typeID = IDs.UNKNOWN)
    {
        if (typeID == IDs.UNKNOWN) typeID = _source.ReadUInt16();
        switch (typeID)
        {
            case IDs.REFERENCE: return GetReference(_source.ReadInt32());
            case IDs.NULL: return null;
            case IDs.STRING: return GetString(_source.ReadInt32());
            case IDs.BOOLEAN: return Boxed.Of(_reader.ReadByte() != 0);
            case IDs.INT32: return Boxed.Of(_source.ReadInt32());
            case IDs.INT64: return Boxed.Of(_source.ReadInt64());
            case IDs.DOUBLE: return _reader.ReadDouble();
            case IDs.SINGLE: return _reader.ReadSingle();
            case IDs.BYTE: return _reader.ReadByte();
            case IDs.SBYTE: return _reader.ReadSByte();
            case IDs.INT16: return _reader.ReadInt16();
            case IDs.UINT16: return _reader.ReadUInt16();
            case IDs.UINT32: return _reader.ReadUInt32();
            case IDs.UINT64: return _reader.ReadUInt64();
            case IDs.DECIMAL: return _reader.ReadDecimal();
            case IDs.CHAR: return _reader.ReadChar();
            case IDs.TIMESPAN: return new TimeSpan(_source.ReadInt64());
            case IDs.DATETIME: return new DateTime(_source.ReadInt64());
            case IDs.BYTE_ARRAY: return _source.Take(_source.ReadInt32()).ToArray();
        }

        StoredType type = GetStored(typeID);
        switch (type.Kind)
        {
            case StoredKind.Enumeration:
                return GetString(_source.ReadInt32()) is string text && Enum.TryParse(type.Type, text, out object? value)
                    ? value
                    : new DeserializationError(new FormatException($"No {type.Type.DeclarationName(true)} has that name"));
            case StoredKind.OwnBytes:
                var ownBytes = _typeRegistry.CreateInstance(type.Type) as ICVSerializableValue
                    ?? throw new InvalidOperationException("Unable to instantiate type: " + type.Type.DeclarationName(true));
                ownBytes.Deserialize(_reader);
                return ownBytes;
            case StoredKind.None:
                throw new InvalidOperationException();
        }

        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (type.Kind == StoredKind.Members)
        {
            var members = (ICVSerializable)_typeRegistry.CreateInstance(type.Type)!;
            if (ReadMembers(members, typeID) is { } error) return error with { IsInStep = false };
            members.PostObjectDeserialize();
            return Replace(members);
        }

        long start = _source.Position;
        object collection = CreateCollection(type);
        _source.Position = start;
        return ReadEntries(collection, type) is { } entryError ? entryError with { IsInStep = false } : collection;
    }

    private object CreateCollection(StoredType type)
    {
        int count = _source.CheckCount(_source.ReadUInt16());
        return type.Type.IsArray
            ? _typeRegistry.CreateArrayInstance(type.Type, ReadLengths(type.Type.GetArrayRank(), count))
            : _typeRegistry.CreateCollectionInstance(type.Type, count);
    }

    private int[] ReadLengths(int rank, int count)
    {
        if (rank == 1) return [count];
        var lengths = new int[rank];
        for (int i = 0; i < rank; i++) lengths[i] = SerializationHelpers.Read7BitEncodedInt32(_reader);
        if (lengths.Any(length => length < 0) || lengths.Aggregate(1L, (product, length) => product * length) != count)
            throw new InvalidDataException($"The lengths {string.Join(" × ", lengths)} don't make {count} elements.");
        return lengths;
    }

    private DeserializationError? ReadEntries(object collection, StoredType type)
    {
        int count = _source.ReadUInt16();
        if (collection is Array { Rank: > 1 and int rank }) ReadLengths(rank, count);
        if (count == 0) return null;

        Type firstType = type.EntryTypes[0];
        int firstID = ReadEntryTypeID(firstType);
        if (collection is IList list)
        {
            for (int i = 0; i < count; i++)
            {
                object? element = ReadEntry(firstType, firstID);
                if (element is DeserializationError error) return error;
                list.Put(i, element);
            }
            return null;
        }

        Type valueType = type.EntryTypes[1];
        int valueID = ReadEntryTypeID(valueType);
        var dictionary = (IDictionary)collection;
        for (int i = 0; i < count; i++)
        {
            object? key = ReadEntry(firstType, firstID);
            if (key is DeserializationError keyError) return keyError.Inside(new DeserializeDictionaryKeyException(keyError.Exception));
            object? value = ReadEntry(valueType, valueID);
            if (value is DeserializationError error)
                return error.Inside(new DeserializeDictionaryValueException(key, error.Exception));
            dictionary.Add(key!, value);
        }
        return null;
    }

    /// <summary>The id that all entries have in common, if the declared type gives them one.</summary>
    private int ReadEntryTypeID(Type type) =>
        type == typeof(string) ? IDs.STRING
        : type.IsValueType ? _source.ReadUInt16()
        : IDs.UNKNOWN;

    /// <summary>Numbers take the declared width, which differs from the stored one when a collection's type was replaced.</summary>
    private object? ReadEntry(Type type, int typeID)
    {
        object? value = ReadValue(typeID);
        return !type.IsValueType || value is null or DeserializationError || value.GetType() == type
            ? value
            : Convert.ChangeType(value, type, CultureInfo.InvariantCulture);
    }

    private object? Replace(object? value) => _settings.TryGetDeserializeReplacement(value, out object? other) ? other : value;

    private object? GetReference(int refID_) => (uint)refID_ < _references.Length
        ? _references[refID_]
        : new DeserializationError(new ArgumentOutOfRangeException(nameof(refID_), "refID_ >= References.Length"));

    private object? GetString(int stringID) => stringID == ContainerFormat.NullString ? null : (uint)stringID < _strings.Length
        ? _strings[stringID]
        : new DeserializationError(new ArgumentOutOfRangeException(nameof(stringID), "stringID >= Strings.Length"));

    private StoredType GetStored(int typeID) => typeID < _types.Length
        ? _types[typeID].Stored ?? throw UnknownType(typeID)
        : throw NoType(typeID);

    private static InvalidOperationException UnknownType(int typeID) => new($"Unknown Type {typeID}");

    private static ArgumentOutOfRangeException NoType(int typeID) => new(nameof(typeID), "typeID >= Types.Length");

    /// <summary>An entry of the type table. A replaced type that the registry doesn't know is one that was removed.</summary>
    private record struct TableType(StoredType? Stored, bool IsReplaced, byte Version = 0, DeserializationError? Error = null);

    /// <summary>
    /// Stands for what could not be read. As long as the reader is in step with the data, the object concerned may accept the loss.
    /// </summary>
    private sealed record DeserializationError(Exception Exception, bool IsInStep = true, int Depth = 0)
    {
        /// <summary>The error within another that names the place, unless there are enough of these.</summary>
        public DeserializationError Inside(Exception outer) =>
            Depth < ContainerFormat.MostNamedMembers ? this with { Exception = outer, Depth = Depth + 1 } : this;
    }

    /// <summary>The container is from before the first version that can still be read.</summary>
    public class VersionException(string message) : Exception(message);
}

/// <summary>An entry of a dictionary could not be read.</summary>
public class DeserializeDictionaryEntryException(string message, Exception inner) : Exception(message, inner);

public class DeserializeDictionaryKeyException(Exception inner)
    : DeserializeDictionaryEntryException("Failed to Deserialize Dictionary Key", inner);

public class DeserializeDictionaryValueException(object? key, Exception inner)
    : DeserializeDictionaryEntryException($"Failed to Deserialize Dictionary Value for Key: {key}", inner);
