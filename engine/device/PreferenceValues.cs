using System;
using System.Collections.Generic;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Stage.Device;

/// <summary>The values of preferences, as they lie in the file. A key has one value of one kind.</summary>
internal sealed partial class PreferenceValues
{
    private static readonly PreferenceFormat _format = new(new()
    {
        WriteIndented = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        RespectNullableAnnotations = true,
    });

    public Dictionary<string, float> Floats { get; set; } = [];

    public Dictionary<string, int> Ints { get; set; } = [];

    public Dictionary<string, string> Texts { get; set; } = [];

    public bool Has(string key) => Floats.ContainsKey(key) || Ints.ContainsKey(key) || Texts.ContainsKey(key);

    public bool Remove(string key) => Floats.Remove(key) || Ints.Remove(key) || Texts.Remove(key);

    /// <exception cref="JsonException">The file is damaged.</exception>
    public static PreferenceValues FromJson(ReadOnlySpan<byte> json) =>
        JsonSerializer.Deserialize(json, _format.PreferenceValues) ?? throw new JsonException("There are no values in it.");

    public byte[] ToJson() => JsonSerializer.SerializeToUtf8Bytes(this, _format.PreferenceValues);

    /// <summary>Written by the compiler: the first picture would wait for what reflection makes at run time.</summary>
    [JsonSerializable(typeof(PreferenceValues))]
    private sealed partial class PreferenceFormat : JsonSerializerContext;
}
