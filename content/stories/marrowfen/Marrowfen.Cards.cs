using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Content.Dialogue;
using static Lyrra.Content.Effects;
using static Lyrra.Content.Terms;

namespace Lyrra.Content.Stories;

/// <remarks>The speech card. It stays open, and gets one line after the other.</remarks>
internal sealed partial class Marrowfen
{
    private static readonly int[] _places = [1, 2, 3, 4, 5, 6];

    private static readonly Term _card = Name("ux_sim")["card"], _answer = Name("ux_sim")["answer"];

    /// <summary>As the templates of the cards have it. Names, choices and what the desk says have a line of their own each.</summary>
    public override TextRoom? RoomOf(string key_) => key_.Split('.') switch
    {
        ["cast" or "kind" or "word", ..] => new TextRoom(Width: 640, FontSize: 24, Lines: 1),
        { Length: 4 } => new TextRoom(Width: 592, FontSize: 24, Lines: 1),
        _ => new TextRoom(Width: 640, FontSize: 24, Lines: 4),
    };

    /// <summary>Its value "answer" is the place of the choice that was clicked.</summary>
    private static ProtoDialog SpeechCard => new ProtoPopup
    {
        Params = new() { ["prefab"] = (Term)"marrowfen/speech" },
        Setup = Block(Set(Name("this")["params"]["story"]["card"], Name("this"))),
        Values = new() { Values = new() { ["answer"] = new ProtoIntValue() } },
        EventHandlers = new() { EventHandlers = _places.ToDictionary(static i => $"choice_{i}", static i => new ProtoEffectHandler { Effects = [Set(Name("this")["answer"], i)] }) },
    };

    private static Effect OpenSpeechCard => Serial(
        PushDialog(Name("speech"), wait: false, parameters: ("story", Name("ux_sim"))),
        Wait(until: _card != ""));

    /// <summary>Called with "who" and "text". Ends when the player goes on.</summary>
    private static ProtoEffect ShowLine => Block(
    [
        .. Write(Name("who"), Name("text")),
        Set(_card["next"]["active"], true),
        Wait(eventName: "next"),
        Set(_card["next"]["active"], false),
    ]);

    /// <summary>Called with "who", "text" and "options": a list of names, each with its words. Leaves the name of the chosen one in "answer".</summary>
    private static ProtoEffect ShowChoice => Block(
    [
        .. Write(Name("who"), Name("text")),
        Set(_card["answer"], 0),
        .. _places.Select(static i => Write($"choice_{i}", "text", If(Name("options")["count"] >= i, Optional(Name("options")[i - 1][1]), ""))),
        Wait(until: _card["answer"] > 0),
        Set(_answer, Name("options")[_card["answer"] - 1][0]),
        .. _places.Select(static i => Write($"choice_{i}", "text", "")),
    ]);

    private static IEnumerable<Effect> Write(Term who, Term text) =>
        [Write("title", null, who), Write("text", null, text), Event("line_begins", global: true)];

    private static Effect Write(string part, string? inner, Term text)
    {
        Term place = _card["game_object"][part];
        return Set((inner is null ? place : place[inner])["components"]["MeshTextUI"]["text"], text);
    }
}
