using CV.Core;
using CV.Ivra;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Scenes.Script;

namespace Lyrra.Workshop.Stories;

/// <remarks>Outlook. What players have decided comes back to them.</remarks>
internal sealed partial class Marrowfen
{
    /// <summary>Mrs. Brack says it only to those who have covered for her.</summary>
    private static Term IsCovered => _skylight == "covered";

    private static Scene[] Night3 =>
    [
        Scene("mixing_room", set: "mixing_room", music: "office", weather: Sim["weather_2"],
            Enter(Glass, seat: 3),
            Enter(Pim, seat: 2, mood: "glad", wear: ["gloves"]),
            Read("title", "Third night: Outlook"),
            Enter(Brack, seat: 4, mood: "proud", wear: ["apron"]),
            Say(Brack, "years", "Thirty-one years tomorrow! There will be lanterns. There will be a speech."),
            Say(Pim, "speech", "Fact: the speech is longer than the thirty-one years."),
            Hear("paper"),
            Read("order", "ORDER FOR TOMORROW\nSet fair, with sun.\nFor: the lantern feast.\nRemarks: Please. We have ironed the lanterns.", on: "order"),
            Say(Brack, "all_the_way", "All the way up this time, temp. Sun, and as high as the needle goes."),
            Hear("needle"),
            Say(Glass, "rain", "Rain."),
            Set(Company.Stage["prop"], "towel"),
            Say(Brack, "towel", "Not tonight. One: Pim. Two: a tea towel.", mood: "cross"),
            Say(Glass, "towel_rain", "Rain."),
            Say(Pim, "through", "Fact: it goes straight through a tea towel."),
            Mix("mix", night: 3),
            If(WordOf(_needle) == 4 & Sim["kind"] == "sun",
                then: [Say(Brack, "as_ordered", "Set fair. In thirty-one years I’ve never had it that high on purpose. Give me a moment.", mood: "startled")],
                otherwise: [Say(Brack, "not_ordered", "It’s a feast. They’ll be looking at the lanterns. I hope.", mood: "worried")]),
            Say(Brack, "speech_gone", "Two things. One: it’s tomorrow. Down to the landing stage! Two: who has seen page nine?", mood: "startled")),

        Scene("feast", set: "feast", music: "feast", weather: Sim["weather_3"],
            Set(Company.Stage["prop"], ""),
            Enter(Brack, seat: 5, mood: "proud", wear: ["apron"]),
            Enter(Pim, seat: 3, mood: "glad", wear: ["gloves"]),
            Say(Brack, "welcome", "People of Marrowfen! I have eighty-four things. One:"),
            Hear("squelch"),
            Enter(Ferrant, seat: 1, mood: "worried", wear: ["hat", "boot"]),
            Say(Ferrant, "interrupt", "One is so dreadfully sorry. One has to say it before the thing about the lanterns."),
            Wear(Ferrant, "bag", "boot"),
            Gesture(Ferrant, "bow"),
            Say(Ferrant, "post", "One isn’t an inspector. One is the post.", mood: "calm"),
            Say(Pim, "which_post", "The post? Ours is a duck."),
            Say(Ferrant, "nether_sallow", "From Nether Sallow. Next door, to the east. It has rained there for thirty-one years."),
            Say(Ferrant, "once", "One had never seen the sun. So one borrowed a hat. One only meant to look at it once."),
            Choose("answer",
                Option("lantern", "“Would you like a lantern?”", then: [Say(Ferrant, "yes", "Oh. One would. Very much. The one with the duck, if it’s free.", mood: "glad")]),
                Option("inspector", "“Then who has been inspecting us?”", then: [Say(Ferrant, "nobody", "Nobody. Though one did find everything in excellent order.", mood: "calm")])),
            Feel(Ferrant, "calm"),
            Say(Pim, "not_not_sure", "N. S. … It doesn’t stand for Not Sure.", mood: "worried"),
            Say(Brack, "wedding", "One thing. It was my wedding day.", mood: "worried"),
            Say(Brack, "borrowed", "I borrowed their sun, for the one afternoon. We sent them our rain. There was a pipe."),
            Say(Brack, "give_back", "And then everybody was so happy. Try giving something back when everybody is so happy."),
            Say(Pim, "boiler_fact", "So what have I been heating, all this time?", mood: "startled"),
            Say(Brack, "tea", "Tea, Pim. Very good tea."),
            If(IsCovered,
                then:
                [
                    Say(Brack, "key", "You lied for me once, {name}. Now do something true. This is the key to the valve.", ("name", _name)),
                    Say(Pim, "name", "She said your name! Fact: she called me Stoker for nine years.", mood: "startled"),
                ],
                otherwise:
                [
                    Say(Ferrant, "key_told", "One was given the key to the valve, with the broom, as evidence. One’s wings are shaking. Temp?"),
                    Say(Brack, "you_tell", "Go on, temp. You have always told people what was what.", mood: "calm"),
                ])),

        Scene("cellar", set: "cellar", music: "feast",
            // Pim speaks of the valve, and to nobody else.
            Set(Company.Stage["prop"], "wheel"),
            Set(Company.Stage["spoke"], ""),
            Enter(Pim, seat: 2, mood: "worried"),
            Enter(Ferrant, seat: 1, mood: "calm", wear: ["bag", "boot"]),
            Enter(Brack, seat: 5, mood: "worried"),
            Say(Pim, "either_way", "To the left, and it’s weather for everyone. To the right, and it’s set fair here for good."),
            Say(Pim, "dancing", "You can hear them dancing up there. In dry socks.", mood: "glad"),
            Say(Ferrant, "evening", "Whichever it is, one has had a lovely evening. One has never been to a feast that was dry."),
            Say(Brack, "numbers", "Two things. One … No. I’ve run out of things."),
            Choose("valve",
                Option("left", "To the left. Weather for everyone.", Set(_valve, "left"), then:
                [
                    TurnWheel(degrees: 150),
                    Say(Brack, "westwards", "Two things about that pipe. One: it gurgles. Two: … westwards.", mood: "startled"),
                ]),
                Option("right", "To the right. Set fair, for good.", Set(_valve, "right"), then:
                [
                    TurnWheel(degrees: -150),
                    Say(Brack, "eastwards", "Two things about that pipe. One: it gurgles. Two: always eastwards. We don’t ask.", mood: "calm"),
                ]))),

        // The rain begins while everybody looks on.
        Scene("outlook", set: "feast", music: "feast", weather: Terms.If(_valve == "left", Sim["weather_3"], "sun"),
            Enter(Brack, seat: 2),
            Enter(Pim, seat: 3),
            Enter(Ferrant, seat: 5, wear: ["bag", "boot"]),
            If(_valve == "left", then: WeatherForEveryone, otherwise: SetFair),
            // The postman goes home, with what the player has left him.
            If(_jar == "opened",
                then: [Say(Ferrant, "empty_jar", "An empty jar? For one? How kind. One will think of something to keep in it.", mood: "glad")],
                otherwise: [Say(Ferrant, "full_jar", "One’s Tuesday! Still warm! There are forty of us. That’s a second and a half each.", mood: "glad")]),
            Gesture(Ferrant, "bow"),
            Say(Ferrant, "goodbye", "Goodbye. One will write. One also has to deliver it."),
            If(_wellington == "kept",
                then:
                [
                    Wear(Ferrant, "bag", "boots"),
                    Say(Ferrant, "pair", "And one’s left boot, from beside your stove! A pair again. One hardly knows which to start with."),
                    Leave(Ferrant),
                ],
                otherwise:
                [
                    Gesture(Ferrant, "hop"),
                    Hear("hop"),
                    Say(Ferrant, "hop", "One will hop, thank you. One’s left foot is quite used to it by now."),
                    Leave(Ferrant),
                ]),
            If(_valve == "left",
                then:
                [
                    If(IsCovered,
                        then: [Say(Brack, "thanks_name", "Two things, {name}. One: thank you. Two: you’re soaking. Isn’t it perfect?", mood: "glad", ("name", _name))],
                        otherwise: [Say(Brack, "thanks_temp", "Two things, temp. One: thank you. Two: biscuits. Have both.", mood: "glad")]),
                ],
                otherwise: [Say(Pim, "which_way", "He’s going east. Back into all that. Shouldn’t he have something over his head?", mood: "worried")])),

        Scene("tomorrow", set: "mixing_room", music: null, weather: Terms.If(_valve == "left", "rainbow", "sun"),
            Set(Company.Stage["music"], Terms.If(_valve == "left", "outdoors", "")),
            Set(_needle, Terms.If(_valve == "left", 12, 24)),
            Enter(Glass, seat: 3, mood: "calm"),
            Enter(Pim, seat: 2, wear: ["gloves"]),
            Enter(Brack, seat: 4, wear: ["apron"]),
            If(_valve == "left", then: LastOfRain, otherwise: LastOfSun)),
    ];

    private static Statement[] WeatherForEveryone =>
    [
        Say(Pim, "wet", "Something hit me. Something else hit me. The sky is coming off!", mood: "startled"),
        Set(Company.Stage["weather"], "rain"),
        Hear("thunder"),
        Say(Brack, "it_is_rain", "That is rain, Pim. One: it’s wet. Two: it’s free. Three: I had forgotten the smell.", mood: "glad"),
        If(Terms.Value("grandpa").Infix("in", Sim["letters"]), then: [Read("grandpa", "“GRANDPA WAS RIGHT!”\nClass 4, from the back")]),
        Set(Company.Stage["prop"], "umbrellas"),
        Hear("umbrella"),
        Say(Pim, "umbrella", "Look! Pull the lantern down, and it stops! I’ve invented something! I’m calling it a Pim.", mood: "proud"),
        Set(Company.Stage["weather"], "rainbow"),
        Say(Ferrant, "sun_there", "And over there … That’s home. One’s roof is shining. One never knew it was red.", mood: "glad"),
        Say(Brack, "rainbow", "And what is that in between? The striped one? Nobody ordered that.", mood: "startled"),
        Feel(Brack, "glad"),
        Say(Pim, "no_fact", "I don’t know. I really don’t know! Isn’t that great?", mood: "glad"),
    ];

    private static Statement[] LastOfRain =>
    [
        Say(Pim, "window", "It’s raining in! Fact: that is the best broken skylight we have ever had.", mood: "glad"),
        Hear("paper"),
        Read("anything", "ORDER FOR TOMORROW\nAnything at all.\nFor: everyone.\nRemarks: Surprise us. We have ironed the Pims.", on: "order"),
        Hear("needle"),
        Say(Glass, "change", "Change.", mood: "glad"),
    ];

    private static Statement[] SetFair =>
    [
        Say(Brack, "perfect", "Eighty-four things, and every single one of them was perfect.", mood: "proud"),
        Say(Pim, "dry", "Fact: the lanterns are dry. The cheese is dry. Everything’s dry.", mood: "calm"),
        Say(Ferrant, "seen", "One has seen the sun now. Twice, even. One will describe it to the others.", mood: "calm"),
    ];

    /// <summary>Without music.</summary>
    private static Statement[] LastOfSun =>
    [
        If(IsCovered,
            then: [Say(Brack, "post_name", "Two things, {name}. One: the post is yours, for good. Two: here is tomorrow.", mood: "proud", ("name", _name))],
            otherwise: [Say(Brack, "post_temp", "Two things, temp. One: the post is yours, for good. Two: here is tomorrow.", mood: "proud")]),
        Hear("paper"),
        Read("same", "ORDER FOR TOMORROW\nSet fair, with sun.\nFor: ever.\nRemarks: The same again, please.", on: "order"),
        Say(Pim, "silence", "What’s it going to be tomorrow, Glass? … Glass?", mood: "worried"),
        Say(Glass, "nothing", "…", mood: "worried"),
    ];

    /// <summary>The valve's wheel turns, and all wait for what the pipe does.</summary>
    /// <param name="degrees">Above 0 to the left.</param>
    private static Statement TurnWheel(int degrees) => Script.Show(
        Effects.Set(PartOf(Card, "card")["active"], false),
        Effects.PlaySound("Play_valve"),
        Effects.Tween(InSet(Terms.Call("get_ux", Company.Stage), "wheel", "local_euler_angles"),
            from: Terms.V3(0, 0, 0), to: Terms.V3(0, 0, degrees), over: 1.8, ease: Ease.Sine.InOut),
        Effects.PlaySound("Play_gurgle"),
        Effects.Wait(0.6));
}
