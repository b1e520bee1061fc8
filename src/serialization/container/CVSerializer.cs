/*
 * Turns an object graph into the bytes of one container: Serialize lets WriteGraph fill the tables
 * and buffers, Assemble joins them into one array, and Deliver passes that through the caller's
 * stream if there is one. WriteValue writes to _sink; for an object, or a struct with members, it
 * opens a block and queues the items, which WriteGraph works off before it returns to the outer
 * block. FinishBlock moves an object's bytes from the end of _sink to _finished, so the outer
 * block goes on where it stopped. The methods share this state, so an instance serves one call at
 * a time and Keep empties it for the next.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Runtime.InteropServices;

namespace CV.Core;

/// <summary>
/// Writes an object, and everything that it refers to, into one container: a table each for types, texts and objects, then the root
/// value. Each object stands there once, however often it is referred to; objects that are equal count as one.
/// <para>
/// Objects are written from a work list instead of inside each other, so that no graph is too deep. An object therefore hands over its
/// members first, and what they refer to is written afterwards.
/// </para>
/// </summary>
public sealed partial class CVSerializer : ICVMemberSerializer, ICVSerializedTypes
{
    /// <summary>Beyond so many objects the room that they took isn't kept.</summary>
    private const int MostKeptReferences = 100_000;

    /// <summary>The last serializer of the thread, which has room for the next save: that is mostly of the same size.</summary>
    [ThreadStatic] private static CVSerializer? _spare;

    private SerializationSettings _settings = default;
    private CVSerializableTypeRegistry _typeRegistry = null!;

    /// <summary>
    /// Holds types with a reserved id too, which never get into _typeTable.
    /// </summary>
    private readonly Dictionary<Type, TypeEntry> _types = [];
    /// <summary>
    /// The position of a type is its id in the container, so the order must not change while a
    /// graph is written.
    /// </summary>
    private readonly List<(Type Type, int Hash)> _typeTable = [];
    private readonly List<TypeEntry> _versions = [];
    private readonly Dictionary<string, int> _stringIDs = [];
    private readonly ByteSink _strings = new();
    private readonly BinaryWriter _stringWriter;
    /// <summary>
    /// Looks objects up by their own Equals and GetHashCode, so neither result may change while the
    /// graph is being written.
    /// </summary>
    private readonly Dictionary<object, int> _referenceIDs = [];
    /// <summary>
    /// Indexed by object id: where the bytes of the object stand in _finished. WriteReference
    /// reserves the slot, FinishBlock fills it.
    /// </summary>
    private readonly List<Range> _references = [];
    private readonly ByteSink _finished = new();

    /// <summary>The root value, then the unfinished blocks, each inside the one before it.</summary>
    private readonly ByteSink _sink = new();
    private readonly BinaryWriter _writer;
    private readonly List<Block> _blocks = [];

    /// <summary>The items that unfinished blocks still have to write, the innermost block's last.</summary>
    private readonly List<Item> _items = [];
    /// <summary>
    /// True only while TakeMembers runs an object's Serialize.
    /// </summary>
    private bool _takesMembers;

    private CVSerializer()
    {
        _writer = new BinaryWriter(_sink, ContainerFormat.Encoding);
        _stringWriter = new BinaryWriter(_strings, ContainerFormat.Encoding);
    }

    private enum Form : byte
    {
        /// <summary>With its type id.</summary>
        Full,

        /// <summary>Without it, since the collection names it once for all.</summary>
        Bare,

        /// <summary>Only the id of a text.</summary>
        Text,
    }

    /// <summary>
    /// Member is null for entries of lists and dictionaries, which are written without a name.
    /// </summary>
    private readonly record struct Item(string? Member, object? Value, Form Form);

    /// <summary>An object, or a value stored in place, whose items are being written.</summary>
    private record struct Block(TypeEntry? Type, int Reference, int Start, int FirstItem, int NextItem);

    /// <summary>A type with the id and the version that it has in this container.</summary>
    private sealed class TypeEntry(StoredType stored)
    {
        public readonly StoredType Stored = stored;
        /// <summary>
        /// Stays -1 until GetTypeID gives the type a place in _typeTable; a reserved id is there
        /// from the start.
        /// </summary>
        public int ID = stored.ReservedID ?? -1;
        public byte Version;
    }

    /// <summary>The sizes of the container's parts, if the settings ask for them.</summary>
    public SerializationReport? Report { get; private set; }

    public static SerializationResult Serialize(object? instance, SerializationSettings settings)
    {
        CVSerializableTypeRegistry types = settings.TypeRegistry ?? throw new ArgumentNullException("_typeRegistry");
        CVSerializer serializer = _spare ?? new CVSerializer();
        // The slot stays empty during the work, so a Serialize that is called from within an
        // object's own Serialize gets another instance, and one that failed halfway is never used
        // again.
        _spare = null;
        (serializer._settings, serializer._typeRegistry) = (settings, types);
        serializer.WriteGraph(instance);
        byte[] container = serializer.Assemble();
        settings.ValidationCallback?.Invoke(serializer);
        SerializationReport? report = serializer.Report;
        // The callback was handed this instance and may still hold it, so then it isn't emptied
        // for reuse. Report has to be read before this, since Keep clears it.
        if (settings.ValidationCallback is null && serializer._references.Count <= MostKeptReferences) serializer.Keep();
        return new SerializationResult(instance, Deliver(container, settings.StreamFactory), report);
    }

    public static string SerializeAndBase64Encode(object? instance, SerializationSettings settings) =>
        Convert.ToBase64String(Serialize(instance, settings).Bytes ?? []);

    /// <summary>Takes one member from an object that is being asked for its members.</summary>
    public void SerializeMember(string member, object? instance)
    {
        // At any other time the item would land among those of whichever block is innermost, after
        // the count of that block was written.
        if (!_takesMembers) throw new InvalidOperationException();
        _items.Add(new Item(member, instance, Form.Full));
    }

    public IEnumerable<Type?> GetSerializedTypes() => [.. _typeTable.Select(entry => entry.Type)];

    /// <summary>
    /// Leaves out _blocks, because WriteGraph returns only when that is empty, and after an
    /// exception this isn't reached.
    /// </summary>
    private void Keep()
    {
        _types.Clear();
        _typeTable.Clear();
        _versions.Clear();
        _stringIDs.Clear();
        _strings.SetLength(0);
        _referenceIDs.Clear();
        _references.Clear();
        _finished.SetLength(0);
        _sink.SetLength(0);
        _items.Clear();
        Report = null;
        _settings = default;
        _spare = this;
    }

    private void WriteGraph(object? root)
    {
        try
        {
            WriteValue(root, Form.Full);
            while (_blocks.Count > 0)
            {
                // WriteItem can add a block and so move the memory of the list. NextItem is
                // therefore counted up through the ref before the call, and the ref isn't used
                // after it.
                ref Block block = ref CollectionsMarshal.AsSpan(_blocks)[^1];
                // The items of the innermost block are the last in the list, and finished inner
                // blocks have removed theirs, so the end of the list is also the end of this
                // block.
                if (block.NextItem == _items.Count) FinishBlock(block);
                else WriteItem(_items[block.NextItem++]);
            }
        }
        catch (Exception error) when (NameMembers(error) is { } named)
        {
            throw named;
        }
    }

    private void WriteItem(Item item)
    {
        if (item.Member != null) _sink.WriteInt32(GetStringID(item.Member));
        WriteValue(item.Value, item.Form);
    }

    private void WriteValue(object? written, Form form)
    {
        // Entries of a string collection get here without a type id and aren't offered for
        // replacement; null becomes ContainerFormat.NullString.
        if (form == Form.Text)
        {
            _sink.WriteInt32(GetStringID((string?)written));
            return;
        }
        if (_settings.TryGetSerializeReplacement(written, out object? replacement))
        {
            // The collection has written the type id once for all entries, so a replacement must
            // have exactly that type; null is refused as well.
            if (form == Form.Bare && replacement?.GetType() != written!.GetType())
                throw new InvalidOperationException($"A collection of {written!.GetTypeDeclarationName(true)} can't hold other types");
            written = replacement;
        }

        switch (written)
        {
            case null: _sink.WriteUInt16(IDs.NULL); break;
            case string text: WriteID(IDs.STRING); _sink.WriteInt32(GetStringID(text)); break;
            case bool value: WriteID(IDs.BOOLEAN); _sink.WriteByte(value ? (byte)1 : (byte)0); break;
            case int value: WriteID(IDs.INT32); _sink.WriteInt32(value); break;
            case long value: WriteID(IDs.INT64); _sink.WriteInt64(value); break;
            case double value: WriteID(IDs.DOUBLE); _writer.Write(value); break;
            case float value: WriteID(IDs.SINGLE); _writer.Write(value); break;
            case byte value: WriteID(IDs.BYTE); _writer.Write(value); break;
            case sbyte value: WriteID(IDs.SBYTE); _writer.Write(value); break;
            case short value: WriteID(IDs.INT16); _writer.Write(value); break;
            case ushort value: WriteID(IDs.UINT16); _writer.Write(value); break;
            case uint value: WriteID(IDs.UINT32); _writer.Write(value); break;
            case ulong value: WriteID(IDs.UINT64); _writer.Write(value); break;
            case decimal value: WriteID(IDs.DECIMAL); _writer.Write(value); break;
            case char value: WriteID(IDs.CHAR); _writer.Write(value); break;
            case TimeSpan value: WriteID(IDs.TIMESPAN); _sink.WriteInt64(value.Ticks); break;
            case DateTime value: WriteID(IDs.DATETIME); _sink.WriteInt64(value.Ticks); break;
            case ValueType value: WriteStruct(value, form); break;
            default: WriteReference(written); break;
        }

        void WriteID(ushort id)
        {
            if (form == Form.Full) _sink.WriteUInt16(id);
        }
    }

    private void WriteStruct(ValueType written, Form form)
    {
        TypeEntry type = GetEntry(written.GetType());
        if (type.Stored.Kind is not (StoredKind.Members or StoredKind.OwnBytes or StoredKind.Enumeration))
            throw new InvalidOperationException("Unexpected ValueType: " + type.Stored.Type.Name);

        // Taken even if a bare value doesn't write it: an unregistered type throws here, and a
        // version noted by TakeMembers needs an id when Assemble writes it.
        int id = GetTypeID(type);
        if (form == Form.Full) _sink.WriteUInt16(id);
        switch (written)
        {
            case ICVSerializable value:
                // Without a type the block is only a range of items: FinishBlock leaves its bytes
                // in _sink, inside the object or root value that holds the struct.
                _blocks.Add(new Block(null, -1, _sink.Count, _items.Count, _items.Count));
                TakeMembers(value, type);
                break;
            case ICVSerializableValue value: value.Serialize(_writer); break;
            // An enum gets here and is stored as its text, so renaming one of its members changes
            // what is written. A value without a name gives its digits.
            default: _sink.WriteInt32(GetStringID(written.ToString())); break;
        }
    }

    private void WriteReference(object instance)
    {
        // The id is set before the object is asked for its members, so a cycle that leads back
        // here finds it known and writes only the reference. Nothing may be added to the
        // dictionary before the ref is set.
        ref int id = ref CollectionsMarshal.GetValueRefOrAddDefault(_referenceIDs, instance, out bool isKnown);
        if (!isKnown) id = _references.Count;
        _sink.WriteUInt16(IDs.REFERENCE);
        _sink.WriteInt32(id);
        if (isKnown) return;

        TypeEntry type = GetEntry(instance.GetType());
        _blocks.Add(new Block(type, id, _sink.Count, _items.Count, _items.Count));
        _references.Add(default);
        // Keeps two bytes free for the type id, which FinishBlock fills in. A list thus takes its
        // id after the types of its entries, unless it already had one.
        _sink.WriteUInt16(0);
        switch (type.Stored.Kind)
        {
            case StoredKind.Members:
                GetTypeID(type);
                TakeMembers((ICVSerializable)instance, type);
                break;
            case StoredKind.OwnBytes:
                ((ICVSerializableValue)instance).Serialize(_writer);
                break;
            case StoredKind.ByteArray:
                // The length has four bytes here, so the limit in WriteCount doesn't apply to byte
                // arrays.
                _sink.WriteInt32(((byte[])instance).Length);
                _sink.Write((byte[])instance);
                break;
            case StoredKind.List:
                TakeElements((IList)instance, type.Stored);
                break;
            case StoredKind.Dictionary:
                TakeEntries((IDictionary)instance, type.Stored);
                break;
            default:
                throw new InvalidOperationException("Unexpected ReferenceType: " + type.Stored.Type.DeclarationName(false));
        }
    }

    private void TakeMembers(ICVSerializable instance, TypeEntry type)
    {
        CheckVersion(type, instance.VERSION);
        int first = _items.Count;
        instance.PreObjectSerialize();
        _takesMembers = true;
        instance.Serialize(this);
        _takesMembers = false;
        // Can follow the call because Serialize only queues items and writes nothing to _sink; the
        // count still stands before the first of them.
        WriteCount(_items.Count - first, type.Stored.Type);
    }

    private void TakeElements(IList list, StoredType type)
    {
        WriteCount(list.Count, type.Type);
        if (list is Array { Rank: > 1 } array)
        {
            // The count above covers all dimensions: an int[2,3] writes 6, then 2 and 3, then its
            // elements with the last index running fastest.
            for (int i = 0; i < array.Rank; i++) SerializationHelpers.Write7BitEncodedInt32(_writer, array.GetLength(i));
        }
        // An empty list ends after its count and any dimensions, without an entry type, so that
        // type isn't checked either.
        if (list.Count == 0) return;
        if (type.EntryTypes.Length == 0) throw new InvalidOperationException($"Failed determining element type for list: {list}");

        Form form = GetEntryForm(type.EntryTypes[0], out int id);
        if (form == Form.Bare) _sink.WriteUInt16(id);
        foreach (object? element in list) _items.Add(new Item(null, element, form));
    }

    private void TakeEntries(IDictionary dictionary, StoredType type)
    {
        WriteCount(dictionary.Count, type.Type);
        if (dictionary.Count == 0) return;

        Form keyForm = GetEntryForm(type.EntryTypes[0], out int keyID);
        Form valueForm = GetEntryForm(type.EntryTypes[1], out int valueID);
        if (keyForm == Form.Bare) _sink.WriteUInt16(keyID);
        if (valueForm == Form.Bare) _sink.WriteUInt16(valueID);
        // Each entry becomes two items, key before value, while the count is that of the entries:
        // three entries write 3 and queue six items.
        foreach (DictionaryEntry entry in dictionary)
        {
            _items.Add(new Item(null, entry.Key, keyForm));
            _items.Add(new Item(null, entry.Value, valueForm));
        }
    }

    /// <summary>The id is taken even where it isn't written, so that a collection of an unregistered type is found out.</summary>
    private Form GetEntryForm(Type type, out int id)
    {
        // A bare entry has no type id that could tell null from a value.
        if (IsOptional(type)) throw new InvalidOperationException($"Unable to serialize a collection of {type.DeclarationName(true)}");
        id = GetTypeID(GetEntry(type));
        // For example, a list of int writes the id of int once and then only numbers, while a list
        // of object writes an id with each element.
        return type == typeof(string) ? Form.Text : type.IsValueType ? Form.Bare : Form.Full;
    }

    /// <summary>
    /// Inner blocks finish first, so _finished isn't in id order. Say the root A has one member,
    /// which refers to B, and B has none. The root reference takes 6 bytes, so A starts at 6; its
    /// type id, count, string id and reference take 14, so B starts at 20. B's 4 bytes become 0..4
    /// in _finished and _sink is cut back to 20; then A's 14 bytes become 4..18.
    /// </summary>
    private void FinishBlock(Block block)
    {
        if (block.Type != null)
        {
            _sink.SetUInt16(block.Start, GetTypeID(block.Type));
            int start = _finished.Count;
            _finished.Write(_sink.Bytes[block.Start..]);
            _references[block.Reference] = start.._finished.Count;
            _sink.SetLength(block.Start);
        }
        CollectionsMarshal.SetCount(_items, block.FirstItem);
        _blocks.RemoveAt(_blocks.Count - 1);
    }

    private void WriteCount(int count, Type type)
    {
        // The count is stored in two bytes, which end at 65,535.
        if (count > ushort.MaxValue)
            throw new InvalidOperationException($"Unable to serialize {count} entries of one {type.DeclarationName(true)}");
        _sink.WriteUInt16(count);
    }

    private int GetStringID(string? text)
    {
        if (text == null) return ContainerFormat.NullString;
        ref int id = ref CollectionsMarshal.GetValueRefOrAddDefault(_stringIDs, text, out bool isKnown);
        if (isKnown) return id;

        _stringWriter.Write(text);
        // The dictionary already holds the new text, so the first one gets 0. Ids follow the order
        // in which _stringWriter wrote the texts, and Assemble relies on that.
        return id = _stringIDs.Count - 1;
    }

    private TypeEntry GetEntry(Type type)
    {
        ref TypeEntry? entry = ref CollectionsMarshal.GetValueRefOrAddDefault(_types, type, out _);
        return entry ??= new TypeEntry(StoredType.Of(type));
    }

    private int GetTypeID(TypeEntry type)
    {
        if (type.ID >= 0) return type.ID;
        // Keeps the ids of the table below IDs.RESERVED.
        if (_typeTable.Count == IDs.RESERVED) throw new InvalidOperationException("Too many serialized types!");
        int hash = _typeRegistry.GetHash(type.Stored.Type) ?? throw new InvalidOperationException(
            "Unable to serialize unregistered type: " + type.Stored.Type.DeclarationName(true));
        _typeTable.Add((type.Stored.Type, hash));
        return type.ID = _typeTable.Count - 1;
    }

    private void CheckVersion(TypeEntry entry, byte version)
    {
        // Version 0 counts as not noted, so only types with another version get into _versions.
        // Once one is noted, an instance that reports a different one throws.
        if (entry.Version == version) return;
        if (entry.Version != 0)
        {
            Type type = entry.Stored.Type;
            throw new InvalidOperationException(
                "Multiple Versions provided for type: " + (type.IsValueType ? type.Name : type.DeclarationName(true)));
        }
        entry.Version = version;
        _versions.Add(entry);
    }

    /// <summary>The error inside one for each member that leads to it, or null when it happened outside any member.</summary>
    private InvalidOperationException? NameMembers(Exception error)
    {
        Exception named = error;
        // Goes from the innermost block outwards and wraps each time, so the outermost exception
        // names the member nearest to the root and the innermost one holds the fault.
        for (int i = _blocks.Count - 1, count = 0; i >= 0 && count < ContainerFormat.MostNamedMembers; i--)
        {
            Block block = _blocks[i];
            // NextItem was counted up before the item was written, so the one before it is the
            // item at work. Blocks that have started none, and entries of collections, have no
            // member to name.
            if (block.NextItem == block.FirstItem || _items[block.NextItem - 1].Member is not { } member) continue;
            named = new InvalidOperationException("Failed to Serialize Member: " + member, named);
            count++;
        }
        // Null makes the exception filter in WriteGraph decline, and the error goes on unchanged.
        return named == error ? null : (InvalidOperationException)named;
    }

    private byte[] Assemble()
    {
        // The 13 bytes are the version (1), the counts of types and versions (2 each) and those of
        // texts and objects (4 each). A type adds 4 bytes, a version 3, and an object 4 for its
        // length.
        int size = 13 + 4 * _typeTable.Count + 3 * _versions.Count + _strings.Count + 4 * _references.Count + _finished.Count + _sink.Count;
        var container = new ByteSink(size);
        var report = new SerializationReport();

        container.WriteByte(ContainerFormat.Version);
        report.HeaderByteCount = container.Count;

        container.WriteUInt16(_typeTable.Count);
        foreach ((_, int hash) in _typeTable) container.WriteInt32(hash);
        report.TypeByteCount = container.Count - report.TotalByteCount;

        container.WriteUInt16(_versions.Count);
        foreach (TypeEntry type in _versions)
        {
            container.WriteUInt16(type.ID);
            container.WriteByte(type.Version);
        }
        report.VersionByteCount = container.Count - report.TotalByteCount;

        container.WriteInt32(_stringIDs.Count);
        container.Write(_strings.Bytes);
        report.StringByteCount = container.Count - report.TotalByteCount;

        container.WriteInt32(_references.Count);
        // Runs by object id, which brings the blocks back into the order that references count on.
        foreach (Range block in _references)
        {
            ReadOnlySpan<byte> bytes = _finished.Bytes[block];
            container.WriteInt32(bytes.Length);
            container.Write(bytes);
        }
        report.ReferenceByteCount = container.Count - report.TotalByteCount;

        // With all blocks finished, _sink holds nothing but the root value.
        container.Write(_sink.Bytes);
        if (_settings.Report)
        {
            report.Strings = [.. _stringIDs.Keys.Order()];
            Report = report;
        }
        return container.ToArray();
    }

    /// <summary>The container itself, or what a stream gives back that it was written to.</summary>
    private static byte[]? Deliver(byte[] container, Func<Stream?>? streamFactory)
    {
        using Stream? stream = streamFactory?.Invoke();
        if (stream == null) return container;
        stream.Write(container);
        // A stream that can only be written gives no bytes back, and SerializeAndBase64Encode then
        // returns an empty text.
        if (!stream.CanRead) return null;

        using var copy = new MemoryStream();
        // Needs a stream that can seek, as reading has to start at the beginning.
        stream.Position = 0;
        stream.CopyTo(copy);
        return copy.ToArray();
    }
}
