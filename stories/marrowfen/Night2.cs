using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Scenes.Script;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>A jar of Tuesday.</remarks>
internal sealed partial class Marrowfen
{
    private const int GoldenSeconds = 60;

    /// <summary>The town's letters, the weather that each is about, and how it looks. Letters without a weather go with any.</summary>
    private static readonly (string Name, string? About, string Look, string Text)[] _letters =
    [
        ("shadow", "sun", "The pitch-black one", "Dear Office,\nmy shadow has followed me all day. Kindly call it off.\nA. Trott"),
        ("kitchen", "sun", "The one with a grease spot", "Dear Office,\nin your sun I saw my kitchen properly for the first time. I am moving out.\nI. Dunkle"),
        ("trousers", "frost", "The one that won’t bend", "Dear Office,\nmy washing has frozen. The trousers now go for walks without me.\nH. Pell"),
        ("ducks", "frost", "The one with breadcrumbs in it", "Dear Office,\nthe ducks are standing on the pond and asking for you by name.\nThe park keeper"),
        ("gatepost", "fog", "The one with a splinter in it", "Dear Office,\nI said good morning to a gatepost. We talked for an hour. It was lovely. Never again.\nE. Murk"),
        ("house", "fog", "The one with three wrong addresses", "Dear Office,\nin that fog I went home to the wrong house. Nobody has noticed yet. Please advise.\nG."),
        ("hat", "wind", "The one with a feather", "Dear Office,\nyour wind took my hat and brought me a better one. I wish to complain anyway.\nO. Gull"),
        ("onions", "wind", "The one that makes my eyes water", "Dear Office,\nI planted onions. Next door now has onions.\nFurious, Reed Lane 3"),
        ("yesterday", null, "The one from yesterday", "Dear Office,\nyesterday was nicer. It always is. Please make yesterday.\nOld Mr. Grumm"),
        ("grandpa", null, "The one in crayon", "Dear Office,\nGrandpa says that water used to fall out of the sky. Is he all right?\nClass 4"),
    ];

    private static Scene[] Night2 =>
    [
        Scene("landing", set: "landing", music: "outdoors", weather: Sim["weather_1"],
            Read("title", "Second night: A jar of Tuesday"),
            Enter(Brack, seat: 4, mood: "worried", wear: ["apron"]),
            Say(Brack, "sack", "Two things, temp. One: good evening. Two: this sack is about your weather."),
            new Sack("draw_1", "Read me three. I have found that after three it stops hurting."),
            Hear("paper"),
            new Letter("letter_1"),
            new Sack("draw_2", "Next."),
            Hear("paper"),
            new Letter("letter_2"),
            new Sack("draw_3", "Two things. One: noted. Two: not noted. Next."),
            Hear("paper"),
            new Letter("letter_3"),
            Say(Brack, "look_up", "They write every day, you know. So at least somebody looks up. Off to the cellar with you.", mood: "calm")),

        Scene("cellar", set: "cellar", music: "office",
            Enter(Pim, seat: 2, mood: "proud", wear: ["gloves"]),
            Gesture(Pim, "fact"),
            Say(Pim, "stocktaking", "Stocktaking! Fact: nobody has ever got to the end of one."),
            Hear("paper"),
            Read("list", "STOCK\nJars, empty: 611\nJars, full: 0\nValves, enormous: we don’t count those"),
            Say(Pim, "not_sure", "They all say “N. S.” on the lid. Fact: it stands for Not Sure."),
            Say(Pim, "full", "Six hundred and nine, six hundred and ten, six hundred and … ow! It’s warm.", mood: "startled"),
            Read("label", "“N. S. The last sunny Tuesday. Keep in the dark.”"),
            Say(Pim, "tuesday", "Somebody has pickled a Tuesday! Do we … does one open a Tuesday?", mood: "worried"),
            Choose("jar",
                Option("open", "Open it. Just a crack.", Set(_jar, "opened"), Set(Sim["gold"], 0), Set(Company.Stage["weather"], "gold"), then:
                [
                    Gesture(Pim, "bask"),
                    Hear("jar"),
                    Script.Show(Effects.Async([Effects.Tween(Day, to: V3(1, 1, 1), over: 0.7, ease: Ease.Back.Out)], id: "day")),
                    Say(Pim, "face", "Oh. It’s on my face. Is it supposed to be on my face?", mood: "glad"),
                    // The minute begins once this is read.
                    Set(Sim["gold"], 0),
                    GoldenMinute,
                    If(Sim["gold"] < GoldenSeconds,
                        then: [Say(Pim, "rest", "The rest won’t go back into the jar. Fact: I wouldn’t, either.", mood: "calm")],
                        otherwise: [Set(Company.Stage["weather"], Sim["weather_1"]), Say(Pim, "gone", "That’s all of it. Fact: I’d like to be a lizard.", mood: "calm")]),
                ]),
                Option("leave", "Leave it shut. It’s somebody’s.", Set(_jar, "shut"), then:
                [
                    Say(Pim, "outside", "Quite right. I’ll only warm my gloves on the outside.", mood: "glad"),
                ]))),

        Scene("mixing_room", set: "mixing_room", music: "office", weather: "night",
            Enter(Glass, seat: 3),
            Enter(Pim, seat: 2, mood: "calm"),
            Enter(Brack, seat: 4, mood: "calm"),
            Hear("paper"),
            Read("order", "ORDER FOR TOMORROW\nChange, with wind.\nFor: the kites.\nRemarks: Last year we had to throw them.", on: "order"),
            Hear("needle"),
            Say(Glass, "change", "Change."),
            Say(Pim, "reading", "It’s not forecasting. It’s reading over your shoulder."),
            Say(Brack, "middle", "Keep the needle in the middle, temp. And plenty of wind. Not in here."),
            Mix("mix", night: 2),
            If(WordOf(_needle) == 2 & Sim["kind"] == "wind",
                then: [Say(Brack, "as_ordered", "Change, with wind. Two things. One: correct. Two: I’m almost sure it was on purpose.", mood: "proud")],
                otherwise: [Say(Brack, "not_ordered", "I see. Well. A kite is also very nice to look at indoors.", mood: "calm")]),
            Enter(Ferrant, seat: 1, mood: "calm", wear: ["hat", "boot"]),
            Hear("steps"),
            Hear("squelch"),
            If(_skylight == "told",
                then: [Say(Ferrant, "broom", "Good evening. One has come about the broom. It has a file of its own now.")],
                otherwise: [Say(Ferrant, "snowflake", "Good evening. One is still looking for that snowflake. One has put up posters.")]),
            Say(Ferrant, "buy", "One wonders, quite by the way, where a person might buy a jar. A full one."),
            Say(Brack, "no_jar", "Three things. One: no. Two: what jar? Three: no.", mood: "startled"),
            If(_jar == "opened",
                then: [Say(Ferrant, "smell", "Of course. It’s only that it smells so strongly of Tuesday in here.", mood: "worried")],
                otherwise: [Say(Pim, "behind", "And it certainly isn’t behind my back.", mood: "worried")]),
            Say(Ferrant, "friend", "One asks for a friend. For a village, to be exact. One wishes you a dry night.", mood: "worried"),
            Gesture(Ferrant, "bow"),
            Say(Pim, "who_says", "Who says that? Every night’s a dry night."),
            Leave(Ferrant),
            Set(Company.Stage["weather"], Sim["weather_2"]),
            Hear("door"),
            Say(Brack, "dawn", "Tomorrow, on time. Perfect. I don’t know why I even look.", mood: "proud"),
            ByKind(
                sun: Say(Pim, "dawn_sun", "Fact: a kite without any wind is a tablecloth."),
                frost: Say(Pim, "dawn_frost", "Fact: a frozen kite is a door."),
                fog: Say(Pim, "dawn_fog", "Fact: nobody can prove that the kites aren’t flying."),
                wind: Say(Pim, "dawn_wind", "Fact: that was a kite. And that was the man who was holding it.")),
            If(IsRainMissing,
                then:
                [
                    Hear("gurgle"),
                    Say(Pim, "dawn_rain", "Rain on the needle, and not a drop in the sky. The pipe had a lot to say tonight.", mood: "worried"),
                ]),
            Hear("needle"),
            Say(Glass, "rain", "Rain."),
            Say(Brack, "east", "One thing, temp. When it says that, it always looks east. Don’t.", mood: "worried")),
    ];

    private static ProtoRandomTable LetterSack => new()
    {
        Items =
        [
            .. _letters.Select(static letter => new ProtoRandomItem
            {
                Name = letter.Name,
                IncludeIf = ((Term)letter.Name).Infix("not in", Sim["letters"] + Sim["offer"]) & (letter.About is null ? true : Sim["weather_1"] == letter.About),
                Params = new() { ["name"] = (Term)letter.Name },
            }),
        ],
    };

    private static Dictionary<string, IProtoValue> SecondNightValues => new()
    {
        ["letters"] = new ProtoListValue(),
        ["letter"] = new ProtoVarValue { Value = (Term)"" },
        // The two of which the player takes one.
        ["offer"] = new ProtoListValue(),
        // The seconds of the golden minute. They pass only while the story is played.
        ["gold"] = new ProtoRegen
        {
            Value = (Term)GoldenSeconds, MinAttrib = (Term)0, MaxAttrib = (Term)GoldenSeconds, StepAttrib = (Term)1, IntervalAttrib = Value(TimeSpan.FromSeconds(1)),
        },
    };

    /// <summary>One line of four, by what was mixed last.</summary>
    private static Statement ByKind(Statement sun, Statement frost, Statement fog, Statement wind) =>
        If(Sim["kind"] == "sun", [sun], [If(Sim["kind"] == "frost", [frost], [If(Sim["kind"] == "fog", [fog], [wind])])]);

    /// <summary>The size of the sun that was in the jar.</summary>
    private static Term Day => InSet(Call("get_ux", Company.Stage), "day", "scale");

    /// <summary>The same after a load, for the view of the stage.</summary>
    private static Term GoldLeft => 1 - Kept("gold") / (double)GoldenSeconds;

    /// <summary>As long as the jar shines, Pim lies in its light. A player who leaves comes back to the rest of it.</summary>
    private static Statement GoldenMinute =>
        new GoldenMoment("minute", "Fact: I’ve worked in a weather office all my life. I’ve never had any.",
            new GoldenMoment("minute_2", "My front’s done. Do I turn over now?",
                new GoldenMoment("minute_3", "My tail has fallen asleep. It has never done that without me.",
                    new GoldenMoment("minute_4", "Fact: …",
                        new GoldenMoment("minute_5", "No. No fact. It’s just nice.")))));

    /// <summary>Two letters stick out of the sack, and the player takes one. Both are about the weather of the first night.</summary>
    private sealed class Sack(string name, string line) : Beat(name)
    {
        public override IEnumerable<(string Key, string Text)> Texts => [(Key, line)];

        public override IEnumerable<(string? Name, IReadOnlyList<Statement> Then)> Ways { get; } =
            [("left", [Script.Set(Sim["letter"], Sim["offer"][0] + "")]), ("right", [Script.Set(Sim["letter"], Sim["offer"][1] + "")])];

        public override IEnumerable<Effect> Begin(Company cast)
        {
            return [.. cast.GiveWordTo(Brack), Effects.Set(Sim["offer"], List()), Draw(), Draw()];

            static Effect Draw() => Effects.Add(Sim["offer"], Sim["proto"]["letters"]["roll"].Call()[0]["name"]);
        }

        public override IEnumerable<Effect> Play() =>
            [Effects.Custom("choose", ("who", Localized("cast.brack")), ("text", Localized(Key)), ("options", List(List("left", Look(0)), List("right", Look(1)))))];

        private static Term Look(int i) => OfLetter(Sim["offer"][i], "look");
    }

    /// <summary>The letter that the player has taken out of the sack.</summary>
    private sealed class Letter(string name) : Beat(name)
    {
        /// <summary>All letters of the sack have their texts in common.</summary>
        public override IEnumerable<(string Key, string Text)> Texts => [];

        public override IEnumerable<Effect> Begin(Company cast) => [Effects.Set(cast.Speaker, ""), Effects.Add(Sim["letters"], Sim["letter"] + "")];

        public override IEnumerable<Effect> Play() => [Effects.Custom("letter", ("text", OfLetter(Sim["letter"], "letter")))];
    }

    /// <param name="part">"letter" for its words, "look" for how it looks.</param>
    private static Term OfLetter(Term name, string part) => name.Switch([.. _letters.Select(letter => ((Term)letter.Name, Localized($"{part}.{letter.Name}")))]);

    /// <summary>Something that Pim says in the sun. The player can go or stay. It waits to be read, also when the light is used up.</summary>
    private sealed class GoldenMoment(string name, string line, GoldenMoment? next = null) : Beat(name)
    {
        public override IEnumerable<(string? Name, IReadOnlyList<Statement> Then)> Ways { get; } = next is null ? [("go", [])] : [("stay", [If(Sim["gold"] < GoldenSeconds, then: [next])]), ("go", [])];

        public override IEnumerable<(string Key, string Text)> Texts => Name == "minute"
            ? [(Key, line), ($"{Key}.stay", "Stay a little longer"), ($"{Key}.go", "Back to work")]
            : [(Key, line)];

        public override IEnumerable<Effect> Begin(Company cast) => cast.GiveWordTo(Pim);

        public override IEnumerable<Effect> Play()
        {
            Term go = Way("go");
            return
            [
                // The light shrinks back into the jar. Who reads fast finds it still growing.
                Effects.CancelTask("day"),
                Effects.Async([Effects.Tween(Day, to: V3(0, 0, 1), over: GoldenSeconds - Sim["gold"], ease: Ease.Linear)], id: "day"),
                Effects.Async([Effects.While(Sim["gold"] < GoldenSeconds, Effects.Custom("gesture", ("who", Pim.Values), ("animation", "bask")), Effects.Wait(5))], id: "bask"),
                Effects.Custom("choose", ("who", Localized("cast.pim")), ("text", Localized(Key)), ("options", next is null ? List(go) : List(Way("stay"), go))),
                .. new[] { "day", "bask" }.Select(static id => Effects.CancelTask(id)),
            ];
        }

        private static Term Way(string name) => List(name, Localized($"night_2.cellar.minute.{name}"));
    }
}
