using System;
using System.Buffers;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace CV.Core;

/// <summary>
/// JSON as plain values: dictionaries in the order of the text, lists, texts, truth values, null, and numbers as <see cref="long"/>
/// (<see cref="ulong"/> when they fit only that) or <see cref="double"/>.
/// </summary>
public static class Json
{
    private static readonly JsonReaderOptions _format = new()
    {
        AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip, MaxDepth = 1000,
    };

    /// <summary>Of two members with one name the later one counts.</summary>
    /// <exception cref="JsonException">The text isn't JSON; the message names the place.</exception>
    public static object? Read(string text)
    {
        byte[] bytes = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetByteCount(text));
        try
        {
            var reader = new Utf8JsonReader(bytes.AsSpan(0, Encoding.UTF8.GetBytes(text, bytes)), _format);
            reader.Read();
            object? value = ReadValue(ref reader);
            // Anything behind the value is an error.
            reader.Read();
            return value;
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(bytes);
        }
    }

    /// <summary>
    /// The text of a value, in ASCII. What isn't a value of JSON is written as its text, numbers without a finite value as null.
    /// </summary>
    /// <param name="convert">Sees each value before it is written, and gives the one to write.</param>
    /// <exception cref="InvalidOperationException">A dictionary or list holds itself.</exception>
    public static string Write(object? value, Func<object?, object?>? convert = null, bool indent = false)
    {
        var writer = new JsonWriter(convert, indent);
        writer.Write(value);
        return Encoding.ASCII.GetString(writer.Text);
    }

    private static object? ReadValue(ref Utf8JsonReader reader) => reader.TokenType switch
    {
        JsonTokenType.StartObject => ReadDictionary(ref reader),
        JsonTokenType.StartArray => ReadList(ref reader),
        JsonTokenType.String => ReadText(ref reader),
        JsonTokenType.Number when reader.TryGetInt64(out long number) => number,
        JsonTokenType.Number when reader.TryGetUInt64(out ulong number) => number,
        JsonTokenType.Number => reader.GetDouble(),
        JsonTokenType.True => true,
        JsonTokenType.False => false,
        _ => null,
    };

    private static Dictionary<string, object?> ReadDictionary(ref Utf8JsonReader reader)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        var values = new Dictionary<string, object?>();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
        {
            string key = ReadText(ref reader);
            reader.Read();
            values[key] = ReadValue(ref reader);
        }
        return values;
    }

    private static List<object?> ReadList(ref Utf8JsonReader reader)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        var values = new List<object?>();
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) values.Add(ReadValue(ref reader));
        return values;
    }

    private static string ReadText(ref Utf8JsonReader reader)
    {
        try
        {
            return reader.GetString()!;
        }
        catch (InvalidOperationException)
        {
            // Half a surrogate pair: a text cut in the middle of a letter. It comes back as it was written.
            return Regex.Unescape(Encoding.UTF8.GetString(reader.ValueSpan));
        }
    }
}
