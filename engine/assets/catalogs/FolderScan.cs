using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.Json;

namespace Stage.Assets;

/// <summary>Finds the assets in a folder: an address is a path without its last extension.</summary>
internal static class FolderScan
{
    private static readonly EnumerationOptions _everything = new() { RecurseSubdirectories = true };

    /// <summary>Paths with "/" between their parts, and what the files are; null for what is no asset.</summary>
    public static IEnumerable<(string File, string? Kind)> Find(string folder, AssetLoaders loaders)
    {
        foreach (string path in Directory.EnumerateFiles(folder, "*", _everything).Order(StringComparer.Ordinal))
        {
            string file = Path.GetRelativePath(folder, path).Replace('\\', '/');
            yield return (file, file.EndsWith(".json") ? FindKind(path) : loaders.Find(file, typeof(object))?.Type.Name);
        }
    }

    public static string AddressOf(string file) => Path.ChangeExtension(file, null);

    /// <summary>
    /// By the word that such a file begins with; null for JSON of other kinds. What is broken is said when it is loaded. Mostly the first
    /// few KB have the word: the files of a story can be long, and there can be thousands of them.
    /// </summary>
    private static string? FindKind(string path)
    {
        using FileStream file = File.OpenRead(path);
        Span<byte> beginning = stackalloc byte[4096];
        int count = file.ReadAtLeast(beginning, beginning.Length, throwOnEndOfStream: false);
        bool isWhole = count < beginning.Length;
        return TryFindKind(beginning[..count], isWhole, out string? kind) || isWhole || TryFindKind(File.ReadAllBytes(path), true, out kind)
            ? kind
            : null;
    }

    /// <summary>False where more of the text is needed.</summary>
    private static bool TryFindKind(ReadOnlySpan<byte> text, bool isWhole, out string? kind)
    {
        kind = null;
        if (text.StartsWith(Encoding.UTF8.Preamble)) text = text[Encoding.UTF8.Preamble.Length..];
        var options = new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        var reader = new Utf8JsonReader(text, isWhole, new JsonReaderState(options));
        try
        {
            if (!reader.Read()) return false;
            if (reader.TokenType != JsonTokenType.StartObject) return true;
            while (reader.Read())
            {
                if (reader.TokenType != JsonTokenType.PropertyName) return true;
                string? word = reader.GetString();
                kind = word switch { "object" => AssetLocation.TemplateKind, "objects" => AssetLocation.SceneKind, _ => null };
                if (kind is not null) return true;
                if (!reader.Read()) return false;
                if (word == "data")
                {
                    kind = reader.GetString();
                    return true;
                }
                if (!reader.TrySkip()) return false;
            }
            return false;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            kind = AssetLocation.DamagedKind;
            return true;
        }
    }
}
