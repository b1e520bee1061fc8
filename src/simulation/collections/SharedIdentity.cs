using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// What shared values are known by on the server. The id is the hash of a text that every device has to write in the same way, down to
/// the last character.
/// </summary>
internal sealed record SharedIdentity(int InstanceID, Dictionary<string, object?>? KeyParams)
{
    /// <summary>Shared values can't hold others: each belongs to the server by itself.</summary>
    public static void EnsureNotNested(IScriptInspectable? context)
    {
        if (context.ScriptGetOrDefault<bool>("SHARED"))
            throw new InvalidOperationException("Shared ValueCollections or SharedObjects cannot be nested");
    }

    /// <summary>Null when the context knows no registry: the values then aren't shared with anybody.</summary>
    public static SharedIdentity? Register(
        IScriptInspectable? context, int schemaID, IReadOnlyDictionary<string, Expression>? keyParams, ValueCollection values)
    {
        var registry = context.ScriptGetOrDefault<ValueCollection.ISharedValuesRegistry>("shared_value_registry");
        if (registry is null) return null;
        Dictionary<string, object?>? parameters = keyParams.Evaluate(context);
        var identity = new SharedIdentity(TextOf(schemaID, parameters).GetDeterministicHashCode(), parameters);
        registry.RegisterSharedValues(identity.InstanceID, values);
        return identity;
    }

    public static string TextOf(int schemaID, Dictionary<string, object?>? keyParams)
    {
        var text = new StringBuilder();
        Write(text, new Dictionary<string, object?> { [schemaID.ToString(CultureInfo.InvariantCulture)] = keyParams });
        return text.ToString();
    }

    private static void Write(StringBuilder text, object? value)
    {
        RuntimeHelpers.EnsureSufficientExecutionStack();
        switch (value)
        {
            case null: text.Append("null"); break;
            case bool flag: text.Append(flag ? "true" : "false"); break;
            case sbyte or byte or short or ushort or int or uint or long or ulong or float or double:
                text.Append(CultureInfo.InvariantCulture, $"{value}");
                break;
            case string word: WriteQuoted(text, word); break;
            case IDictionary map: WriteMap(text, map); break;
            case IList list: WriteList(text, list); break;
            default: WriteQuoted(text, value.ToString()); break;
        }
    }

    private static void WriteMap(StringBuilder text, IDictionary map)
    {
        char before = '{';
        foreach (DictionaryEntry entry in map)
        {
            text.Append(before);
            WriteQuoted(text, entry.Key.ToString());
            Write(text.Append(':'), entry.Value);
            before = ',';
        }
        text.Append(before == '{' ? "{}" : "}");
    }

    private static void WriteList(StringBuilder text, IList list)
    {
        text.Append('[');
        for (int i = 0; i < list.Count; i++) Write(i == 0 ? text : text.Append(','), list[i]);
        text.Append(']');
    }

    private static void WriteQuoted(StringBuilder text, string? word)
    {
        text.Append('"');
        foreach (char letter in word ?? "")
        {
            int escape = "\"\\\b\f\n\r\t".IndexOf(letter);
            if (escape >= 0) text.Append('\\').Append("\"\\bfnrt"[escape]);
            else if (letter is >= ' ' and <= '~') text.Append(letter);
            else text.Append("\\u").Append(((int)letter).ToString("x4", CultureInfo.InvariantCulture));
        }
        text.Append('"');
    }
}
