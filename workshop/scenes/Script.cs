using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Stories;
using static Lyrra.Workshop.Effects;

namespace Lyrra.Workshop.Scenes;

/// <summary>
/// The words in which the scenes of a story are written, for <c>using static</c>:
/// <code>
/// Scene("kitchen", set: "kitchen",
///     Enter(Ann, seat: 2, mood: "proud"),
///     Say(Ann, "soup", "There is {spoons, plural, one {a spoon} other {# spoons}} left.", ("spoons", spoons)),
///     Choose("share",
///         Option("all", "Take it all", Set(shared, false), then: [Say(Ann, "oh", "Oh.")]),
///         Option("half", "Take half of it", Set(shared, true))))
/// </code>
/// Statements that wait for the player have a name, which is part of their texts' keys and of what is saved: it stays when the words
/// change.
/// </summary>
public static class Script
{
    /// <param name="set">The place that the stage shows. It begins empty.</param>
    /// <param name="music">Without it, the music goes on.</param>
    /// <param name="weather">Without it, the weather stays.</param>
    public static Scene Scene(string name, string set, string? music = null, Term? weather = null, params Statement[] statements) =>
        new(name, set, music, weather, statements);

    /// <inheritdoc cref="Scene(string, string, string, Term?, Statement[])"/>
    public static Scene Scene(string name, string set, params Statement[] statements) => new(name, set, null, null, statements);

    /// <inheritdoc cref="Scene(string, string, string, Term?, Statement[])"/>
    public static Scene Scene(string name, string set, string music, params Statement[] statements) => new(name, set, music, null, statements);

    /// <param name="seat">From 1 on the left to 5 on the right.</param>
    /// <param name="wear">All that they wear, from below. Without it, they come as they were.</param>
    /// <param name="file">Where the statement stands, for an author who makes a mistake.</param>
    public static Statement Enter(
        Person who, int seat, string? mood = null, string[]? wear = null, [CallerFilePath] string file = "", [CallerLineNumber] int line = 0)
    {
        if (seat is < 1 or > 5) throw new StoryException($"{file}({line})", [$"{who.Name} can't enter to seat {seat}: there are 1 to 5"]);
        return new Change(
        [
            Effects.Set(who.Values["seat"], seat),
            .. mood is null ? [] : new[] { Effects.Set(who.Values["mood"], mood) },
            .. wear is null ? [] : new[] { Effects.Set(who.Values["clothes"], Terms.List([.. wear.Select(static one => (Term)one)])) },
        ]);
    }

    public static Statement Leave(Person who) => new Change([Effects.Set(who.Values["seat"], 0)]);

    public static Statement Feel(Person who, string mood) => new Change([Effects.Set(who.Values["mood"], mood)]);

    /// <summary>Takes off all else.</summary>
    public static Statement Wear(Person who, params string[] clothes) =>
        new Change([Effects.Set(who.Values["clothes"], Terms.List([.. clothes.Select(static one => (Term)one)]))]);

    /// <summary>Once, as the next line begins.</summary>
    public static Statement Gesture(Person who, string gesture) => Show(Custom("gesture", ("who", who.Values), ("animation", gesture)));

    /// <summary>Effects that only the player sees or hears, before the next line. A load shows them once more.</summary>
    public static Statement Show(params Effect[] effects) => new Show([.. effects]);

    /// <summary>Keeps something that the story has to know later: of another value, what it holds at that moment.</summary>
    public static Statement Set(Term value, Term content) => new Change([Effects.Set(value, content.Now)]);

    public static Statement Add(Term value, Term amount) => new Change([Effects.Add(value, amount)]);

    /// <summary>A line, until the player goes on. One before a <see cref="Choose"/> stays while the player chooses.</summary>
    /// <param name="mood">With which it is said.</param>
    public static Statement Say(Person who, string name, string text, string mood, params (string Name, Term Value)[] arguments) =>
        new Say(who, name, text, mood, arguments);

    /// <inheritdoc cref="Say(Person, string, string, string, ValueTuple{string, Term}[])"/>
    public static Statement Say(Person who, string name, string text, params (string Name, Term Value)[] arguments) =>
        new Say(who, name, text, null, arguments);

    /// <summary>A text without a speaker: a title, a sign, a letter.</summary>
    /// <param name="on">The block of the ux_sim that shows it.</param>
    public static Statement Read(string name, string text, string on = "say", params (string Name, Term Value)[] arguments) =>
        new Say(null, name, text, null, arguments) { ShownBy = on };

    public static Statement Choose(string name, params Option[] options) => new Choice(name, options);

    public static Option Option(
        string name, string text, Statement? first = null, Statement? second = null, Statement? third = null, params Statement[] then) =>
        new(name, text, [.. new[] { first, second, third }.OfType<Statement>(), .. then]);

    public static Statement If(Term condition, Statement[] then, Statement[]? otherwise = null) => new Branch(condition, then, otherwise ?? []);
}

/// <summary>A character who can speak. The simulation has an object for each, which is found by its definition.</summary>
/// <param name="Name">The character's name in the code, and that of the definition.</param>
/// <param name="English">How the card calls them.</param>
public sealed record Person(string Name, string English)
{
    /// <summary>The object, with its seat, mood and clothes.</summary>
    public Term Values { get; } = In(Terms.Name("sim"), Name);

    /// <summary>The character's object, for scripts that know the simulation in another way.</summary>
    public Term In(Term sim) => In(sim, Name);

    private static Term In(Term sim, string name) => Terms.Call("first", sim["roots"], Terms.Name("_")["proto"]["name"] == name);
}

public abstract class Statement;

public sealed class Scene(string name, string set, string? music, Term? weather, Statement[] statements)
{
    public string Name => name;

    public string Set => set;

    public string? Music => music;

    public Term? Weather => weather;

    public Statement[] Statements => statements;
}

/// <summary>Changes the simulation, as part of the step that leads to the next beat.</summary>
public sealed class Change(List<Effect> effects) : Statement
{
    public List<Effect> Effects => effects;
}

/// <summary>Is shown when the next beat begins.</summary>
public sealed class Show(List<Effect> effects) : Statement
{
    public List<Effect> Effects => effects;
}

public sealed class Branch(Term condition, Statement[] then, Statement[] otherwise) : Statement
{
    public Term Condition => condition;

    public Statement[] Then => then;

    public Statement[] Otherwise => otherwise;
}

/// <summary>Something that waits for the player. Stories can have kinds of their own, such as a game.</summary>
public abstract class Beat(string name) : Statement
{
    /// <summary>Unique in its scene.</summary>
    public string Name => name;

    /// <summary>The name with those of chapter and scene.</summary>
    public string Key { get; internal set; } = "";

    /// <summary>The changes in the simulation when the statement begins.</summary>
    public virtual IEnumerable<Effect> Begin(Company cast) => [];

    /// <summary>Runs on the player's side until the player is done. With several ways on, it leaves the name of one in "answer" of the ux_sim.</summary>
    public abstract IEnumerable<Effect> Play();

    /// <summary>The ways on, each with what happens there first. A single one has no name.</summary>
    public virtual IEnumerable<(string? Name, IReadOnlyList<Statement> Then)> Ways => [(null, [])];

    /// <summary>The English texts below the key.</summary>
    public abstract IEnumerable<(string Key, string Text)> Texts { get; }
}

internal sealed class Say(Person? who, string name, string text, string? mood, (string Name, Term Value)[] arguments) : Beat(name)
{
    public Term Who => who is null ? "" : Terms.Localized($"cast.{who.Name}");

    public Term Text => Terms.Localized(Key, arguments);

    public string ShownBy { get; init; } = "say";

    public override IEnumerable<(string Key, string Text)> Texts => [(Key, text)];

    public override IEnumerable<Effect> Begin(Company cast) =>
    [
        .. mood is null ? [] : new[] { Set(who!.Values["mood"], mood) },
        .. who is null ? [Set(cast.Speaker, "")] : cast.GiveWordTo(who),
    ];

    public override IEnumerable<Effect> Play() => [Custom(ShownBy, ("who", Who), ("text", Text))];
}

/// <summary>An answer in a <see cref="Script.Choose"/>.</summary>
public sealed record Option(string Name, string Text, IReadOnlyList<Statement> Then);

internal sealed class Choice(string name, Option[] options) : Beat(name)
{
    /// <summary>The line that the player answers.</summary>
    public Say? Line { get; set; }

    public override IEnumerable<(string? Name, IReadOnlyList<Statement> Then)> Ways => options.Select(static option => ((string?)option.Name, option.Then));

    public override IEnumerable<(string Key, string Text)> Texts => options.Select(option => ($"{Key}.{option.Name}", option.Text));

    public override IEnumerable<Effect> Begin(Company cast) => Line?.Begin(cast) ?? [];

    public override IEnumerable<Effect> Play() =>
    [
        Custom("choose", ("who", Line?.Who ?? ""), ("text", Line?.Text ?? ""),
            ("options", Terms.List([.. options.Select(option => Terms.List(option.Name, Terms.Localized($"{Key}.{option.Name}")))]))),
    ];
}
