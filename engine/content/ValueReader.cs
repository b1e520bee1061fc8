using System;
using System.Collections;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Stage.Content;

/// <summary>Reads the values of one file, each by the type that the program gives its field. Works in any thread.</summary>
internal sealed partial class ValueReader(TypeNames types, ValueKinds kinds, Func<string, Type?> typeOfAsset)
{
    private static readonly ConcurrentDictionary<Type, Way> _ways = new();

    private delegate Value Way(ValueReader reader, Type type, JsonElement json, FileLocation location);

    /// <summary>The assets to be loaded before the values can be made, each with the first place that names it.</summary>
    public Dictionary<AssetReference, FileLocation> References { get; } = [];

    /// <summary>None for what can't be read: that has been said.</summary>
    public Value? Read(JsonElement json, Type type, FileLocation location)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        bool canBeNull = !type.IsValueType || Nullable.GetUnderlyingType(type) is not null;
        if (json.ValueKind == JsonValueKind.Null && canBeNull) return Value.Ready(null);
        type = Nullable.GetUnderlyingType(type) ?? type;
        try
        {
            return kinds.Find(type) is { } read ? Value.Ready(read(json)) : _ways.GetOrAdd(type, FindWay)(this, type, json, location);
        }
        catch (Exception error) when (error is not InsufficientExecutionStackException)
        {
            // JSON of the wrong kind speaks for itself.
            string reason = error is InvalidOperationException ? "" : $": {error.GetBaseException().Message.TrimEnd('.')}";
            Problems.Add(location, $"{Shorten(json)} can't be read as {type.Name}{reason}");
            return null;
        }
    }

    /// <summary>The fields that the object has by these names; those that can hold anything are read as the type given for them.</summary>
    public FieldValues ReadFields(JsonElement json, Type type, FileLocation location, Type? anything = null)
    {
        var fields = new FieldValues(location);
        AuthoredType known = AuthoredType.Of(type);
        foreach (JsonProperty property in json.EnumerateObject())
        {
            if (property.Name == "$type") continue;
            FileLocation at = location.Field(property.Name);
            if (known.Find(property.Name) is not { } member)
            {
                Problems.Add(at, "there is no such field");
                continue;
            }

            // The field keeps what it has from the start.
            if (IsGap(property.Value, member.Type) && !member.CanBeEmpty)
            {
                Problems.Add(at, "there is nothing");
                continue;
            }

            Type wanted = member.Type == typeof(object) && anything is not null ? anything : member.Type;
            if (Read(property.Value, wanted, at) is { } value) fields.Add(member, value);
        }

        return fields;
    }

    private static Way FindWay(Type type)
    {
        if (type.IsEnum) return static (_, type, json, _) => Value.Ready(ReadName(type, json.GetString()!));
        if (typeof(EngineObject).IsAssignableFrom(type))
            return static (reader, type, json, location) => reader.ReadReference(json.GetString()!, type, location);
        if (type == typeof(ObjectPlan)) return static (reader, _, json, location) => reader.ReadObject(json, location);
        if (type == typeof(ComponentPlan[])) return static (reader, _, json, location) => reader.ReadComponents(json, location);
        if (type == typeof(AuthoredListener)) return static (reader, _, json, location) => reader.ReadListener(json, location);
        if (typeof(SceneEventBase).IsAssignableFrom(type)) return static (reader, type, json, location) => reader.ReadEvent(type, json, location);
        if (type.IsSZArray) return static (reader, type, json, location) => reader.ReadArray(type.GetElementType()!, json, location);
        if (type.IsGenericType && type.GetGenericTypeDefinition() is var generic)
        {
            if (generic == typeof(List<>)) return static (reader, type, json, location) => reader.ReadList(type, json, location);
            if (generic == typeof(Dictionary<,>)) return static (reader, type, json, location) => reader.ReadDictionary(type, json, location);
        }

        if (AuthoredType.IsRecord(type)) return static (reader, type, json, location) => reader.ReadRecord(type, json, location);
        if (type.IsValueType) return static (reader, type, json, location) => reader.ReadStruct(type, json, location);
        return static (_, _, _, _) => throw new FormatException("files can't hold that");
    }

    private static object ReadName(Type type, string name) =>
        name is [not (>= '0' and <= '9' or '-' or '+'), ..] && Enum.TryParse(type, name, out object? value)
            ? value
            : throw new FormatException($"the names are {string.Join(", ", Enum.GetNames(type))}");

    private (List<Value> Items, bool AreReady) ReadItems(Type type, JsonElement json, FileLocation location)
    {
        var items = new List<Value>(json.GetArrayLength());
        int index = 0;
        foreach (JsonElement item in json.EnumerateArray())
        {
            if (ReadItem(item, type, location.Item(index++)) is { } value) items.Add(value);
        }

        return (items, items.TrueForAll(item => item.IsReady));
    }

    /// <summary>Lists have no gaps: code that goes through one checks for none.</summary>
    private Value? ReadItem(JsonElement json, Type type, FileLocation location)
    {
        if (!IsGap(json, type)) return Read(json, type, location);
        Problems.Add(location, "there is nothing");
        return null;
    }

    /// <summary>Whether a text, record or list is missing. Engine objects may always be gone.</summary>
    private static bool IsGap(JsonElement json, Type type) =>
        json.ValueKind == JsonValueKind.Null && !type.IsValueType && !typeof(EngineObject).IsAssignableFrom(type);

    private Value ReadArray(Type type, JsonElement json, FileLocation location)
    {
        (List<Value> items, bool areReady) = ReadItems(type, json, location);
        return Value.Made(areReady, links =>
        {
            var array = Array.CreateInstance(type, items.Count);
            for (int i = 0; i < items.Count; i++) array.SetValue(items[i].Get(links), i);
            return array;
        });
    }

    private Value ReadList(Type type, JsonElement json, FileLocation location)
    {
        (List<Value> items, bool areReady) = ReadItems(type.GetGenericArguments()[0], json, location);
        return Value.Made(areReady, links =>
        {
            var list = (IList)Activator.CreateInstance(type)!;
            foreach (Value item in items) list.Add(item.Get(links));
            return list;
        });
    }

    private Value ReadDictionary(Type type, JsonElement json, FileLocation location)
    {
        Type[] inner = type.GetGenericArguments();
        var items = new List<(object Key, Value Value)>();
        foreach (JsonProperty property in json.EnumerateObject())
        {
            object key = inner[0].IsEnum ? ReadName(inner[0], property.Name)
                : Convert.ChangeType(property.Name, inner[0], System.Globalization.CultureInfo.InvariantCulture);
            if (ReadItem(property.Value, inner[1], location.Field(property.Name)) is { } value) items.Add((key, value));
        }

        return Value.Made(items.TrueForAll(item => item.Value.IsReady), links =>
        {
            var dictionary = (IDictionary)Activator.CreateInstance(type)!;
            foreach ((object key, Value value) in items) dictionary[key] = value.Get(links);
            return dictionary;
        });
    }

    /// <summary>The hook of a record runs in the main thread.</summary>
    private Value ReadRecord(Type type, JsonElement json, FileLocation location)
    {
        if (json.ValueKind != JsonValueKind.Object) return ReadStruct(type, json, location);
        if (json.TryGetProperty("$type", out JsonElement name))
            type = types.Find(name.GetString()!, type) ?? throw new FormatException($"there is no such type '{name}'");
        if (type.IsAbstract) throw new FormatException("\"$type\" has to say which kind it is");
        FieldValues fields = ReadFields(json, type, location);
        return Value.Made(fields.AreReady && !typeof(IReadFromData).IsAssignableFrom(type), links =>
        {
            object made = Activator.CreateInstance(type, nonPublic: true)!;
            fields.Set(made, links);
            return made;
        });
    }

    /// <summary>The values of its constructor, in order; a single one can stand alone.</summary>
    private Value ReadStruct(Type type, JsonElement json, FileLocation location)
    {
        bool isList = json.ValueKind == JsonValueKind.Array;
        int count = isList ? json.GetArrayLength() : 1;
        foreach (ConstructorInfo constructor in type.GetConstructors().OrderByDescending(candidate => candidate.GetParameters().Length))
        {
            ParameterInfo[] parameters = constructor.GetParameters();
            if (parameters.Length < count || parameters.Length > count && !parameters[count].HasDefaultValue) continue;
            object?[] values = [.. parameters.Select(parameter => parameter.DefaultValue)];
            for (int i = 0; i < count; i++)
            {
                Value? value = isList ? Read(json[i], parameters[i].ParameterType, location.Item(i)) : Read(json, parameters[i].ParameterType, location);
                values[i] = value is { } read ? read.Get(Links.None) : throw new FormatException("it is incomplete");
            }

            return Value.Ready(constructor.Invoke(values));
        }

        throw new FormatException($"it isn't made of {count} values");
    }

    private static string Shorten(JsonElement json) => json.GetRawText() is { Length: > 40 } text ? $"{text[..40]}…" : json.GetRawText();
}
