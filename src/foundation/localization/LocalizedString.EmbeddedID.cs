using System;
using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace CV.Core;

// For tools that write texts: an id may stand before its text, as in "[[title]]The Tower".
public partial class LocalizedString
{
    private static readonly ConcurrentDictionary<string, string> _hashes = new();

    /// <summary>Without an id, one is made from the text.</summary>
    public static string EmbedID(string? text, string? id) => $"[[{(string.IsNullOrEmpty(id) ? ComputeHash(text, false) : id)}]]{text}";

    /// <summary>The id that the text holds, or else a number that depends on the text alone.</summary>
    public static string ComputeHash(string? text, bool useCache)
    {
        if (string.IsNullOrEmpty(text)) return "";
        if (CheckForEmbeddedID(text, out string id, out _)) return id;
        return useCache ? _hashes.GetOrAdd(text, Hash) : Hash(text);
    }

    public static bool CheckForEmbeddedID(string text, out string id, out string rest)
    {
        Match match = EmbeddedID().Match(text);
        id = match.Groups[1].Value;
        rest = match.Success ? match.Groups[2].Value : text;
        return match.Success;
    }

    private static string Hash(string text) =>
        BinaryPrimitives.ReadInt32LittleEndian(MD5.HashData(Encoding.Unicode.GetBytes(text))).ToString(CultureInfo.InvariantCulture);

    [GeneratedRegex(@"\[\[(.*?)\]\](.*)")]
    private static partial Regex EmbeddedID();
}
