using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>The texts on the screen: the speech card, which stays open and gets one line after the other, and notes on paper.</remarks>
internal sealed partial class Marrowfen
{
    private static readonly int[] _places = [1, 2, 3, 4];

    /// <summary>As the templates of the cards have it. Names, choices and what the desk says have a line of their own each.</summary>
    public override TextRoom? RoomOf(string key) => key.Split('.') switch
    {
        ["letter", ..] => new TextRoom(Width: 636, FontSize: 31, Lines: 7),
        ["desk", ..] => new TextRoom(Width: 1064, FontSize: 22, Lines: 2),
        // Half as wide as the card.
        ["look", ..] => new TextRoom(Width: 500, FontSize: 24, Lines: 1),
        ["cast" or "kind" or "word", ..] => new TextRoom(Width: 640, FontSize: 24, Lines: 1),
        { Length: 4 } => new TextRoom(Width: 1040, FontSize: 24, Lines: 1) { Tall = new(Width: 374, FontSize: 24, Lines: 2) },
        _ => new TextRoom(Width: 1096, FontSize: 30, Lines: 4) { Tall = new(Width: 406, FontSize: 28, Lines: 7) },
    };

    public override int MostAnswers => _places.Length;

    /// <summary>For so many seconds, what has just appeared takes no clicks: the second one of a double click was meant for what stood there before.</summary>
    private const double Glance = 0.4;

    /// <summary>The card's value "answer" is the place of the choice that was clicked.</summary>
    private static ProtoDialog SpeechCard => new ProtoPopup
    {
        Params = new() { ["prefab"] = (Term)"marrowfen/speech" },
        Setup = Block(Set(_me["params"]["story"]["card"], _me)),
        Values = new() { Values = new() { ["answer"] = new ProtoIntValue() } },
        EventHandlers = new() { EventHandlers = _places.ToDictionary(static i => $"choice_{i}", static i => new ProtoEffectHandler { Effects = [Set(_me["answer"], i)] }) },
    };

    /// <summary>The first line of the text is the title.</summary>
    private static ProtoDialog Note => new ProtoExclusivePopup
    {
        Params = new() { ["prefab"] = (Term)"marrowfen/note" },
        Setup = Block(
            Write(PartOf(_me, "title"), FirstLine(_me["params"]["text"])),
            Write(PartOf(_me, "text"), _me["params"]["text"]["slice"].Call(FirstLine(_me["params"]["text"])["length"] + 1)),
            Async([Wait(Glance), Set(PartOf(_me, "next")["active"], true), Wait(1), Set(PartOf(_me, "more")["active"], true)])),
        EventHandlers = new() { EventHandlers = new() { ["next"] = new() { Effects = [PopDialog()] } } },
    };

    /// <summary>Called with "text". Ends when the player has put it away.</summary>
    private static ProtoEffect ShowNote => Block(
        Set(PartOf(Card, "card")["active"], false),
        PushDialog(Name("paper"), parameters: ("text", Terms.Text($"{Name("text")}"))));

    /// <summary>Called with "text", which has three lines: who is greeted, what is written, and by whom.</summary>
    private static ProtoEffect ShowLetter => Block(
        Custom("note", ("text", Terms.Text($"{LineOf(Name("text"), 0)}\n{LineOf(Name("text"), 1)}\n<align=right>{LineOf(Name("text"), 2)}</align>"))));

    /// <summary>Called with "who" and "text". Ends when the player goes on. What has no speaker is on paper.</summary>
    private static ProtoEffect ShowLine => Block(
        If(Name("who") == "",
            then: [Custom("note", ("text", Name("text")))],
            otherwise:
            [
                .. Type(Name("who"), Name("text")),
                If(Terms.Text($"{Name("text")}")["length"] < 12, then: [Wait(Glance)]),
                Set(PartOf(Card, "more")["active"], true),
                Wait(eventName: "next"),
                Set(PartOf(Card, "more")["active"], false),
                Set(PartOf(Card, "next")["active"], false),
            ]));

    /// <summary>Called with "who", "text" and "options": a list of names, each with its words. Leaves the name of the chosen one in "answer".</summary>
    private static ProtoEffect ShowChoice => Block(
    [
        // Set before the text is written: an automatic player may answer meanwhile.
        Set(Card["answer"], 0),
        .. Type(Name("who"), Name("text")),
        Set(PartOf(Card, "next")["active"], false),
        Wait(Glance),
        .. _places.Select(static i => Write(PartOf(Card, $"choice_{i}")["text"], If(Name("options")["count"] >= i, Optional(Name("options")[i - 1][1]), ""))),
        Wait(until: Card["answer"] > 0),
        Set(Answer, Name("options")[Card["answer"] - 1][0]),
        .. _places.Select(static i => Write(PartOf(Card, $"choice_{i}")["text"], "")),
    ]);

    /// <summary>Ends when all of the text is there. A tap brings it at once.</summary>
    private static IEnumerable<Effect> Type(Term who, Term text) =>
    [
        Set(PartOf(Card, "card")["active"], true),
        Set(PartOf(Card, "title")["tint"], Company.Speaker.Switch([.. new[] { Brack, Pim, Ferrant }.Select(static one => ((Term)one.Name, InkOf(one)))], InkOf(Glass))),
        Write(PartOf(Card, "title"), who),
        // The typewriter doesn't type a text that it shows already.
        Set(Typewriter["text"], ""),
        Set(Typewriter["text"], text),
        Event("line_begins", global: true),
        Set(PartOf(Card, "next")["active"], true),
        Wait(until: Typewriter["done"]),
    ];

    /// <summary>Before something else is read in its place.</summary>
    private static Effect[] PutCardAway => [Tween(PartOf(Card, "card")["alpha"], to: 0, over: Fade), Set(PartOf(Card, "card")["active"], false), Set(PartOf(Card, "card")["alpha"], 1)];

    private static Term FirstLine(Term text) => LineOf(text, 0);

    private static Term LineOf(Term text, int i) => Terms.Text($"{text}")["split"].Call("\n")[i];

    /// <summary>The colour of a name on cards.</summary>
    private static Term InkOf(Person person) => Rgb(person == Brack ? "#FF8F7E" : person == Pim ? "#5FD6C4" : person == Ferrant ? "#C3D0EA" : "#FFC05C");
}
