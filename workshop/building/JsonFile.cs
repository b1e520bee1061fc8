using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Text.Json;
using CV.Core;
using Stage.Assets;
using Node = System.Collections.Generic.Dictionary<string, object?>;

namespace Lyrra.Workshop.Stories;

/// <summary>JSON that people write for a story. Each mistake in it ends as a sentence that names the file, and the line where that is known.</summary>
internal sealed class JsonFile
{
    private readonly string _story, _name;

    private JsonFile(string story, string name, string text)
    {
        (_story, _name) = (story, name);
        try
        {
            RefuseTwins(Encoding.UTF8.GetBytes(text));
            Root = Json.Read(text) as Node ?? throw new JsonException("all of it has to stand between { and }", null, 0, null);
        }
        catch (JsonException error)
        {
            throw new StoryException(story, [AssetException.Describe(name, error)]);
        }
    }

    public Node Root { get; }

    /// <exception cref="StoryException">It isn't there, or isn't JSON.</exception>
    public static JsonFile Read(string file)
    {
        (string story, string name) = StoryFolder.Split(file);
        return File.Exists(file) ? Parse(story, name, File.ReadAllText(file)) : throw new StoryException(story, [$"there is no file {name}"]);
    }

    /// <param name="story">And the name of the file in its folder, for messages.</param>
    public static JsonFile Parse(string story, string name, string text) => new(story, name, text);

    /// <summary>The object or list that the file has at the end of a way of names.</summary>
    public T Get<T>(params string[] way)
    {
        object? found = Root;
        foreach (string step in way) found = (found as Node)?.GetValueOrDefault(step);
        if (found is T value) return value;
        string ends = typeof(T) == typeof(Node) ? "{ and }" : "[ and ]";
        throw Mistake($"{way.Join(".")} {(found is null ? "is missing" : $"has to stand between {ends}")}");
    }

    public IReadOnlyCollection<string> NamesIn(params string[] way) => Get<Node>(way).Keys;

    public StoryException Mistake(string text) => new(_story, [$"{_name}: {text}"]);

    /// <summary>Of two members with one name, the first would be lost without a word.</summary>
    private static void RefuseTwins(ReadOnlySpan<byte> text)
    {
        var reader = new Utf8JsonReader(text, new JsonReaderOptions { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip });
        var open = new Stack<HashSet<string>>();
        while (reader.Read())
        {
            if (reader.TokenType == JsonTokenType.StartObject) open.Push([]);
            else if (reader.TokenType == JsonTokenType.EndObject) open.Pop();
            else if (reader.TokenType == JsonTokenType.PropertyName && reader.GetString()! is var name && !open.Peek().Add(name))
                throw new JsonException($"there is another \"{name}\" above", null, text[..(int)reader.TokenStartIndex].Count((byte)'\n'), null);
        }
    }
}
