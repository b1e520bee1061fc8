using System.Collections.Generic;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>The texts on the screen: the card <c>lantern_speech</c>, which stays open, with all that lies over the square.</remarks>
internal sealed partial class Lantern
{
    /// <summary>As the templates have it.</summary>
    public override TextRoom? RoomOf(string key) => key.Split('.') switch
    {
        ["cast" or "oil" or "soup", _, ..] or [_, "title" or "yes" or "no"] => new TextRoom(Width: 560, FontSize: 24, Lines: 2),
        [_, _, "title" or "light" or "smoke"] => new TextRoom(Width: 1100, FontSize: 48, Lines: 1) { Tall = new(Width: 430, FontSize: 32, Lines: 3) },
        _ => new TextRoom(Width: 1096, FontSize: 30, Lines: 2) { Tall = new(Width: 406, FontSize: 28, Lines: 7) },
    };

    /// <summary>The card's values: the thing that was tapped last ("taken" and "back" during a drag), and the one in the box.</summary>
    private static ProtoDialog SpeechCard => new ProtoPopup
    {
        Params = new() { ["prefab"] = (Term)"lantern_speech" },
        Setup = Block(Set(_me["params"]["story"]["card"], _me)),
        Values = new() { Values = new() { ["thing"] = new ProtoVarValue { Value = (Term)"" }, ["dropped"] = new ProtoVarValue { Value = (Term)"" } } },
        EventHandlers = new()
        {
            EventHandlers = new()
            {
                ["thing_tapped"] = Hear("thing", "" + Name("event")["source"]["name"]),
                ["thing_taken"] = Hear("thing", "taken"),
                ["thing_back"] = Hear("thing", "back"),
                ["thing_dropped"] = Hear("dropped", "" + Name("event")["drag_object"]["name"]),
            },
        },
    };

    /// <summary>Called with "who" and "text". Ends when the player goes on.</summary>
    private static ProtoEffect ShowLine => Block([LookAt(people: true), .. Type(Name("who"), Company.Speaker, Name("text")), WaitForReader]);

    /// <summary>Called with the "who" of the cast, or "", and "text". The player can do something meanwhile.</summary>
    private static ProtoEffect ShowHint => Block(
    [
        LookAt(people: false),
        .. Type(Name("who").Switch([(Keeper.Name, Localized($"cast.{Keeper.Name}")), (Wanderer.Name, Localized($"cast.{Wanderer.Name}"))], ""), Name("who"), Name("text"), isWaiting: false),
    ]);

    /// <summary>Called with "text", which stands over the square for some seconds, or until a tap.</summary>
    /// <param name="least">So long it stays in any case: there is something to see besides.</param>
    /// <param name="isLast">Whether it stays until the chapter is gone.</param>
    private static ProtoEffect ShowTitle(double seconds, double least = 0, bool isLast = false) => Block(
    [
        LookAt(people: false),
        HideCard,
        Set(PartOf(Card, "title")["components"]["MeshTextUI"]["text"], Name("text")),
        Set(PartOf(Card, "head")["active"], true),
        Tween(PartOf(Card, "head")["alpha"], from: 0, to: 1, over: 0.6),
        Wait(least),
        Set(PartOf(Card, "next")["active"], true),
        Wait(eventName: "next", timeout: seconds - least),
        .. isLast ? [] : new[] { Tween(PartOf(Card, "head")["alpha"], to: 0, over: 0.4), Set(PartOf(Card, "head")["active"], false) },
        Set(PartOf(Card, "next")["active"], false),
    ]);

    /// <summary>Called with "at", the name of a thing on the square, or "" for none.</summary>
    private static ProtoEffect PointAt => Block(
        If(Name("at") == "",
            then: [new InvokeEffect { Exp = PartOf(Card, "arrow")["components"]["PointerArrow"]["hide"].Call() }],
            otherwise:
            [
                Set(PartOf(Card, "arrow")["components"]["WorldSpaceUI"]["target"], _stage["game_object"][Name("at")]),
                new InvokeEffect { Exp = PartOf(Card, "arrow")["components"]["PointerArrow"]["show"].Call() },
            ]));

    private static Effect HideCard => If(PartOf(Card, "card")["active"], then: [Tween(PartOf(Card, "card")["alpha"], to: 0, over: 0.2), Set(PartOf(Card, "card")["active"], false)]);

    private static Effect WaitForReader => Serial(
        Set(PartOf(Card, "next")["active"], true),
        Set(PartOf(Card, "more")["active"], true),
        Wait(eventName: "next"),
        Set(PartOf(Card, "more")["active"], false),
        Set(PartOf(Card, "next")["active"], false));

    /// <summary>Ends when all of the text is there. A tap brings it at once.</summary>
    /// <param name="name">As the card has it.</param>
    /// <param name="who">As the cast has it.</param>
    private static IEnumerable<Effect> Type(Term name, Term who, Term text, bool isWaiting = true) =>
    [
        If(!PartOf(Card, "card")["active"], then:
        [
            Set(PartOf(Card, "card")["alpha"], 0), Set(PartOf(Card, "card")["active"], true), Async([Tween(PartOf(Card, "card")["alpha"], to: 1, over: 0.2)]),
        ]),
        Write(PartOf(Card, "who"), name),
        // The typewriter doesn't type a text that it shows already.
        Set(Typewriter["text"], ""),
        Set(Typewriter["text"], text),
        Event("line_begins", global: true, parameters: ("who", "" + who)),
        If(who != "", then: [PlaySound("Murmur_" + who)]),
        .. isWaiting ? new[] { Set(PartOf(Card, "next")["active"], true), Wait(until: Typewriter["done"]) } : [],
    ];

    private static ProtoEffectHandler Hear(string value, Term what) => new() { Scope = Name("global"), Effects = [Set(_me[value], what)] };
}
