using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>The player's tasks: to fill a box, to give something away, and to search a drawer.</remarks>
internal sealed partial class Lantern
{
    private static readonly string[] _things = ["button", "letter", "spoon", "wick"];

    /// <summary>All texts but the lines of the chapters.</summary>
    private static readonly Dictionary<string, string> _signs = new()
    {
        ["pack.title"] = "Something for the road",
        ["pack.text"] = "Drag it into the box.",
        ["lantern.title"] = "Give away the lantern?",
        ["lantern.text"] = "She shines {steps, plural, one {one step} other {# steps}} ahead. Here, it will be dark tonight.",
        ["lantern.yes"] = "Unhook her",
        ["key.title"] = "Give away the key?",
        ["key.text"] = "A bed, a blanket and the last bowl of soup. It was going to be your supper.",
        ["key.yes"] = "Hand it over",
        ["give.no"] = "Not yet",
        ["oil.name"] = "Oil",
        ["oil.text"] = "Pressed from last summer’s sunflowers. It remembers.",
        ["soup.name"] = "Soup",
        ["soup.text"] = "Leek. It’s best on the third day, and this is the fourth.",
        ["drawer.locked"] = "Locked, so that nothing gets lost. And the key lies on top, so that it doesn’t, either.",
        ["drawer.tired"] = "That’s enough for one morning. The drawer thinks so, too.",
    };

    /// <summary>Called with "words" and "what", the name of the beat. Each thing is kept when it lies in the box.</summary>
    private static ProtoEffect Pack => Block(
        If(Name("bypass_hub"), then:
        [
            new ToasterEffect { Params = new() { ["title"] = Localized("pack.title"), ["description"] = Localized("pack.text"), ["color"] = Rgb("#FFC05C") } },
            new AddPointerEffect { Control = Thing("box")["transform"], Delay = Value(System.TimeSpan.FromSeconds(1)), Direction = (Term)"Top", IsWorldSpace = (Term)true, Offset = V3(0, 0.9, 0) },
        ]),
        Custom("hint", ("who", Keeper.Name), ("text", Name("words"))),
        Set(PartOf(Card, "count")["components"]["WorldSpaceUI"]["target"], Thing("box")),
        ShowCount,
        While(_packed["count"] < _provisions.Length,
            Set(Card["thing"], ""),
            Set(Card["dropped"], ""),
            Custom("point", ("at", _provisions.Reverse().Aggregate((Term)"", static (next, name) => If(((Term)name).Infix("in", _packed), next, name)))),
            Wait(until: (Card["dropped"] != "") | (Card["thing"] != "")),
            // While something is dragged, the arrow shows where to.
            If(Card["thing"] == "taken", then: [If(Name("bypass_hub"), then: [new RemoveAllPointersEffect()]), Custom("point", ("at", "box")), Wait(until: (Card["dropped"] != "") | (Card["thing"] != "taken"))]),
            If(Card["dropped"] != "", then:
            [
                SimCommand("pack", ("thing", "" + Card["dropped"])),
                Custom("save_game"),
                PlaySound("Play_drop"),
                Async(Shake(Thing("box")["Body"]["transform"]["scale"])),
                ShowCount,
                Custom("hint", ("who", Wanderer.Name), ("text", Card["dropped"].Switch([.. _provisions.Select(static name => ((Term)name, Localized($"lantern_begin.square.pack.{name}")))]))),
            ])),
        Custom("point", ("at", "")),
        If(Name("bypass_hub"), then: [new RemoveAllPointersEffect()]),
        WaitForReader,
        Set(PartOf(Card, "badge")["components"]["PipNotificationWidget"]["value"], 0));

    private static Effect ShowCount => Set(PartOf(Card, "badge")["components"]["PipNotificationWidget"]["value"], _packed["count"]);

    /// <summary>Called with "words". Leaves what was given away in "answer".</summary>
    private static ProtoEffect Give => Block(
        Custom("hint", ("who", ""), ("text", Name("words"))),
        While(!(_gaveLantern | _gaveKey),
            Set(Card["thing"], ""),
            ShowMarks("post", "key"),
            // The signs themselves can be tapped, too.
            Wait(until: Card["thing"].Infix("in", List("post", "post-mark", "key", "key-mark", "chest"))),
            ShowMarks(),
            If(Card["thing"].Infix("in", List("post", "post-mark")),
                then: [Offer("lantern", ("steps", Call("min", Sim["oil"] * 4, 10)))],
                otherwise: [Offer("key")])),
        PlaySound(If(_gaveLantern, "Play_kindle", "Play_key")),
        StartFX("Glimmer", Call("get_ux", Wanderer.Values), wait: false),
        Set(Answer, If(_gaveLantern, "lantern", "key")));

    /// <summary>The player sees the price, and can still think better of it.</summary>
    private static Effect Offer(string what, params (string Name, Term Value)[] arguments) => PushDialog(
        Name("popup_dialog"),
        callbacks: new() { ["button1_callback"] = Block(Custom("save_game")), ["button2_callback"] = Block(PlaySound("Play_ui_button_medium")) },
        parameters:
        [
            ("title", Localized($"{what}.title")), ("description", Localized($"{what}.text", arguments)),
            ("button1_text", Localized($"{what}.yes")), ("button1_command_name", $"give_{what}"), ("button2_text", Localized("give.no")),
        ]);

    /// <summary>Called with "words". Ends with the wick.</summary>
    private static ProtoEffect SearchDrawer => Block(
        Custom("hint", ("who", Keeper.Name), ("text", Name("words"))),
        // The guest may still be on the way with the key.
        Wait(until: Thing("key")["active"] | Sim["is_open"], timeout: 20),
        While(((Term)"wick").Infix("not in", _finds),
            Set(Card["thing"], ""),
            ShowMarks("chest"),
            Wait(until: Card["thing"].Infix("in", List("chest", "chest-mark", "key"))),
            ShowMarks(),
            If(Sim["is_open"],
                then: [Pull],
                otherwise:
                [
                    If(Card["thing"] == "key",
                        then: [PlaySound("Play_key"), SimCommand("unlock"), Pull],
                        otherwise: [PlaySound("Play_ui_error"), Custom("hint", ("who", Keeper.Name), ("text", Localized("drawer.locked")))]),
                ])),
        WaitForReader);

    private static Effect Pull => Serial(
        SimCommand("search"),
        Custom("save_game"),
        PlaySound("Play_drawer"),
        Async(Tween(Thing("drawer")["transform"]["local_position"]["y"], from: 0.57, to: 0.47, over: 0.5, ease: Ease.Back.Out)),
        StartFX("Glimmer", _stage, attach: "drawer", wait: false),
        Custom("hint", ("who", Keeper.Name), ("text", _finds[_finds["count"] - 1].Switch([.. _things.Select(static name => ((Term)name, Localized($"lantern_morning.drawer.search.{name}")))]))));

    /// <summary>Shows over which things the player has a choice, and over no others.</summary>
    private static Effect ShowMarks(params string[] things) =>
        Serial([.. new[] { "post", "key", "chest" }.Select(name => Set(Thing($"{name}-mark")["active"], things.Contains(name)))]);

    /// <summary>Something on the square.</summary>
    private static Term Thing(string name) => _stage["game_object"][name];

    private sealed class PackBeat(string name) : Beat(name)
    {
        public override IEnumerable<(string Key, string Text)> Texts =>
        [
            (Key, "Then we begin with the box. Bread, apple, socks: drag it all in, before the bench gets used to it."),
            ($"{Key}.bread", "Bread! Four thousand steps, with crust."),
            ($"{Key}.apple", "An apple. Sixty steps. Eighty, if I chew slowly."),
            ($"{Key}.socks", "Dry socks. They count double."),
        ];

        public override IEnumerable<Effect> Begin(Company cast) => [Set(cast.Speaker, "")];

        /// <summary>Who left with a full box goes on from there.</summary>
        public override IEnumerable<Effect> Play() => [If(_packed["count"] < _provisions.Length, then: [Custom("pack", ("words", Localized(Key)))])];
    }

    private sealed class GiveBeat(string name, Statement[] lantern, Statement[] key) : Beat(name)
    {
        public override IEnumerable<(string Key, string Text)> Texts => [(Key, "Which one do you give away? Tap the lantern or the key.")];

        public override IEnumerable<(string? Name, IReadOnlyList<Statement> Then)> Ways => [("lantern", lantern), ("key", key)];

        public override IEnumerable<Effect> Begin(Company cast) => [Set(cast.Speaker, "")];

        public override IEnumerable<Effect> Play() => [Custom("give", ("words", Localized(Key)))];
    }

    private sealed class SearchBeat(string name) : Beat(name)
    {
        public override IEnumerable<(string Key, string Text)> Texts =>
        [
            (Key, "Go on, pull. It has had eleven years to think about it."),
            ($"{Key}.button", "A button! So that’s why the keeper before me always walked around open."),
            ($"{Key}.letter", "A letter. “The wick is in the lower drawer.” The lower drawer is painted on."),
            ($"{Key}.spoon", "A spoon. And I’ve been blaming the soup."),
            ($"{Key}.wick", "The wick! Right at the back, behind everything else. As usual."),
        ];

        public override IEnumerable<Effect> Begin(Company cast) => [Set(cast.Speaker, "")];

        public override IEnumerable<Effect> Play() => [If(((Term)"wick").Infix("not in", _finds), then: [Custom("search", ("words", Localized(Key)))])];
    }
}
