using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Stories;

namespace Lyrra.Workshop.Scenes;

/// <summary>Finds names in the scenes of a story that mean nothing there.</summary>
internal static class NameChecks
{
    private static readonly string[] _bank = ["fields", "languages", "SFX"];

    /// <param name="sim">The story's simulation; null for one whose values can have any names.</param>
    /// <param name="known">As <see cref="Story.NamesFor"/> gives them.</param>
    /// <returns>Each with the keys of the lines to which it belongs.</returns>
    public static IEnumerable<string> FindMistakes(Chapter chapter, ProtoSimulation? sim, IReadOnlyDictionary<string, KnownNames> known)
    {
        Company company = chapter.Company;
        var people = new KnownNames("person of the Company", [.. company.People.Select(static person => person.Name)]);
        Dictionary<string, Owner> owners = sim is null ? [] : OwnersIn(sim, company);
        // Things of the simulation, such as a boat, are found as people are.
        KnownNames found = people with { IsOther = name => owners.ContainsKey(KeyOf(name)) };
        return chapter.Parts.SelectMany(part => Place.AllOf(part.Part).SelectMany(Unknown).Select(mistake => (part.Key, Mistake: mistake)))
            .GroupBy(static one => one.Mistake, static one => one.Key).Select(static one => $"{one.Distinct().Join(", ")}: {one.Key}");

        IEnumerable<string> Unknown(Place place)
        {
            if (place.Value is LiteralExpression { Value: string person } && IsLookedFor(person, place)) return found.Without([person]);
            if (place.Value is PropertyExpression { Root: { } owner, Key: LiteralExpression { Value: string value } })
            {
                Owner? names = owners.GetValueOrDefault($"{owner}");
                IProtoValue? proto = names?.Protos.GetValueOrDefault(value);
                // Alone, it is the condition of an If.
                if (place.Holder is null && proto is ProtoStoredOrCalculatedValue { Value: LiteralExpression { Value: { } first } }
                    && !ScriptConvert.TryConvert(first, typeof(bool), out _))
                {
                    return [$"'{value}' is neither true nor false: compare it, with == or >"];
                }

                return place.Holder?.Value is OptionalExpression ? [] : names?.Names.Without([value]) ?? [];
            }

            (object? target, object? content) = GivenBy(place.Value);
            if (content is null) return [];
            if (content is LiteralExpression { Value: { } given }
                && target is PropertyExpression { Root: { } holder, Key: LiteralExpression { Value: string name } }
                && !Definitions.CanHold(owners.GetValueOrDefault($"{holder}")?.Protos.GetValueOrDefault(name), given))
            {
                return [$"'{name}' can't be set to {Notation.LiteralText(given)}"];
            }

            return ($"{target}" == $"{company.Speaker}" ? people : known.GetValueOrDefault($"{target}"))?.Without(TextsIn(content)) ?? [];
        }
    }

    /// <summary>The same for the sounds of views, dialogs and blocks, which belong to no line.</summary>
    /// <returns>Each with its place.</returns>
    /// <inheritdoc cref="FindMistakes(Chapter, ProtoSimulation?, IReadOnlyDictionary{string, KnownNames})"/>
    public static IEnumerable<string> FindMistakes(GameProtoData data, IReadOnlyDictionary<string, KnownNames> known) => Place.AllOf(data)
        .Where(static place => place.Value is PlaySoundEffect && !place.Upwards.Any(static above => above.Value is ProtoLogicGraph))
        .SelectMany(place => (known.GetValueOrDefault("")?.Without(TextsIn(GivenBy(place.Value).Content)) ?? []).Select(mistake => $"{place}: {mistake}"));

    /// <summary>
    /// The names that a story with puppets on paper sets knows: sets in <c>sets</c>, sounds in <c>sounds/common.json</c>, and each person's
    /// moods, gestures and clothes in <c>cast/NAME/skeleton.json</c>. A story without a folder of its own takes any names.
    /// </summary>
    public static Dictionary<string, KnownNames> InFolder(string folder, Company company)
    {
        if (!Directory.Exists(folder)) return [];
        string sounds = Path.Combine(folder, "sounds/common.json");
        Dictionary<string, KnownNames> known = InBank(sounds, company);
        known.Add($"{company.Stage["weather"]}", new("weather", JsonFile.Read(sounds).NamesIn([.. _bank, "sounds", "ambience", "choices"])));
        IEnumerable<string> sets = Directory.GetFiles(Path.Combine(folder, "sets"), "*.json")
            .Select(static file => Path.GetFileNameWithoutExtension(file)).Order();
        known.Add($"{company.Stage["set"]}", new("set", [.. sets]));
        foreach (Person person in company.People)
        {
            JsonFile skeleton = JsonFile.Read(Path.Combine(folder, $"cast/{person.Name}/skeleton.json"));
            IReadOnlyCollection<string> moves = skeleton.NamesIn("fields", "animations");
            known.Add($"{person.Values}", new($"gesture of {person.Name}", moves));
            known.Add($"{person.Values["mood"]}", new($"mood of {person.Name}", moves));
            known.Add($"{person.Values["clothes"]}", new($"clothing of {person.Name}", skeleton.NamesIn("fields", "skins")));
        }

        return known;
    }

    /// <summary>Sounds and music.</summary>
    public static Dictionary<string, KnownNames> InBank(string file, Company company)
    {
        JsonFile bank = JsonFile.Read(file);
        return new()
        {
            [""] = new("sound", bank.NamesIn([.. _bank, "events"])),
            [$"{company.Stage["music"]}"] = new("music", bank.NamesIn([.. _bank, "sounds", "music", "choices"])),
        };
    }

    /// <summary>The simulation, its stage, its people and things, by the text that they have in scripts.</summary>
    private static Dictionary<string, Owner> OwnersIn(ProtoSimulation sim, Company company)
    {
        ProtoScriptedObject[] objects = [.. sim.Extensions?.Values.OfType<ProtoScriptedObject>() ?? []];
        Dictionary<string, Owner> owners = new() { ["sim"] = Of(sim, sim.Values, "") };
        if (objects.FirstOrDefault(static one => Company.StageValues.Keys.All(name => one.Values?.Values?.ContainsKey(name) == true)) is { } stage)
            owners.Add($"{company.Stage}", Of(stage, stage.Values, " of the stage"));
        foreach (ProtoScriptedObject proto in objects)
        {
            if (proto.Name is { } name) owners.TryAdd(KeyOf(name), Of(proto, proto.Values, $" of {name}"));
        }

        return owners;

        static Owner Of(object definition, ProtoValueCollection? values, string whose)
        {
            Dictionary<string, IProtoValue> protos = values?.Values ?? [];
            return new(new($"value{whose}", protos.Keys) { IsOther = name => Definitions.IsOwnMember(definition, name) }, protos);
        }
    }

    /// <summary>Whether a name stands where <see cref="Person.Values"/> have that of a person.</summary>
    private static bool IsLookedFor(string name, Place place) =>
        place.Upwards.ElementAtOrDefault(4)?.Value is FunctionExpression search && $"{search}" == KeyOf(name);

    private static string KeyOf(string name) => $"{new Person(name, "").Values}";

    private sealed record Owner(KnownNames Names, Dictionary<string, IProtoValue> Protos);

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
internal sealed record KnownNames(string Kind, IReadOnlyCollection<string> Names)
{
    /// <summary>Whether a name means something else there.</summary>
    public Predicate<string> IsOther { get; init; } = string.IsNullOrEmpty;

    /// <returns>A sentence for each name that isn't there.</returns>
    public IEnumerable<string> Without(IEnumerable<string> names) =>
        names.Where(name => !Names.Contains(name) && !IsOther(name)).Select(name => $"there is no {Kind} '{name}'. There are: {Names.Join(", ")}");
}
