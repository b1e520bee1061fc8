/*
 * Writes lists and dictionaries to a BinaryWriter and reads them back from a BinaryReader. The
 * typed overloads only choose how an item, key or value is written or read, while a shared pair of
 * methods for lists and another for dictionaries handle the count and the loop. Nothing in the
 * stream tells its types or where an entry ends, so data must be read by the counterpart of the
 * overload that wrote them. Items with a format of their own join in through IStreamSerializable.
 */
using System;
using System.Collections.Generic;
using System.IO;

namespace CV.Core;

/// <summary>Lists and dictionaries in plain binary streams: a count, then the entries, without versions or type ids.</summary>
public static class SerializationExtentions
{
    /// <summary>Room made before the entries show that they are there.</summary>
    private const int MostTrustedCount = 4096;

    public static void Write(this BinaryWriter writer_, IStreamSerializable item_) =>
        Required(item_, nameof(item_)).Serialize(Required(writer_, nameof(writer_)));

    public static void Write<T>(this BinaryWriter writer, IList<T> list) where T : IStreamSerializable =>
        writer.Write(list, static (writer, item) => writer.Write(item));

    /// <summary>
    /// Both arguments are checked before the count goes out, so a null list leaves the stream
    /// untouched. An exception from the callback leaves a count with too few entries behind it.
    /// </summary>
    public static void Write<T>(this BinaryWriter writer_, IList<T> list_, Action<BinaryWriter, T> write)
    {
        Required(writer_, nameof(writer_)).Write(Required(list_, nameof(list_)).Count);
        foreach (T item in list_) write(writer_, item);
    }

    public static List<T> ReadList<T>(this BinaryReader reader) where T : IStreamSerializable, new() => reader.ReadList(ReadItem<T>);

    public static List<T> ReadList<T>(this BinaryReader reader_, Func<BinaryReader, T> read)
    {
        int count = Required(reader_, nameof(reader_)).ReadInt32();
        // The count only hints at the capacity: 3 makes room for 3, a million for 4096, and the
        // list grows as entries really arrive. A negative count gives room for 1, and the loop
        // then leaves the list empty.
        var list = new List<T>(Math.Clamp(count, 1, MostTrustedCount));
        for (int i = 0; i < count; i++) list.Add(read(reader_));
        return list;
    }

    /// <summary>
    /// A null value is noticed only when its turn comes, after the count and its key were written.
    /// </summary>
    public static void Write<T>(this BinaryWriter writer, IDictionary<int, T> dictionary_) where T : IStreamSerializable =>
        writer.Write(dictionary_, static (writer, key) => writer.Write(key), static (writer, item) =>
            writer.Write((IStreamSerializable)item ?? throw new NullReferenceException("dictionary_ contains null value")));

    /// <summary>
    /// Two entries take 20 bytes: 4 for the count, then 4 for each key and each value.
    /// </summary>
    public static void Write(this BinaryWriter writer, IDictionary<int, int> dictionary) =>
        writer.Write(dictionary, static (writer, key) => writer.Write(key), static (writer, value) => writer.Write(value));

    public static void Write(this BinaryWriter writer, IDictionary<string, bool> dictionary) =>
        writer.Write(dictionary, static (writer, key) => writer.Write(key), static (writer, value) => writer.Write(value));

    public static void Write(this BinaryWriter writer, IDictionary<string, string> dictionary) =>
        writer.Write(dictionary, static (writer, key) => writer.Write(key), static (writer, value) => writer.Write(value));

    public static Dictionary<int, T> ReadIntKeyDictionary<T>(this BinaryReader reader) where T : IStreamSerializable, new() =>
        reader.ReadDictionary(static reader => reader.ReadInt32(), ReadItem<T>);

    public static Dictionary<int, int> ReadIntKeyDictionary(this BinaryReader reader) =>
        reader.ReadDictionary(static reader => reader.ReadInt32(), static reader => reader.ReadInt32());

    public static Dictionary<string, bool> ReadStringBoolDictionary(this BinaryReader reader) =>
        reader.ReadDictionary(static reader => reader.ReadString(), static reader => reader.ReadBoolean());

    public static Dictionary<string, string> ReadStringStringDictionary(this BinaryReader reader) =>
        reader.ReadDictionary(static reader => reader.ReadString(), static reader => reader.ReadString());

    /// <summary>
    /// Entries go out in the dictionary's own enumeration order, each key directly before its
    /// value. A null dictionary raises ArgumentNullException, unlike a null list.
    /// </summary>
    private static void Write<TKey, TValue>(
        this BinaryWriter writer_, IDictionary<TKey, TValue> dictionary_,
        Action<BinaryWriter, TKey> writeKey, Action<BinaryWriter, TValue> write)
    {
        ArgumentNullException.ThrowIfNull(dictionary_);
        Required(writer_, nameof(writer_)).Write(dictionary_.Count);
        foreach ((TKey key, TValue value) in dictionary_)
        {
            writeKey(writer_, key);
            write(writer_, value);
        }
    }

    private static Dictionary<TKey, TValue> ReadDictionary<TKey, TValue>(
        this BinaryReader reader_, Func<BinaryReader, TKey> readKey, Func<BinaryReader, TValue> read) where TKey : notnull
    {
        int count = Required(reader_, nameof(reader_)).ReadInt32();
        var dictionary = new Dictionary<TKey, TValue>(Math.Clamp(count, 1, MostTrustedCount));
        // Arguments are evaluated from left to right, so the key is read before the value, as it
        // was written. A repeated key makes Add throw.
        for (int i = 0; i < count; i++) dictionary.Add(readKey(reader_), read(reader_));
        return dictionary;
    }

    /// <summary>
    /// The item must consume exactly the bytes that its Serialize wrote, or all later reads start
    /// at the wrong place.
    /// </summary>
    private static T ReadItem<T>(BinaryReader reader) where T : IStreamSerializable, new()
    {
        var item = new T();
        item.Deserialize(reader);
        return item;
    }

    /// <summary>
    /// Hands the value back so that the check fits inside an expression.
    /// </summary>
    private static T Required<T>(T? value, string name) where T : class => value ?? throw new NullReferenceException(name);
}

/// <summary>An item that writes itself to a plain binary stream, without a container's tables.</summary>
public interface IStreamSerializable
{
    void Serialize(BinaryWriter writer);

    /// <summary>
    /// ReadItem calls this on an instance fresh from its parameterless constructor.
    /// </summary>
    void Deserialize(BinaryReader reader);
}

/// <summary>Reads trees of data, whatever they are written in.</summary>
public interface IDataReader
{
    object? GetDataFromFile(string filePath);

    /// <summary>The type's default where the key is missing or holds something else.</summary>
    T? GetValueFromData<T>(object? data, string key);

    /// <summary>Null where the key is missing or holds something else.</summary>
    T?[]? GetArrayFromData<T>(object? data, string key);
}
