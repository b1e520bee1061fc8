using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Stories;
using Node = System.Collections.Generic.Dictionary<string, object?>;

namespace Lyrra.Workshop.Scenes;

/// <summary>Finds names in the scenes of a story that mean nothing there.</summary>
internal static class NameChecks
{
    /// <param name="known">As <see cref="Story.NamesFor"/> gives them.</param>
    /// <returns>Each with the key of the line to which it belongs.</returns>
    public static IEnumerable<string> FindMistakes(Chapter chapter, Dictionary<string, KnownNames> known)
    {
        foreach ((string key, Effect effect) in chapter.AllEffects)
        {
            foreach ((object? target, object? content) in Place.AllOf(effect).Select(static place => GivenBy(place.Value)))
            {
                if (content is null || !known.TryGetValue($"{target}", out KnownNames? one)) continue;
                foreach (string name in TextsIn(content).Where(name => name.Length > 0 && !one.Names.Contains(name)))
                    yield return $"{key}: there is no {one.Kind} '{name}'. There are: {one.Names.Join(", ")}";
            }
        }
    }

    /// <summary>
    /// The names that a story with puppets on paper sets knows: sets in <c>sets</c>, sounds in <c>sounds/common.json</c>, and each person's
    /// moods, gestures and clothes in <c>cast/NAME/skeleton.json</c>. A story without a folder of its own takes any names.
    /// </summary>
    public static Dictionary<string, KnownNames> InFolder(string folder, Company company)
    {
        if (!Directory.Exists(folder)) return [];
        string bank = Path.Combine(folder, "sounds/common.json");
        Dictionary<string, KnownNames> known = InBank(bank, company);
        known.Add($"{company.Stage["weather"]}", new("weather", Read(bank, "languages", "SFX", "sounds", "ambience", "choices").Keys));
        known.Add($"{company.Stage["set"]}", new("set", [.. Directory.GetFiles(Path.Combine(folder, "sets"), "*.json").Select(static file => Path.GetFileNameWithoutExtension(file)).Order()]));
        foreach (Person person in company.People)
        {
            Node skeleton = Read(Path.Combine(folder, $"cast/{person.Name}/skeleton.json"));
            known.Add($"{person.Values}", new($"gesture of {person.Name}", Below(skeleton, "animations").Keys));
            known.Add($"{person.Values["mood"]}", new($"mood of {person.Name}", Below(skeleton, "animations").Keys));
            known.Add($"{person.Values["clothes"]}", new($"clothing of {person.Name}", Below(skeleton, "skins").Keys));
        }

        return known;
    }

    /// <summary>Sounds and music.</summary>
    public static Dictionary<string, KnownNames> InBank(string file, Company company)
    {
        Node bank = Read(file, "languages", "SFX");
        return new()
        {
            [""] = new("sound", Below(bank, "events").Keys),
            [$"{company.Stage["music"]}"] = new("music", Below(bank, "sounds", "music", "choices").Keys),
        };
    }

    private static Node Read(string file, params string[] way) => Below((Node)Json.Read(File.ReadAllText(file))!, ["fields", .. way]);

    private static Node Below(Node node, params string[] way) => way.Aggregate(node, static (one, key) => (Node)one[key]!);

    private static (object? Target, object? Content) GivenBy(object effect)
    {
        switch (effect)
        {
            case PlaySoundEffect sound: return ("", sound.Name);
            case CustomEffect { EffectName: "gesture", Params: { } gesture }: return (gesture["who"], gesture["animation"]);
            case ModifyEffect:
                Dictionary<string, object?> members = Place.PartsOf(effect).ToDictionary(static part => part.Step.Text, static part => part.Part);
                return (members["Value"], members.GetValueOrDefault("Set"));
            default: return default;
        }
    }

    /// <summary>The texts that are written there, and not found out as the story runs.</summary>
    private static IEnumerable<string> TextsIn(object? content) => content switch
    {
        LiteralExpression { Value: string text } => [text],
        ArrayExpression { Expressions: { } items } => items.SelectMany(TextsIn),
        _ => [],
    };
}

/// <summary>The names that a value can be set to, or those of all sounds.</summary>
internal sealed record KnownNames(string Kind, IReadOnlyCollection<string> Names);
