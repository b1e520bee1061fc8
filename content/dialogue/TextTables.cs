using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using Lyrra.Content.Stories;
using Stage;
using Node = System.Collections.Generic.Dictionary<string, object?>;

namespace Lyrra.Content.Dialogue;

/// <summary>
/// The string tables of a story whose English stands in its script. Each other language is one file in the story's folder,
/// <c>texts_de-DE.json</c>: under the key of each text the English from which it was made, and the translation.
/// </summary>
internal static class TextTables
{
    /// <returns>The entries of each language. None for a story that has string tables of its own.</returns>
    /// <exception cref="StoryException">A translation doesn't fit the script.</exception>
    public static IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>> Of(Story story_)
    {
        var tables = new Dictionary<string, IReadOnlyDictionary<string, string>>();
        if (story_.Texts is not { } texts) return tables;
        tables.Add("en-US", texts);
        var mistakes = new List<string>();
        foreach (string file in Directory.GetFiles(Path.Combine(StoryBuilder.SourceFolder, story_.Project), "texts_*.json").Order())
        {
            string locale = Path.GetFileNameWithoutExtension(file).Split('_')[^1];
            tables.Add(locale, Translate(locale, (Node)Json.Read(File.ReadAllText(file))!, texts, mistakes));
        }

        return mistakes.Count == 0 ? tables : throw new StoryException(story_.Project, mistakes);
    }

    public static void Write(Story story_, string folder_)
    {
        foreach ((string locale, IReadOnlyDictionary<string, string> entries) in Of(story_))
        {
            File.WriteAllText(Path.Combine(folder_, $"{story_.Project}_{locale}.json"), Json.Write(new Node
            {
                ["data"] = "StringTable",
                ["fields"] = new Node { ["entries"] = entries.ToDictionary(static entry => entry.Key, static entry => (object?)entry.Value) },
            }, indent: true));
        }
    }

    private static Dictionary<string, string> Translate(string locale, Node entries, IReadOnlyDictionary<string, string> texts, List<string> mistakes)
    {
        var translated = new Dictionary<string, string>();
        foreach ((string key, string english) in texts)
        {
            if (entries.GetValueOrDefault(key) is not List<object?> { Count: 2 } entry) mistakes.Add($"{locale}: {key} is missing");
            else if (!Equals(entry[0], english)) mistakes.Add($"{locale}: {key} was made from other English words: {entry[0]}");
            else translated.Add(key, $"{entry[1]}");
        }

        mistakes.AddRange(entries.Keys.Except(texts.Keys).Select(key => $"{locale}: {key} is left over"));
        return translated;
    }
}
