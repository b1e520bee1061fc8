using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>
/// The game that makes tomorrow's weather: five cards, taken one by one from three that lie open. A card is a number from 0 to 19: five values
/// of each kind.
/// </remarks>
internal sealed partial class Marrowfen
{
    private const int OpenCards = 3, TakenCards = 5, HighestValue = 5;

    /// <summary>What each night's order asks for.</summary>
    private static readonly (int Word, string Kind)[] _orders = [(3, "sun"), (2, "wind"), (4, "sun")];

    private static readonly string[] _kinds = ["sun", "frost", "fog", "wind"];

    private static readonly Term _steam = Call("floor", Sim["steam"]), _needle = Sim["needle"];

    private static readonly Dictionary<string, string> _deskTexts = new()
    {
        ["desk.title"] = "{word}, with {kind}",
        ["desk.hint"] = "Tap a card, and in it goes. You take five. Fact: stirring is only for soup.",
        ["desk.higher"] = "One: too low. Two: sun and frost push the needle up.",
        ["desk.lower"] = "One: too high. Two: fog and wind pull the needle down.",
        ["desk.kind"] = "One: a lovely needle. Two: not enough {kind}.",
        ["desk.there"] = "One: perfect. Two: don’t breathe on it.",
        ["desk.text"] = "{left, plural, one {One card} other {# cards}} to go",
        ["desk.steam"] = "New cards, for one steam",
        ["desk.no_steam"] = "No steam. Fact: the boiler makes one a minute, and it won’t be hurried.",
        ["desk.done"] = "So that’s tomorrow.",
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
                // The last one leaves its place empty.
                Set(Sim["open"], Sim["open"].Map((card, i) => If((i == Name("action")["place"]) & (Sim["taken"]["count"] < TakenCards), Sim["pile"][0], card))),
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

    private static readonly Term _desk = Name("ux_sim")["desk"];

    /// <summary>The desk's value "answer" is the place of the clicked card. The place behind the last one asks for new cards.</summary>
    private static ProtoDialog Desk => new()
    {
        Params = new() { ["prefab"] = (Term)"marrowfen/desk" },
        Setup = Block(FitDesk, Set(_me["params"]["story"]["desk"], _me)),
        Values = new() { Values = new() { ["answer"] = new ProtoIntValue(), ["needle"] = new ProtoIntValue(), ["steam"] = new ProtoIntValue() } },
        EventHandlers = new()
        {
            EventHandlers = Enumerable.Range(1, OpenCards + 1).Select(static i => ($"choice_{i}", new ProtoEffectHandler { Effects = [Set(_me["answer"], i)] }))
                .Append(("desk_closes", new ProtoEffectHandler { Scope = Name("global"), Effects = [PopDialog()] }))
                .Append(("screen_changed", new ProtoEffectHandler { Scope = Name("global"), Effects = [FitDesk] })).ToDictionary(),
        },
    };

    /// <summary>Called with "order", the text, and what it asks for: "aim", the word, and "kind". Ends when five cards are taken, and the player has seen what became of them.</summary>
    private static ProtoEffect ShowDesk => Block(
    [
        Set(_desk, ""),
        PushDialog(Name("mixing_desk"), wait: false, parameters: ("story", Name("ux_sim"))),
        Wait(until: _desk != ""),
        Write(PartOf(_desk, "order_text"), Terms.Text($"<b>{FirstLine(Order)}</b>{Order["slice"].Call(FirstLine(Order)["length"])}")),
        Write(PartOf(_desk, "steam")["text"], Localized("desk.steam")),
        .. Enumerable.Range(0, 5).Select(static i => Write(PartOf(_desk, $"word_{i}"), Localized($"word.{i}"))),
        .. Enumerable.Range(1, OpenCards).Select(static i => Serial(
            Lay($"card_{i}", Sim["open"][i - 1]),
            If(!IsOpen(i), then: [Set(PartOf(_desk, $"card_{i}")["transform"]["scale"], V3(0, 1, 1))]))),
        Set(_desk["needle"], 12),
        Custom("show_mixture", ("aim", Name("aim")), ("kind", Name("kind"))),
        While(Sim["taken"]["count"] < TakenCards,
            Set(_desk["answer"], 0),
            ShowSteam,
            Wait(until: _desk["answer"] > 0 | _steam != _desk["steam"]),
            If(_desk["answer"] > OpenCards,
                then:
                [
                    If(_steam > 0,
                        then: [SimCommand("new_cards"), Custom("save_game"), ShowSteam, DealAnew],
                        otherwise: [Speak(Pim, Localized("desk.no_steam"))]),
                ]),
            If((_desk["answer"] > 0) & (_desk["answer"] <= OpenCards),
                then:
                [
                    // Another card can be clicked while one flies; the bowl may be full by then.
                    .. Enumerable.Range(1, OpenCards).Select(static i => If((_desk["answer"] == i) & (Sim["taken"]["count"] < TakenCards), then: [ThrowIn(i)])),
                    Custom("show_mixture", ("aim", Name("aim")), ("kind", Name("kind"))),
                ])),
        Speak(Pim, Localized("desk.done")),
        Set(PartOf(_desk, "steam")["alpha"], Faint),
        Set(PartOf(_desk, "next")["active"], true),
        Wait(eventName: "next"),
        // Neither the line before nor the next one is read through what is still seen of the desk.
        Set(PartOf(Card, "card")["active"], false),
        Event("desk_closes", global: true),
        Wait(Fade),
    ]);

    /// <summary>What lies in the bowl, and what it has made of tomorrow. Called with "aim" and "kind".</summary>
    private static ProtoEffect ShowMixture => Block(
    [
        .. Enumerable.Range(1, TakenCards).Select(static i => If(Sim["taken"]["count"] >= i, then: [Lay($"taken_{i}", Sim["taken"][i - 1]), Set(PartOf(_desk, $"taken_{i}")["active"], true)])),
        Set(PartOf(_desk, "flyer")["active"], false),
        Write(PartOf(_desk, "sky"), Sky(_needle, Sim["kind"])),
        Write(PartOf(_desk, "left"), If(Sim["taken"]["count"] < TakenCards, Localized("desk.text", ("left", TakenCards - Sim["taken"]["count"])), "")),
        If(Sim["taken"]["count"] == 0,
            then: [Speak(Pim, Localized("desk.hint"))],
            otherwise: [Speak(Brack, If([(WordOf(_needle) < Name("aim"), Localized("desk.higher")), (WordOf(_needle) > Name("aim"), Localized("desk.lower")), (Sim["kind"] != Name("kind"), Localized("desk.kind", ("kind", KindText(Name("kind")))))], Localized("desk.there")))]),
        Async(Tween(PartOf(_desk, "needle")["transform"]["local_euler_angles"], from: Turned(_desk["needle"]), to: Turned(_needle), over: 1.1, ease: Ease.Elastic.Out)),
        Set(_desk["needle"], _needle + 0),
    ]);

    /// <summary>How a button looks that gives nothing now.</summary>
    private const double Faint = 0.55;

    private static Effect ShowSteam => Serial(
    [
        Set(_desk["steam"], _steam),
        // The button can be pressed without steam, too: then Pim says when there will be some.
        Set(PartOf(_desk, "steam")["alpha"], If(_steam > 0, 1, Faint)),
        .. Enumerable.Range(1, 3).Select(static i => Set(PartOf(_desk, $"steam_{i}")["active"], _steam >= i)),
    ]);

    /// <summary>The open cards turn over.</summary>
    private static Effect DealAnew => Parallel([.. Enumerable.Range(1, OpenCards).Select(static i => new[] { Wait(0.07 * i), Turn(i, V3(0, 1, 1), 0.12), Lay($"card_{i}", Sim["open"][i - 1]), Turn(i, V3(1, 1, 1), 0.16) })]);

    /// <summary>The card flies into the bowl, and the next one takes its place.</summary>
    private static Effect ThrowIn(int place)
    {
        Term flyer = PartOf(_desk, "flyer")["transform"], full = 1 / PartOf(_desk, "Bowl")["transform"]["scale"]["x"];
        return Serial(
            Lay("flyer", Sim["open"][place - 1]),
            // The flying card belongs to the bowl, which can have another place by the time it arrives.
            Set(flyer["position"], PartOf(_desk, $"card_{place}")["transform"]["position"]),
            Set(PartOf(_desk, "flyer")["active"], true),
            Set(PartOf(_desk, $"card_{place}")["transform"]["scale"], V3(0, 1, 1)),
            Parallel(
                [Tween(flyer["local_position"], to: V3(0, 0, 0), over: 0.4, ease: Ease.Sine.InOut)],
                [Tween(flyer["scale"], from: V3(full, full, 1), to: V3(0.56, 0.56, 1), over: 0.4, ease: Ease.Sine.In)]),
            SimCommand("take", ("place", place - 1)),
            Custom("save_game"),
            Lay($"card_{place}", Sim["open"][place - 1]),
            If(IsOpen(place), then: [Async(Turn(place, V3(1, 1, 1), 0.2))]));
    }

    /// <summary>Whether a card lies at that place: it isn't the last one that was taken.</summary>
    private static Term IsOpen(int place) => Sim["open"][place - 1].Infix("not in", Sim["taken"]);

    private static Effect Turn(int place, Term scale, double over) => Tween(PartOf(_desk, $"card_{place}")["transform"]["scale"], to: scale, over: over, ease: Ease.Sine.InOut);

    /// <summary>All of the desk stays in sight. Its tall form is for windows that are higher than they are wide.</summary>
    private static Effect FitDesk
    {
        get
        {
            Term shape = _camera["aspect"] * If(_tallStage["is_tall"], TallWindow.StageHeight, 1), scale = If(shape < 1, 0.79 * Call("min", 1, shape / 0.46), 1.34 * Call("min", 1, shape / 1.64));
            return Set(PartOf(_me, "Things")["transform"]["scale"], V3(scale, scale, 1));
        }
    }

    private static Term Turned(Term needle) => V3(0, 0, (12 - needle) * 7);

    private static Term Order => Terms.Text($"{Name("order")}");

    private static Effect Lay(string part, Term card) => Serial(
        Set(PartOf(_desk, part)["face"]["components"]["Image"]["sprite"], "marrowfen/desk/card-" + KindOf(card)),
        Write(PartOf(_desk, part)["value"], If(card < HighestValue * 2, "+", "−") + ValueOf(card)));

    private static Effect Speak(Person who, Term text) => Serial(
        Write(PartOf(_desk, "who"), Localized($"cast.{who.Name}")),
        Set(PartOf(_desk, "who")["tint"], InkOf(who)),
        Write(PartOf(_desk, "words"), text));

    /// <summary>The game, as a part of a night. What it makes is tomorrow's weather.</summary>
    private static Statement Mix(string name, int night) => new MixingBeat(name, night);

    private static Term ValueOf(Term card) => card % HighestValue + 1;

    private static Term KindOf(Term card) => List([.. _kinds.Select(static kind => (Term)kind)])[Call("floor", card / HighestValue)];

    private static Term CountOf(Term kind) => Sim["taken"].Filter(card => KindOf(card) == kind)["count"];

    /// <summary>The desk has said "Rain", and it stays dry: all of it goes east.</summary>
    private static Term IsRainMissing => WordOf(_needle) == 1;

    private static Term WordOf(Term needle) => Call("floor", needle / HighestValue);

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

        public override IEnumerable<Effect> Play() => [Custom("mix", ("order", Localized($"night_{night}.mixing_room.order")), ("aim", _orders[night - 1].Word), ("kind", _orders[night - 1].Kind))];
    }
}
