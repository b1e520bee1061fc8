using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Numerics;
using System.Text.Json;

namespace Stage.Content;

/// <summary>
/// How single values are written in data files, by type. Enumerations, plain structs, lists, dictionaries, records, events and
/// references need no entry: they follow from the type of the field.
/// </summary>
public sealed class ValueKinds
{
    private readonly Dictionary<Type, Func<JsonElement, object>> _kinds = new()
    {
        [typeof(bool)] = json => json.GetBoolean(),
        [typeof(byte)] = json => json.GetByte(),
        [typeof(sbyte)] = json => json.GetSByte(),
        [typeof(short)] = json => json.GetInt16(),
        [typeof(ushort)] = json => json.GetUInt16(),
        [typeof(int)] = json => json.GetInt32(),
        [typeof(uint)] = json => json.GetUInt32(),
        [typeof(long)] = json => json.GetInt64(),
        [typeof(ulong)] = json => json.GetUInt64(),
        [typeof(float)] = json => json.GetSingle(),
        [typeof(double)] = json => json.GetDouble(),
        [typeof(decimal)] = json => json.GetDecimal(),
        [typeof(string)] = json => json.GetString()!,
        [typeof(Vector2)] = json => new Vector2(Number(json, 0, of: 2), Number(json, 1, of: 2)),
        [typeof(Vector3)] = json => new Vector3(Number(json, 0, of: 3), Number(json, 1, of: 3), Number(json, 2, of: 3)),
        [typeof(Quaternion)] = json => Rotation.FromEuler(Number(json, 0, of: 3), Number(json, 1, of: 3), Number(json, 2, of: 3)),
        [typeof(Colour)] = json => ReadColour(json),
        [typeof(Colour32)] = json => (Colour32)ReadColour(json),
        [typeof(LayerMask)] = json => ReadLayers(json),
    };

    /// <summary>
    /// Adds a type of values that files can have. Errors of the function that reads them are logged as mistakes in the file. It may run in
    /// any thread.
    /// </summary>
    public void Add<T>(Func<JsonElement, T> read) where T : notnull => _kinds[typeof(T)] = json => read(json);

    internal Func<JsonElement, object>? Find(Type type) => _kinds.GetValueOrDefault(type);

    private static float Number(JsonElement json, int index, int of) =>
        json.GetArrayLength() == of ? json[index].GetSingle() : throw new FormatException($"it takes {of} numbers");

    /// <summary>"#rrggbb" or "#rrggbbaa", or three or four numbers.</summary>
    private static Colour ReadColour(JsonElement json)
    {
        if (json.ValueKind == JsonValueKind.Array)
        {
            int count = json.GetArrayLength() == 3 ? 3 : 4;
            float alpha = count == 3 ? 1 : Number(json, 3, count);
            return new Colour(Number(json, 0, count), Number(json, 1, count), Number(json, 2, count), alpha);
        }

        string text = json.GetString()!;
        if (text is not ['#', ..] || text.Length is not (7 or 9))
            throw new FormatException("a colour is written as \"#rrggbb\" or \"#rrggbbaa\"");
        uint bits = uint.Parse(text.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture);
        if (text.Length == 7) bits = bits << 8 | 0xff;
        return new Colour32((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
    }

    /// <summary>A list of names, or "Everything".</summary>
    private static LayerMask ReadLayers(JsonElement json)
    {
        if (json.ValueKind != JsonValueKind.Array) return json.ValueEquals("Everything") ? LayerMask.Everything : 1 << ReadLayer(json);
        return json.EnumerateArray().Aggregate(0, (mask, name) => mask | 1 << ReadLayer(name));
    }

    private static int ReadLayer(JsonElement json) => Layers.Number(json.GetString()) is var layer and >= 0
        ? layer
        : throw new FormatException($"there is no layer {json}");
}
