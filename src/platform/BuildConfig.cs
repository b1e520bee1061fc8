using System.Collections.Generic;
using System.IO;
using System.Text.Json;

namespace CV.Config;

/// <summary>A tree of settings, read by dotted keys.</summary>
public class BuildConfig
{
    private static readonly JsonDocumentOptions _format = new() { CommentHandling = JsonCommentHandling.Skip };

    private JsonElement _root;

    /// <summary>The file the settings come from, with forward slashes.</summary>
    public string? Path { get; private init; }

    /// <summary>Null when there is no such file.</summary>
    public static BuildConfig? CreateFromFile(string path, IDictionary<string, string>? options)
    {
        if (!File.Exists(path)) return null;
        using JsonDocument document = JsonDocument.Parse(File.ReadAllText(path), _format);
        return new BuildConfig { Path = System.IO.Path.GetFullPath(path).Replace('\\', '/'), _root = document.RootElement.Clone() };
    }

    /// <summary>The text at the key as a full path, taken from the folder of the file. Null when it is missing.</summary>
    public string? GetPath(string key)
    {
        JsonElement value = _root;
        foreach (string part in key.Split('.'))
        {
            if (value.ValueKind != JsonValueKind.Object || !value.TryGetProperty(part, out value)) return null;
        }
        string? path = value.GetString();
        if (string.IsNullOrEmpty(path)) return path;
        return System.IO.Path.GetFullPath(path, System.IO.Path.GetDirectoryName(Path)!).Replace('\\', '/');
    }
}
