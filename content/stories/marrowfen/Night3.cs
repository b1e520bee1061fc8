using Lyrra.Content.Dialogue;
using static Lyrra.Content.Dialogue.Script;

namespace Lyrra.Content.Stories;

/// <remarks>Outlook. What players have decided comes back to them.</remarks>
internal sealed partial class Marrowfen
{
    /// <summary>Mrs. Brack says it only to those who have covered for her.</summary>
    private static Term IsCovered => _skylight == "covered";

    private static Scene[] Night3 =>
    [
        Scene("mixing_room", set: "mixing_room", music: "office", weather: Sim["weather_2"],
            Read("title", "Third night: Outlook"),
            Enter(Glass, seat: 3),
            Enter(Pim, seat: 2, mood: "glad", wear: ["gloves"]),
            Enter(Brack, seat: 4, mood: "proud", wear: ["apron"]),
            Say(Brack, "years", "Thirty-one years tomorrow! There will be lanterns. There will be a speech."),
            Say(Pim, "speech", "Fact: the speech is longer than the thirty-one years."),
            Read("order", "ORDER FOR TOMORROW\nSet fair, with sun.\nFor: the lantern feast.\nRemarks: Please. We have ironed the lanterns.", on: "order"),
            Say(Brack, "all_the_way", "All the way up this time, temp. Sun, and as high as the needle goes."),
            Say(Glass, "rain", "Rain."),
            Say(Brack, "towel", "Not tonight. One: Pim. Two: a tea towel.", mood: "cross"),
            Say(Glass, "towel_rain", "Rain."),
            Say(Pim, "through", "Fact: it goes straight through a tea towel."),
            Mix("mix", night: 3),
            If(WordOf(_needle) == 4 & Sim["kind"] == "sun",
                then: [Say(Brack, "as_ordered", "Set fair. In thirty-one years I’ve never had it that high. Give me a moment.", mood: "startled")],
                otherwise: [Say(Brack, "not_ordered", "It’s a feast. They’ll be looking at the lanterns. I hope.", mood: "worried")]),
            Say(Brack, "speech_gone", "Two things. One: everybody down to the landing stage. Two: who has seen page nine?", mood: "calm")),

        Scene("feast", set: "feast", music: "feast", weather: Sim["weather_3"],
            Enter(Brack, seat: 5, mood: "proud", wear: ["apron"]),
            Enter(Pim, seat: 3, mood: "glad", wear: ["gloves"]),
            Say(Brack, "welcome", "People of Marrowfen! I have eighty-four things. One:"),
            Hear("squelch"),
            Enter(Ferrant, seat: 1, mood: "worried", wear: ["hat", "boot"]),
            Say(Ferrant, "interrupt", "One is so dreadfully sorry. One has to say it before the thing about the lanterns."),
            Wear(Ferrant, "bag", "boot"),
            Say(Ferrant, "post", "One isn’t an inspector. One is the post.", mood: "calm"),
            Say(Pim, "which_post", "The post? Ours is a duck."),
            Say(Ferrant, "nether_sallow", "From Nether Sallow. Next door, to the east. It has rained there for thirty-one years."),
            Say(Ferrant, "once", "One had never seen the sun. So one borrowed a hat. One only meant to look at it once."),
            Choose("answer",
                Option("lantern", "“Would you like a lantern?”", then: [Say(Ferrant, "yes", "Oh. One would. Very much. The one with the duck, if it’s free.", mood: "glad")]),
                Option("inspector", "“Then who has been inspecting us?”", then: [Say(Ferrant, "nobody", "Nobody. Though one did find everything in excellent order.", mood: "calm")])),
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

        Scene("cellar", set: "cellar", music: "office",
            Enter(Pim, seat: 2, mood: "worried"),
            Enter(Ferrant, seat: 1, mood: "calm", wear: ["bag", "boot"]),
            Enter(Brack, seat: 5, mood: "worried"),
            Say(Pim, "either_way", "To the left, and it’s weather for everyone. To the right, and it’s set fair here for good."),
            Say(Ferrant, "evening", "Whichever it is, one has had a lovely evening. One has never been to a feast that was dry."),
            Say(Brack, "numbers", "Two things. One … No. I’ve run out of things."),
            Choose("valve",
                Option("left", "To the left. Weather for everyone.", Set(_valve, "left")),
                Option("right", "To the right. Set fair, for good.", Set(_valve, "right")))),

        Scene("outlook", set: "feast", music: "feast", weather: Terms.If(_valve == "left", "rain", "sun"),
            Enter(Pim, seat: 3),
            Enter(Ferrant, seat: 2, wear: ["bag", "boot"]),
            Enter(Brack, seat: 5),
            If(_valve == "left", then: WeatherForEveryone, otherwise: SetFair),
            // The postman goes home, with what the player has left him.
            If(_wellington == "kept",
                then: [Wear(Ferrant, "bag", "boots"), Say(Ferrant, "pair", "And one’s left boot, from beside your stove! A pair again. One hardly knows which to start with.", mood: "glad")],
                otherwise: [Gesture(Ferrant, "hop"), Say(Ferrant, "hop", "One will hop, thank you. One’s left foot is quite used to it by now.", mood: "glad")]),
            If(_jar == "opened",
                then: [Say(Ferrant, "empty_jar", "An empty jar? For one? How kind. One will think of something to keep in it.")],
                otherwise: [Say(Ferrant, "full_jar", "One’s Tuesday! Still warm! There are forty of us. That’s a second and a half each.")]),
            Gesture(Ferrant, "bow"),
            Say(Ferrant, "goodbye", "Goodbye. One will write. One also has to deliver it."),
            Leave(Ferrant),
            If(_valve == "left", then: LastOfRain, otherwise: LastOfSun)),
    ];

    private static Statement[] WeatherForEveryone =>
    [
        Hear("gurgle"),
        Say(Pim, "wet", "Something hit me. Something else hit me. The sky is coming off!", mood: "startled"),
        Say(Brack, "it_is_rain", "That is rain, Pim. One: it’s wet. Two: it’s free. Three: I had forgotten the smell.", mood: "glad"),
        If(Terms.Value("grandpa").Infix("in", Sim["letters"]), then: [Read("grandpa", "“GRANDPA WAS RIGHT!”\nClass 4, from the back")]),
        Say(Pim, "umbrella", "Look! Hold the lantern over you, and it stops! I’ve invented something! I’m calling it a Pim.", mood: "proud"),
        Say(Ferrant, "sun_there", "And over there … That’s home. One’s roof is shining. One never knew it was red.", mood: "glad"),
        Say(Brack, "rainbow", "And what is that in between? The striped one? Nobody ordered that.", mood: "startled"),
        Say(Pim, "no_fact", "I don’t know. I really don’t know! Isn’t that great?", mood: "glad"),
    ];

    private static Statement[] LastOfRain =>
    [
        If(IsCovered,
            then: [Say(Brack, "thanks_name", "Two things, {name}. One: thank you. Two: you’re soaking. Isn’t it perfect?", mood: "glad", ("name", _name))],
            otherwise: [Say(Brack, "thanks_temp", "Two things, temp. One: thank you. Two: biscuits. Have both.", mood: "glad")]),
        Enter(Glass, seat: 4),
        Say(Glass, "change", "Change."),
    ];

    private static Statement[] SetFair =>
    [
        Say(Brack, "perfect", "Eighty-four things, and every single one of them was perfect.", mood: "proud"),
        Say(Pim, "dry", "Fact: the lanterns are dry. The cheese is dry. Everything’s dry.", mood: "calm"),
        Say(Ferrant, "seen", "One has seen the sun now. Twice, even. One will describe it to the others.", mood: "calm"),
    ];

    private static Statement[] LastOfSun =>
    [
        Say(Pim, "which_way", "He’s going east. Back into all that. Shouldn’t he have something over his head?", mood: "worried"),
        If(IsCovered,
            then: [Say(Brack, "post_name", "The post is yours for good, {name}. Every night from now on. The same again.", mood: "proud", ("name", _name))],
            otherwise: [Say(Brack, "post_temp", "The post is yours for good, temp. Every night from now on. The same again.", mood: "proud")]),
        Enter(Glass, seat: 4),
        Say(Pim, "silence", "What’s it going to be tomorrow, Glass? … Glass?", mood: "worried"),
        Say(Glass, "nothing", "…"),
    ];
}
