using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Content.Dialogue;
using static Lyrra.Content.Effects;
using static Lyrra.Content.Terms;

namespace Lyrra.Content.Stories;

/// <remarks>
/// The game that makes tomorrow's weather: five cards, taken one by one from three that lie open. A card is a number from 0 to 19: five values
/// of each kind.
/// </remarks>
internal sealed partial class Marrowfen
{
    private const int OpenCards = 3, TakenCards = 5, HighestValue = 5;

    private static readonly string[] _kinds = ["sun", "frost", "fog", "wind"];

    private static readonly Term _steam = Call("floor", Sim["steam"]), _needle = Sim["needle"];

    private static readonly Dictionary<string, string> _deskTexts = new()
    {
        ["desk.title"] = "{word}, with {kind}",
        ["desk.text"] = "{left, plural, one {One card} other {# cards}} to go. Steam: {steam}",
        ["desk.steam"] = "New cards, for one steam",
        ["desk.no_steam"] = "No steam. Fact: the boiler makes one a minute, and it won’t be hurried.",
        ["desk.done"] = "So that’s tomorrow.",
        ["desk.sun"] = "Sun {value}", ["desk.frost"] = "Frost {value}", ["desk.fog"] = "Fog {value}", ["desk.wind"] = "Wind {value}",
        ["kind.sun"] = "sun", ["kind.frost"] = "frost", ["kind.fog"] = "fog", ["kind.wind"] = "wind",
        ["word.0"] = "Stormy", ["word.1"] = "Rain", ["word.2"] = "Change", ["word.3"] = "Fair", ["word.4"] = "Set fair",
    };

    private static Dictionary<string, IProtoValue> MixingValues => new()
    {
        ["pile"] = new ProtoListValue(),
        ["open"] = new ProtoListValue(),
        ["taken"] = new ProtoListValue(),
        // Of the barometer: each of its five words has a fifth.
        ["needle"] = new ProtoIntValue { Value = (Term)12, MinAttrib = (Term)0, MaxAttrib = (Term)24 },
        ["kind"] = new ProtoVarValue { Value = (Term)"" },
        ["steam"] = new ProtoRegen { Value = (Term)1, MinAttrib = (Term)0, MaxAttrib = (Term)3, StepAttrib = (Term)1, IntervalAttrib = Value(TimeSpan.FromMinutes(1)) },
        ["weather_1"] = new ProtoVarValue { Value = (Term)"sun" }, ["needle_1"] = new ProtoIntValue { Value = (Term)17 },
        ["weather_2"] = new ProtoVarValue { Value = (Term)"sun" }, ["needle_2"] = new ProtoIntValue { Value = (Term)17 },
        ["weather_3"] = new ProtoVarValue { Value = (Term)"sun" }, ["needle_3"] = new ProtoIntValue { Value = (Term)17 },
    };

    private static Dictionary<string, ProtoSimCommand> MixingCommands => new()
    {
        // With the "place" of the card, from 0.
        ["take"] = new()
        {
            ActionRequirement = new() { Expression = Sim["taken"]["count"] < TakenCards },
            Effects =
            [
                Add(Sim["taken"], Chosen),
                Add(_needle, If(KindOf(Chosen).Infix("in", List("sun", "frost")), ValueOf(Chosen), -ValueOf(Chosen))),
                // The kind that was taken most often; of equals the one that came last.
                If(CountOf(KindOf(Chosen)) >= CountOf(Sim["kind"]), then: [Set(Sim["kind"], KindOf(Chosen))]),
                Set(Sim["open"], Sim["open"].Map((card, i) => If(i == Name("action")["place"], Sim["pile"][0], card))),
                Set(Sim["pile"], Sim["pile"] - Sim["pile"][0]),
            ],
        },
        ["new_cards"] = new()
        {
            Costs = [new() { Resource = Sim["steam"], Amount = (Term)1, Message = Localized("desk.no_steam") }],
            Effects = [Set(Sim["pile"], Sim["pile"] + Sim["open"]), .. Deal],
        },
    };

    /// <summary>The number itself: what lies at that place will be another card soon.</summary>
    private static Term Chosen => Sim["open"][Name("action")["place"]] + 0;

    private static Effect[] Deal =>
    [
        Set(Sim["open"], Seq(0, OpenCards - 1).Map(i => Sim["pile"][i])),
        Set(Sim["pile"], Sim["pile"].Filter(card => card.Infix("not in", Sim["open"]))),
    ];

    /// <summary>Called with "order". Ends when five cards are taken, and the player has seen what became of them.</summary>
    private static ProtoEffect ShowDesk => Block(
        While(Sim["taken"]["count"] < TakenCards,
            Custom("choose", ("who", Sky(_needle, Sim["kind"])),
                ("text", Localized("desk.text", ("left", TakenCards - Sim["taken"]["count"]), ("steam", _steam))),
                ("options", Sim["open"].Map((card, i) => List(i, CardText(card))) + List(List("steam", Localized("desk.steam"))))),
            If(_answer != "steam",
                then: [SimCommand("take", ("place", _answer)), Custom("save_game")],
                otherwise:
                [
                    If(_steam > 0,
                        then: [SimCommand("new_cards"), Custom("save_game")],
                        otherwise: [Custom("say", ("who", Localized("cast.pim")), ("text", Localized("desk.no_steam")))]),
                ])),
        Custom("say", ("who", Sky(_needle, Sim["kind"])), ("text", Localized("desk.done"))));

    /// <summary>The game, as a part of a night. What it makes is tomorrow's weather.</summary>
    private static Statement Mix(string name, int night) => new MixingBeat(name, night);

    private static Term ValueOf(Term card) => card % HighestValue + 1;

    private static Term KindOf(Term card) => List([.. _kinds.Select(static kind => (Term)kind)])[Call("floor", card / HighestValue)];

    private static Term CountOf(Term kind) => Sim["taken"].Filter(card => KindOf(card) == kind)["count"];

    private static Term WordOf(Term needle) => Call("floor", needle / HighestValue);

    private static Term CardText(Term card) => KindOf(card).Switch([.. _kinds.Select(kind => ((Term)kind, Localized($"desk.{kind}", ("value", ValueOf(card)))))]);

    /// <summary>In words: "Fair, with sun".</summary>
    private static Term Sky(Term needle, Term kind) => If(kind == "", WordText(needle), Localized("desk.title", ("word", WordText(needle)), ("kind", KindText(kind))));

    private static Term WordText(Term needle) => WordOf(needle).Switch([.. Enumerable.Range(0, 5).Select(static i => ((Term)i, Localized($"word.{i}")))]);

    private static Term KindText(Term kind) => kind.Switch([.. _kinds.Select(static one => ((Term)one, Localized($"kind.{one}")))]);

    private sealed class MixingBeat(string name, int night) : Beat(name)
    {
        public override IEnumerable<(string Key, string Text)> Texts => [];

        public override IEnumerable<(string? Name, IReadOnlyList<Statement> Then)> Ways =>
            [(null, [Script.Set(Sim[$"weather_{night}"], Sim["kind"]), Script.Set(Sim[$"needle_{night}"], _needle)])];

        public override IEnumerable<Effect> Begin(Company cast) =>
        [
            Set(cast.Speaker, ""), Set(Sim["pile"], Call("shuffle", Seq(0, _kinds.Length * HighestValue - 1))), .. Deal,
            Set(Sim["taken"], List()), Set(_needle, 12), Set(Sim["kind"], ""),
        ];

        public override IEnumerable<Effect> Play() => [Custom("mix")];
    }
}
