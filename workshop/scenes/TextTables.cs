using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;
using CV.Core;
using CV.ICU;
using Lyrra.Workshop.Stories;
using Stage;
using Stage.Text;
using Node = System.Collections.Generic.Dictionary<string, object?>;

namespace Lyrra.Workshop.Scenes;

/// <summary>The room of a text on its card.</summary>
public sealed record TextRoom(float Width, float FontSize, int Lines)
{
    /// <summary>The room in tall windows, where the card has another form there.</summary>
    public TextRoom? Tall { get; init; }
}

/// <summary>
/// The string tables of a story whose English stands in its script. Each other language is one file in the story's folder,
/// <c>texts_de-DE.json</c>: under the key of each text the English from which it was made, and the translation.
/// </summary>
/// <remarks>
/// Authors see a new line at once, and translate it later: until then players read it in English in every language. A release has no such gaps.
/// </remarks>
internal static class TextTables
{
    private const string Former = "// It was: ";

    private static readonly JsonSerializerOptions _readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <returns>The entries of each language. None for a story that has string tables of its own.</returns>
    /// <exception cref="StoryException">A text can't be read, or a translation doesn't fit it.</exception>
    public static IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>> Of(Story story) => Of(story, []);

    /// <summary>The lines that are still to be translated, or to be taken out, with the file of their language.</summary>
    public static IReadOnlyList<string> FindGaps(Story story)
    {
        var gaps = new List<string>();
        Of(story, gaps);
        return gaps;
    }

    private static IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>> Of(Story story, List<string> gaps)
    {
        if (story.Texts is not { } texts) return new Dictionary<string, IReadOnlyDictionary<string, string>>();
        string folder = StoryFolder.Of(story.Project);
        if (!Directory.Exists(folder)) throw new StoryException(story.Project, [$"there is no folder stories/{story.Project}"]);
        Dictionary<string, string> files = Directory.GetFiles(folder, "texts_*.json").Order()
            .ToDictionary(static file => Path.GetFileNameWithoutExtension(file).Split('_', 2)[^1], File.ReadAllText);
        string[] mistakes =
        [
            .. files.Keys.SelectMany(static locale =>
                StoryFolder.Languages.Without([locale]).Select(mistake => $"texts_{locale}.json: {mistake}")),
        ];
        return mistakes.Length == 0 ? Translate(story.Project, texts, files, gaps) : throw new StoryException(story.Project, mistakes);
    }

    /// <param name="files">The content of each language's file.</param>
    /// <param name="gaps">A list that receives the lines of <see cref="FindGaps"/>.</param>
    public static IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>> Translate(
        string project, IReadOnlyDictionary<string, string> texts, IReadOnlyDictionary<string, string> files, List<string> gaps)
    {
        var mistakes = new List<string>();
        Dictionary<string, HashSet<string>> arguments = texts.ToDictionary(static text => text.Key, text => Check("en-US", text.Key, text.Value, mistakes));
        var tables = new Dictionary<string, IReadOnlyDictionary<string, string>> { ["en-US"] = texts };
        foreach ((string locale, string file) in files)
        {
            Node entries = JsonFile.Parse(project, $"texts_{locale}.json", file).Root;
            var table = new Dictionary<string, string>();
            tables.Add(locale, table);
            Dictionary<string, string> sources = FindSources(entries, texts);
            foreach ((string key, string english) in texts)
            {
                if (entries.GetValueOrDefault(sources[key]) is not List<object?> entry || entry is not [string source, string text]
                    || source != english || text.Length == 0 && english.Length > 0)
                {
                    table[key] = english;
                    gaps.Add($"texts_{locale}.json needs this line, translated: {Quote(key)}: [{Quote(english)}, \"\"]");
                    continue;
                }

                table[key] = text;
                if (sources[key] != key) gaps.Add($"texts_{locale}.json needs this line: {Quote(key)}: [{Quote(english)}, {Quote(text)}]");
                string[] quoted = [.. QuotedIn(text, arguments[key]).Select(mistake => $"{locale}: {key}: {mistake}")];
                mistakes.AddRange(quoted);
                if (!Check(locale, key, text, mistakes).SetEquals(arguments[key]) && quoted.Length == 0)
                    mistakes.Add($"{locale}: {key} has other arguments than the English text");
            }

            gaps.AddRange(entries.Keys.Except(texts.Keys).Select(key => $"texts_{locale}.json has {Quote(key)}, which is no text of the story any more"));
        }

        return mistakes.Count == 0 ? tables : throw new StoryException(project, mistakes);
    }

    /// <summary>
    /// The key under which a language's file has the translation of each text. It stays with the English when a scene or line gets another name, also
    /// one that another had. Where several lines with the same English do, the rest of the name tells them apart.
    /// </summary>
    private static Dictionary<string, string> FindSources(Node entries, IReadOnlyDictionary<string, string> texts)
    {
        var free = entries.Where(static entry => entry.Value is List<object?> and [string, string and not ""])
            .Select(static entry => (entry.Key, Parts: entry.Key.Split('.'), English: (string)((List<object?>)entry.Value!)[0]!))
            .Where(entry => texts.GetValueOrDefault(entry.Key) != entry.English).ToArray();
        var byEnglish = free.ToLookup(static entry => entry.English);
        // A new English text of a line in a scene that has another name, too: its translator wants to see the former one.
        var byLine = free.Where(entry => !texts.ContainsKey(entry.Key)).ToLookup(static entry => entry.Parts[^1]);
        return texts.Keys.ToDictionary(static key => key, key =>
        {
            if (entries.GetValueOrDefault(key) is List<object?> and [string own, string and not ""] && own == texts[key]) return key;
            string[] parts = key.Split('.');
            if (byEnglish[texts[key]].OrderByDescending(entry => CountCommon(entry.Parts)).FirstOrDefault().Key is { } same) return same;
            if (entries.ContainsKey(key)) return key;
            return byLine[parts[^1]].FirstOrDefault(entry =>
                entry.Parts.Length == parts.Length && CountCommon(entry.Parts) == parts.Length - 1).Key ?? key;

            int CountCommon(string[] others) => parts.Zip(others).Count(static pair => pair.First == pair.Second);
        });
    }

    public static void Write(Story story, string folder)
    {
        foreach ((string locale, IReadOnlyDictionary<string, string> entries) in Of(story))
            File.WriteAllText(Path.Combine(folder, $"{story.Project}_{locale}.json"), Json.Write(new Node
            {
                ["data"] = "StringTable", ["fields"] = new Node { ["entries"] = ToNode(entries) },
            }, indent: true));
    }

    /// <summary>
    /// A language's file, in the order of the script, for translators to fill in, with what the story's folder has of it already. Where the English
    /// has changed since, the former line stands above the new one.
    /// </summary>
    public static void Print(Story story, string locale, TextWriter writer)
    {
        if (story.Texts is not { } texts) throw new InvalidDataException($"{story.Project} has string tables of its own.");
        string name = $"texts_{locale}.json", file = FileOf(story, locale);
        Print(story.Project, name, texts, File.Exists(file) ? File.ReadAllText(file) : "", writer);
    }

    /// <summary>Writes the same into a file, which is one that Git can merge. Some shells of Windows would make UTF-16 of what is printed.</summary>
    /// <exception cref="InvalidDataException">The file is there, and isn't the story's own: a translator can be at work in it.</exception>
    public static void Print(Story story, string locale, string file)
    {
        var writer = new StringWriter { NewLine = "\n" };
        Print(story, locale, writer);
        if (File.Exists(file) && Path.GetFullPath(file) != FileOf(story, locale))
        {
            string own = Path.GetRelativePath(".", FileOf(story, locale));
            throw new InvalidDataException(
                $"{file} is there already, perhaps with new translations. Choose another name, or {own}, which keeps its own.");
        }

        File.WriteAllText(file, writer.ToString());
    }

    private static string FileOf(Story story, string locale) => Path.Combine(StoryFolder.Of(story.Project), $"texts_{locale}.json");

    /// <param name="former">The content of the file until now.</param>
    internal static void Print(string project, string name, IReadOnlyDictionary<string, string> texts, string former, TextWriter writer)
    {
        // A shell that writes into the file has emptied it.
        Node entries = former.Length > 0 ? JsonFile.Parse(project, name, former).Root : [];
        Dictionary<string, string> sources = FindSources(entries, texts);
        // What was printed earlier and isn't filled in yet keeps the line above it.
        string[] notes = [.. former.Split('\n').Select(static line => line.Trim()).Where(static line => line.StartsWith(Former, StringComparison.Ordinal))];
        foreach (string line in former.Split('\n').TakeWhile(static line => line.StartsWith("//"))) writer.WriteLine(line.TrimEnd());
        writer.WriteLine($"{{\n{string.Join(",\n", texts.Select(LineOf))}\n}}");

        string LineOf(KeyValuePair<string, string> text)
        {
            string open = Write([text.Value, ""]);
            return entries.GetValueOrDefault(sources[text.Key]) switch
            {
                List<object?> and [string english, not ""] entry when english == text.Value => Write(entry),
                List<object?> and [_, not ""] done => $"  {Former}{Write(done).TrimStart()}\n{open}",
                _ when Array.Find(notes, note => note.StartsWith($"{Former}{Quote(text.Key)}: ", StringComparison.Ordinal)) is { } note => $"  {note}\n{open}",
                _ => open,
            };

            string Write(IEnumerable<object?> entry) => $"  {Quote(text.Key)}: [{string.Join(", ", entry.Select(static part => Quote($"{part}")))}]";
        }
    }

    /// <summary>For people to read: only what JSON asks for is escaped.</summary>
    private static string Quote(string text) => JsonSerializer.Serialize(text, _readable);

    /// <summary>Finds lines that are too long for their cards in some language, and words that would be torn there.</summary>
    public static void CheckRoom(Engine engine, Story story)
    {
        var mistakes = new List<string>();
        var label = new SceneObject("Text", rectangle: true).Add<MeshTextUI>();
        foreach ((string locale, IReadOnlyDictionary<string, string> entries) in Of(story))
        {
            foreach ((string key, string text) in entries)
            {
                TextRoom? wide = story.RoomOf(key);
                foreach (TextRoom room in new[] { wide, wide?.Tall }.OfType<TextRoom>())
                {
                    label.FontSize = room.FontSize;
                    label.RectTransform.SizeDelta = new(room.Width, 1000);
                    label.Text = "M";
                    float line = label.PreferredHeight;
                    string shown = label.Text = WithSamples(text, locale), where = room == wide ? "" : " in tall windows";
                    if (label.PreferredHeight > line * (room.Lines + 0.5f)) mistakes.Add($"{locale}: {key} takes more than {room.Lines} lines{where}: {shown}");
                    // Hardly a letter is wider than high: short words needn't be measured.
                    foreach (string word in shown.Split(' ', '\n', '-').Where(word => word.Length * room.FontSize > room.Width))
                    {
                        label.Text = word;
                        if (label.PreferredWidth > room.Width) mistakes.Add($"{locale}: {key} has a word that is too long{where}: {word}");
                    }
                }
            }
        }

        label.SceneObject.DestroyNow();
        if (mistakes.Count > 0) throw new StoryException(story.Project, mistakes);
    }

    private static Node ToNode(IReadOnlyDictionary<string, string> entries) =>
        entries.ToDictionary(static entry => entry.Key, static entry => (object?)entry.Value);

    /// <summary>The names of the text's arguments.</summary>
    public static IEnumerable<string> ArgumentsOf(string text) => Check("en-US", "", text, []);

    /// <summary>
    /// Finds arguments that players would read as they are written, such as "{name}": a straight apostrophe before a brace quotes what follows.
    /// </summary>
    /// <param name="names">Those that the text is given.</param>
    public static IEnumerable<string> QuotedIn(string text, IEnumerable<string> names)
    {
        string[] shown = [];
        try
        {
            if (text.Contains("'{")) shown = [.. TextsIn(MessageParser.Parse(text))];
        }
        catch (MessageException)
        {
            // The check of the text itself says why.
        }

        return names.Where(name => Array.Exists(shown, part => Regex.IsMatch(part, $@"\{{\s*{Regex.Escape(name)}\s*[,}}]")))
            .Select(static name => $"behind a straight apostrophe, {{{name}}} is no argument. Write ‘ or ’ in its place");
    }

    /// <returns>The names of the text's arguments.</returns>
    private static HashSet<string> Check(string locale, string key, string text, List<string> mistakes)
    {
        HashSet<string> names = [];
        try
        {
            foreach (ArgumentPart part in ArgumentsOf(MessageParser.Parse(text)))
            {
                names.Add(part.Name);
                if (part is not PluralPart plural) continue;
                IEnumerable<string> given = plural.Choices.Select(static choice => choice.Keyword ?? "");
                IEnumerable<string> missing = PluralRules.For(new CultureInfo(locale), plural.Ordinal).Keywords.Except(given);
                if (string.Join(", ", missing) is { Length: > 0 } forms) mistakes.Add($"{locale}: {key} lacks the plural's form {forms}");
            }
        }
        catch (MessageException error)
        {
            bool isBroken = error.Code is MessageError.U_UNMATCHED_BRACES or MessageError.U_PATTERN_SYNTAX_ERROR;
            mistakes.Add($"{locale}: {key} can't be read: {(isBroken ? $"look at its braces ({error.Code})" : error.Code)}");
        }

        return names;
    }

    private static IEnumerable<ArgumentPart> ArgumentsOf(IEnumerable<MessagePart> parts) =>
        parts.OfType<ArgumentPart>().SelectMany(static part => ArgumentsWithin(part).Prepend(part));

    private static IEnumerable<ArgumentPart> ArgumentsWithin(ArgumentPart part) => part switch
    {
        PluralPart plural => plural.Choices.SelectMany(static choice => ArgumentsOf(choice.Message)),
        SelectPart select => select.Choices.SelectMany(static choice => ArgumentsOf(choice.Message)),
        _ => [],
    };

    private static IEnumerable<string> TextsIn(IEnumerable<MessagePart> parts) => parts.SelectMany(static part => part switch
    {
        TextPart text => [text.Text],
        PluralPart plural => plural.Choices.SelectMany(static choice => TextsIn(choice.Message)),
        SelectPart select => select.Choices.SelectMany(static choice => TextsIn(choice.Message)),
        _ => Enumerable.Empty<string>(),
    });

    /// <summary>Arguments are names of people and small numbers.</summary>
    private static string WithSamples(string text, string locale)
    {
        ArgumentPart[] parts = [.. ArgumentsOf(MessageParser.Parse(text))];
        if (parts.Length == 0) return text;
        string[] names = [.. parts.Select(static part => part.Name).Distinct()];
        return new MessageFormat(text, new CultureInfo(locale)).Format(names, [.. names.Select(SampleOf)]);

        Formattable SampleOf(string name) =>
            parts.Any(part => part.Name == name && part is PluralPart) ? new Formattable(20L) : new Formattable("Veränderlich");
    }
}
