using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Stories;
using static Lyrra.Workshop.Effects;

namespace Lyrra.Workshop.Scenes;

/// <summary>The values of the simulation that the steps of all chapters change.</summary>
/// <param name="Beat">The value that holds the key of the beat.</param>
/// <param name="Stage">The object with the set, the music and the weather.</param>
/// <param name="People">All who can be there. The simulation has a definition for each, under the name.</param>
public sealed record Company(Term Beat, Term Stage, IReadOnlyList<Person> People)
{
    /// <summary>All that chapters tell the stage. Stories add what else theirs knows.</summary>
    public static Dictionary<string, IProtoValue> StageValues => new[] { "set", "music", "weather", "speaker", "spoke", "spoke_before" }
        .ToDictionary(static name => name, static _ => (IProtoValue)new ProtoVarValue { Value = (Term)"" });

    /// <summary>For the simulation: whom an update has taken out of the story, saves do without.</summary>
    public static Dictionary<string, Requirement> Requirements =>
        new() { ["remove_sim_object_on_error"] = new() { Expression = Terms.Name("sim_object")["proto"] == Terms.Null } };

    public Term Speaker => Stage["speaker"];

    /// <summary>Brings the people who aren't there yet: a save can be older than they are.</summary>
    internal IEnumerable<Effect> BringMissing() => People.Select(static person =>
        Effects.If(person.Values == Terms.Null, then: [Spawn(Terms.Name("sim")["proto"][person.Name])]));

    /// <summary>The stage also keeps who spoke last, and before that one, for those who look at each other.</summary>
    public IEnumerable<Effect> GiveWordTo(Person who) =>
    [
        Effects.If(Stage["spoke"] != who.Name, then: [Set(Stage["spoke_before"], "" + Stage["spoke"]), Set(Stage["spoke"], who.Name)]),
        Set(Speaker, who.Name),
    ];
}

/// <summary>
/// Makes of scenes what plays them. Each beat is a node in the graph of its scene, and the chapter's graph can be entered at each of them.
/// One command of the simulation leads from a beat to the next, and also says where it leads: so there is a good moment to save behind each
/// of them.
/// </summary>
public sealed class Chapter
{
    private readonly string _name;
    private readonly Dictionary<Beat, Scene> _scenes = [];
    private readonly Dictionary<Scene, ProtoLogicGraph> _graphs = [];
    private readonly Dictionary<string, Beat> _beats = [];
    private readonly Dictionary<string, ProtoSimCommand> _commands = [];
    private readonly List<Effect> _beginning;

    /// <param name="address">Of the chapter's entry point. It names the graph, and the command that begins the chapter.</param>
    public Chapter(string address, Company cast, params Scene[] scenes)
    {
        (Address, Company, _name) = (address, cast, address.Split('/')[^1]);
        foreach (Scene scene in scenes)
        {
            if (scene.Name == "" || scene.Name == End)
                throw new StoryException(Address, [$"{_name}: no scene can have the name '{scene.Name}'"]);
            if (_graphs.Keys.Any(other => other.Name == scene.Name))
                throw new StoryException(Address, [$"{_name}.{scene.Name}: several scenes have this name"]);
            _graphs.Add(scene, new ProtoLogicGraph { Name = $"{_name}.{scene.Name}", InputConnections = [], Nodes = [], Outputs = [] });
            GiveKeys(scene, scene.Statements);
            if (!_scenes.ContainsValue(scene)) throw new StoryException(Address, [$"{_name}.{scene.Name}: the scene has no line"]);
        }

        // With a dot in it, the name of a line can be that of an answer.
        IEnumerable<string> keys = _beats.Values.SelectMany(static beat =>
            beat.Ways.Select(way => way.Name is null ? beat.Key : $"{beat.Key}.{way.Name}"));
        if (keys.CountBy(static key => key).FirstOrDefault(static key => key.Value > 1).Key is { } twin)
            throw new StoryException(Address, [$"{twin}: several lines or answers have this name"]);

        // Each scene goes on with the next one.
        Rest? rest = null;
        foreach (Scene scene in scenes.Reverse())
        {
            if (Compile(scene.Statements, rest, []) is not [])
                throw new StoryException(Address, [$"{_name}.{scene.Name}: something is shown at its end, but no line of the scene follows"]);
            rest = new Rest([BeginningOf(scene), .. scene.Statements], 0, rest);
        }

        Graph = new ProtoLogicGraph { Name = address, InputConnections = [], Nodes = [] };
        foreach (Scene scene in scenes) AddScene(scene);
        Graph.InputConnections.Add(End, new() { NodeID = Story.ID(End), EffectName = "start" });
        Graph.Nodes.Add(new() { Name = End, Inputs = new() { ["start"] = Block() } });
        _beginning = Lead(rest, "", []);
    }

    public string Address { get; }

    /// <summary>The last part of the address. The keys of its lines begin with it.</summary>
    public string Name => _name;

    public Company Company { get; }

    /// <summary>The chapter, which is entered by the key of a beat.</summary>
    public ProtoLogicGraph Graph { get; }

    /// <summary>The graphs of the chapter's scenes.</summary>
    public IEnumerable<ProtoLogicGraph> Scenes => _graphs.Values;

    /// <summary>The names of the places that it shows.</summary>
    public IEnumerable<string> Sets => _graphs.Keys.Select(static scene => scene.Set).Distinct();

    /// <summary>The English texts by their keys, in the order of the script.</summary>
    public IReadOnlyDictionary<string, string> Texts => _beats.Values.SelectMany(static beat => beat.Texts).ToDictionary();

    /// <summary>The effects and conditions of the script, each with the key of the line that comes next, or of the last one.</summary>
    internal IEnumerable<(string Key, object Part)> Parts => _graphs.Keys.SelectMany(scene =>
        PartsOf([BeginningOf(scene), .. scene.Statements], $"{_name}.{scene.Name}"));

    /// <summary>The choices with more answers than a story can show.</summary>
    internal IEnumerable<string> FindCrowded(int most) => _beats.Values.Where(beat => beat.Ways.Count() > most)
        .Select(beat => $"{beat.Key}: has more answers than the {most} for which there is room");

    /// <summary>Those that lead from each beat to the next, and the one that begins the chapter or goes on in its middle.</summary>
    /// <param name="known">As <see cref="Story.NamesFor"/> gives them.</param>
    internal IEnumerable<KeyValuePair<string, ProtoSimCommand>> CommandsWith(Dictionary<string, KnownNames> known)
    {
        IEnumerable<Effect> returns = _graphs.Select(scene =>
            Effects.If(IsAtAnyOf(scene.Value.InputConnections!.Keys), then: SetStageAgain(scene.Key, known)));
        return _commands.Prepend(new(Address, new()
        {
            Effects =
            [
                .. Company.BringMissing(),
                // The night before has left its own beat, or an update has taken away the one that was saved.
                Effects.If(IsAtAnyOf(Graph.InputConnections!.Keys), then: [.. returns], otherwise: _beginning),
            ],
        }));
    }

    private string End => $"{_name}.end";

    private Term IsAtAnyOf(IEnumerable<string> beats) => Company.Beat.Infix("in", Terms.List([.. beats.Select(static key => (Term)key)]));

    /// <summary>
    /// An update can have given the scene another set, and other names to what the save has of it. All else is as the last line has left
    /// it.
    /// </summary>
    private List<Effect> SetStageAgain(Scene scene, Dictionary<string, KnownNames> known)
    {
        return [Set(Company.Stage["set"], scene.Set), .. Replace("music", scene.Music ?? ""), .. Replace("weather", scene.Weather?.Now ?? "")];

        IEnumerable<Effect> Replace(string value, Term first)
        {
            if (!known.TryGetValue($"{Company.Stage[value]}", out KnownNames? names)) return [];
            Term all = Terms.List([.. names.Names.Prepend("").Select(static name => (Term)name)]);
            return [Effects.If(Company.Stage[value].Infix("not in", all), then: [Set(Company.Stage[value], first)])];
        }
    }

    private void GiveKeys(Scene scene, IReadOnlyList<Statement> statements)
    {
        for (int i = 0; i < statements.Count; i++)
        {
            if (statements[i] is Branch branch)
            {
                GiveKeys(scene, branch.Then);
                GiveKeys(scene, branch.Otherwise);
            }

            if (statements[i] is not Beat beat) continue;
            string key = $"{_name}.{scene.Name}.{beat.Name}";
            if (beat.Key != "" && beat.Key != key)
            {
                throw new StoryException(Address,
                [
                    $"{key}: this line also stands at {beat.Key}. What scenes have in common is a property with =>, or a method: "
                    + "these make new lines for each",
                ]);
            }

            beat.Key = key;
            if (beat is Choice choice && i > 0 && statements[i - 1] is Say line) choice.Line = line;
            if (!_beats.TryAdd(beat.Key, beat)) throw new StoryException(Address, [$"{beat.Key}: several lines have this name"]);
            string?[] ways = [.. beat.Ways.Select(static way => way.Name)];
            if (beat.Name == "")
                throw new StoryException(Address, [$"{_name}.{scene.Name}: a line has no name: {beat.Texts.FirstOrDefault().Text}"]);
            if (ways.Contains("")) throw new StoryException(Address, [$"{key}: an answer has no name"]);
            if (ways.Length == 0) throw new StoryException(Address, [$"{beat.Key}: there is no answer to choose"]);
            if (ways.GroupBy(static way => way).FirstOrDefault(static same => same.Count() > 1) is { } twins)
                throw new StoryException(Address, [$"{beat.Key}: several answers have the name '{twins.Key}'"]);
            _scenes.Add(beat, scene);
            foreach ((_, IReadOnlyList<Statement> then) in beat.Ways) GiveKeys(scene, then);
        }
    }

    private IEnumerable<(string Key, object Part)> PartsOf(IReadOnlyList<Statement> statements, string key)
    {
        for (int i = 0; i < statements.Count; i++)
        {
            key = FirstOf(statements.Skip(i))?.Key ?? key;
            (IEnumerable<object> parts, IEnumerable<IReadOnlyList<Statement>> ways) = statements[i] switch
            {
                Change change => (change.Effects, []),
                Show show => (show.Effects, []),
                Branch branch => ([(Expression)branch.Condition], [branch.Then, branch.Otherwise]),
                Beat beat => (beat.Begin(Company).Concat(beat.Play()), beat.Ways.Select(static way => way.Then)),
                _ => (Enumerable.Empty<object>(), Enumerable.Empty<IReadOnlyList<Statement>>()),
            };
            foreach (object part in parts) yield return (key, part);
            foreach ((string, object) inner in ways.SelectMany(way => PartsOf(way, key))) yield return inner;
        }
    }

    /// <summary>The first one in the order of the script.</summary>
    private static Beat? FirstOf(IEnumerable<Statement> statements) => statements
        .Select(static one => one is Branch branch ? FirstOf([.. branch.Then, .. branch.Otherwise]) : one as Beat)
        .FirstOrDefault(static beat => beat is not null);

    /// <summary>All players are in the wings, until the scene brings them in.</summary>
    private Change BeginningOf(Scene scene)
    {
        // The set comes first: where it is new, players are at their places at once, and don't walk there.
        List<Effect> effects = [Set(Company.Stage["set"], scene.Set), .. Company.People.Select(static person => Set(person.Values["seat"], 0))];
        if (scene.Music is { } music) effects.Add(Set(Company.Stage["music"], music));
        if (scene.Weather is { } weather) effects.Add(Set(Company.Stage["weather"], weather.Now));
        return new Change(effects);
    }

    /// <param name="outer">How the story goes on behind the list.</param>
    /// <param name="shown">Changes of the picture since the last line. Null where they depend on the way that the story took.</param>
    /// <returns>The same behind the list.</returns>
    private List<Effect>? Compile(IReadOnlyList<Statement> statements, Rest? outer, List<Effect>? shown)
    {
        for (int i = 0; i < statements.Count; i++)
        {
            var after = new Rest(statements, i + 1, outer);
            switch (statements[i])
            {
                case Show show:
                    shown = shown is null ? null : [.. shown, .. show.Effects];
                    break;
                case Branch branch:
                    shown = Same([Compile(branch.Then, after, shown), Compile(branch.Otherwise, after, shown)]);
                    break;
                case Beat beat when !IsLineOfNext(statements, i):
                    AddNode(beat, shown ?? throw new StoryException(Address,
                        [$"{beat.Key}: whether something is shown before it depends on an If or a choice. What is shown needs a line on each way"]), after);
                    shown = Same([.. beat.Ways.Select(way => Compile(way.Then, after, []))]);
                    break;
            }
        }

        return shown;

        static List<Effect>? Same(List<Effect>?[] ways) =>
            ways[0] is { } first && Array.TrueForAll(ways, way => way is not null && way.SequenceEqual(first)) ? first : null;
    }

    /// <summary>Whether a line belongs to the choice after it. Such a line doesn't wait: the choice shows it.</summary>
    private static bool IsLineOfNext(IReadOnlyList<Statement> statements, int i) =>
        i + 1 < statements.Count && statements[i + 1] is Choice choice && choice.Line == statements[i];

    private void AddNode(Beat beat, List<Effect> shown, Rest after)
    {
        Scene scene = _scenes[beat];
        ProtoLogicGraph graph = _graphs[scene];
        var next = new HashSet<string>();
        bool isChoice = false;
        foreach ((string? way, IReadOnlyList<Statement> then) in beat.Ways)
        {
            isChoice |= way is not null;
            _commands.Add(way is null ? beat.Key : $"{beat.Key}.{way}", new() { Effects = [.. Lead(new Rest(then, 0, after), beat.Key, next)] });
        }

        graph.InputConnections!.Add(beat.Key, Into(beat));
        graph.Nodes!.Add(new()
        {
            Name = beat.Name,
            Inputs = new()
            {
                ["start"] = Block(
                [
                    Custom("prepare"), .. shown, .. beat.Play(),
                    SimCommand(isChoice ? (Term)$"{beat.Key}." + Terms.Name("ux_sim")["answer"] : beat.Key),
                    Custom("save_game"),
                    new CustomEffect { EffectType = Company.Beat },
                ]),
            },
            Connections = next.ToDictionary(static key => key, key =>
            {
                if (_beats.TryGetValue(key, out Beat? other) && _scenes[other] == scene) return Into(other);
                graph.Outputs!.TryAdd(key, new());
                return new() { EffectName = key };
            }),
        });
    }

    private static ProtoLogicGraph.Connection Into(Beat beat) => new() { NodeID = Story.ID(beat.Name), EffectName = "start" };

    /// <summary>Collects what changes until the next beat, and what that changes.</summary>
    /// <param name="from">What the beat's value holds meanwhile: the key of the beat that was read last, or "" at the beginning.</param>
    /// <param name="ends">Takes the keys of the beats to which it can lead.</param>
    private List<Effect> Lead(Rest? rest, string from, HashSet<string> ends)
    {
        var effects = new List<Effect>();
        for (; rest is not null; rest = rest.Next)
        {
            switch (rest.Statement)
            {
                case Change change:
                    effects.AddRange(change.Effects);
                    break;
                case Branch branch when !HasBeat(branch):
                    effects.Add(Effects.If(branch.Condition, Within(branch.Then), branch.Otherwise.Length > 0 ? Within(branch.Otherwise) : null));
                    break;
                case Branch branch when CountOpen(branch) > 1:
                    // What follows stands there once, for all ways that have come to no beat: a copy for each would double with every such branch.
                    effects.Add(Set(Company.Beat, from));
                    effects.Add(Effects.If(branch.Condition, Within(branch.Then), Within(branch.Otherwise)));
                    effects.Add(Effects.If(Company.Beat == from, then: Lead(rest.Next, from, ends)));
                    return effects;
                case Branch branch:
                    effects.Add(Effects.If(
                        branch.Condition, Lead(new Rest(branch.Then, 0, rest.Next), from, ends), Lead(new Rest(branch.Otherwise, 0, rest.Next), from, ends)));
                    return effects;
                case Joint:
                    return effects;
                case Beat beat when !IsLineOfNext(rest.Statements, rest.Index):
                    effects.AddRange(beat.Begin(Company));
                    return To(beat.Key);
            }
        }

        return To(End);

        List<Effect> Within(Statement[] statements) => Lead(new Rest(statements, 0, _joint), from, ends);

        List<Effect> To(string key)
        {
            ends.Add(key);
            effects.Add(Set(Company.Beat, key));
            return effects;
        }
    }

    private static bool HasBeat(Branch branch) => FirstOf([branch]) is not null;

    /// <summary>The ways through it that come to no beat; 2 stands for more.</summary>
    private static int CountOpen(Branch branch) => Math.Min(2, CountOpen(branch.Then) + CountOpen(branch.Otherwise));

    private static int CountOpen(Statement[] statements) => statements.Aggregate(1, static (open, one) => one switch
    {
        Beat => 0,
        Branch branch when open > 0 && HasBeat(branch) => Math.Min(2, open * CountOpen(branch)),
        _ => open,
    });

    private void AddScene(Scene scene)
    {
        ProtoLogicGraph graph = _graphs[scene];
        foreach (string key in graph.InputConnections!.Keys) Graph.InputConnections!.Add(key, new() { NodeID = Story.ID(scene.Name), EffectName = key });
        Graph.Nodes!.Add(new()
        {
            Name = scene.Name,
            NestedGraphID = Story.ID(graph.Name!),
            Connections = graph.Outputs!.Keys.ToDictionary(static key => key, key => _beats.TryGetValue(key, out Beat? beat)
                ? new ProtoLogicGraph.Connection { NodeID = Story.ID(_scenes[beat].Name), EffectName = key }
                : new() { NodeID = Story.ID(End), EffectName = "start" }),
        });
    }

    /// <summary>The end of a branch behind which its ways meet.</summary>
    private sealed class Joint : Statement;

    private static readonly Rest _joint = new([new Joint()], 0, null);

    /// <summary>A place in a list of statements, and what comes behind that list.</summary>
    private sealed class Rest(IReadOnlyList<Statement> statements, int index, Rest? outer)
    {
        public IReadOnlyList<Statement> Statements => statements;

        public int Index => index;

        public Statement? Statement => index < statements.Count ? statements[index] : null;

        public Rest? Next => index + 1 < statements.Count ? new Rest(statements, index + 1, outer) : outer;
    }
}
