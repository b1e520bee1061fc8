using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Content.Stories;
using Node = System.Collections.Generic.Dictionary<string, object?>;

namespace Lyrra.Content.Dialogue;

/// <summary>
/// Finds names in the scenes of a story that mean nothing in its folder: sets in <c>sets</c>, what is heard in <c>sounds/common.json</c>, and
/// each person's moods, gestures and clothes in <c>cast/NAME/skeleton.json</c>.
/// </summary>
internal static class NameChecks
{
    /// <returns>Each with the key of the line to which it belongs.</returns>
    public static IEnumerable<string> FindMistakes(string folder_, Chapter chapter_)
    {
        Node bank = Read("sounds/common.json", "languages", "SFX");
        string[] sets = [.. new DirectoryInfo(Path.Combine(folder_, "sets")).GetFiles("*.json").Select(static file => Path.GetFileNameWithoutExtension(file.Name)).Order()];
        // By what the names are given to.
        Dictionary<string, (string Kind, IReadOnlyCollection<string> Names)> known = new()
        {
            [""] = ("sound", Below(bank, "events").Keys),
            [$"{chapter_.Company.Stage["set"]}"] = ("set", sets),
            [$"{chapter_.Company.Stage["music"]}"] = ("music", Below(bank, "sounds", "music", "choices").Keys),
            [$"{chapter_.Company.Stage["weather"]}"] = ("weather", Below(bank, "sounds", "ambience", "choices").Keys),
        };
        foreach (Person person in chapter_.Company.People)
        {
            Node skeleton = Read($"cast/{person.Name}/skeleton.json");
            known.Add($"{person.Values}", ($"gesture of {person.Name}", Below(skeleton, "animations").Keys));
            known.Add($"{person.Values["mood"]}", ($"mood of {person.Name}", Below(skeleton, "animations").Keys));
            known.Add($"{person.Values["clothes"]}", ($"clothing of {person.Name}", Below(skeleton, "skins").Keys));
        }

        foreach ((string key, Effect effect) in chapter_.AllEffects)
        {
            foreach ((object? target, object? content) in Place.AllOf(effect).Select(static place => GivenBy(place.Value)))
            {
                if (content is null || !known.TryGetValue($"{target}", out (string Kind, IReadOnlyCollection<string> Names) one)) continue;
                foreach (string name in TextsIn(content).Where(name => name.Length > 0 && !one.Names.Contains(name)))
                    yield return $"{key}: there is no {one.Kind} '{name}'. There are: {one.Names.Join(", ")}";
            }
        }

        Node Read(string file, params string[] way) => Below((Node)Json.Read(File.ReadAllText(Path.Combine(folder_, file)))!, ["fields", .. way]);
    }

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

    /// <summary>Those that are written there, and not found out as the story runs.</summary>
    private static IEnumerable<string> TextsIn(object? content) => content switch
    {
        LiteralExpression { Value: string text } => [text],
        ArrayExpression { Expressions: { } items } => items.SelectMany(TextsIn),
        _ => [],
    };
}
