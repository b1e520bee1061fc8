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
    private static readonly EnumerationOptions s_everything = new() { RecurseSubdirectories = true };

    /// <summary>Paths with "/" between their parts, and what the files are; other files are left out.</summary>
    public static IEnumerable<(string File, string Kind)> Find(string folder, AssetLoaders loaders)
    {
        foreach (string path in Directory.EnumerateFiles(folder, "*", s_everything).Order(StringComparer.Ordinal))
        {
            string file = Path.GetRelativePath(folder, path).Replace('\\', '/');
            string? kind = file.EndsWith(".json") ? FindKind(path) : loaders.Find(file, typeof(object))?.Type.Name;
            if (kind is not null) yield return (file, kind);
        }
    }

    public static string AddressOf(string file) => Path.ChangeExtension(file, null);

    /// <summary>By the word that such a file begins with; null for JSON of other kinds. What is broken is said when it is loaded.</summary>
    private static string? FindKind(string path)
    {
        ReadOnlySpan<byte> text = File.ReadAllBytes(path);
        if (text.StartsWith(Encoding.UTF8.Preamble)) text = text[Encoding.UTF8.Preamble.Length..];
        var options = new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
        var reader = new Utf8JsonReader(text, options);
        try
        {
            reader.Read();
            if (reader.TokenType != JsonTokenType.StartObject) return null;
            while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
            {
                string? word = reader.GetString();
                if (word == "object") return AssetLocation.TemplateKind;
                if (word == "objects") return AssetLocation.SceneKind;
                if (word == "data" && reader.Read()) return reader.GetString();
                reader.Skip();
            }
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return AssetLocation.TemplateKind;
        }

        return null;
    }
}
