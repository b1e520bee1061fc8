using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Scenes.Script;

namespace Lyrra.Workshop.Stories;

/// <remarks>An evening, and the morning after it.</remarks>
internal sealed partial class Lantern
{
    private static Scene[] Evening =>
    [
        Scene("square", set: "square", music: "lantern", weather: "dusk",
            Enter(Keeper, seat: 2),
            Read("title", "Evening: One lantern, one\u00a0key", on: "title"),
            Say(Keeper, "greet", "Good evening, houses. Good evening, tree. Not yet, lantern. You know the rules."),
            Enter(Wanderer, seat: 4),
            Show(Effects.Wait(1)),
            Say(Wanderer, "steps", "Eleven thousand and six. Eleven thousand and seven. And stop."),
            Say(Keeper, "where", "That’s a great many steps for two feet. Where are you taking them?"),
            Say(Wanderer, "sea", "To the sea. It’s thirty thousand more, and nothing weighs as much as an empty box."),
            Set(Company.Stage["box"], true),
            new PackBeat("pack"),
            Set(Company.Stage["weather"], "late"),
            Say(Wanderer, "full", "Hear that? That’s how a box creaks when it has plans."),
            Say(Keeper, "dark", "It’s getting dark. I have one lantern and one key, and tonight I can do without one of them."),
            Say(Wanderer, "which", "What are they good for?"),
            Say(Keeper, "good", "The lantern is good for thirty thousand steps. The key is good for none. There’s a bed behind it."),
            new GiveBeat("give",
                lantern:
                [
                    Set(Company.Stage["post"], "empty"), Set(Wanderer.Values["light"], true),
                    Say(Keeper, "high", "Hold her high and let her look around. She’s never been further than that post."),
                    Say(Wanderer, "spring", "I’ll bring her back in spring. Her, and all thirty thousand steps."),
                    Set(Company.Stage["weather"], "night"), Set(Company.Stage["box"], false), Set(Wanderer.Values["seat"], OnTheHill),
                    Say(Keeper, "alone", "Eleven thousand and eight. Eleven thousand and nine. It’s catching."),
                    WaitForWanderer,
                    Read("light", "For a long time there was a light on the hill.", on: "ending"),
                ],
                key:
                [
                    Set(Company.Stage["key"], false),
                    Say(Wanderer, "opens", "What else does it open?"),
                    Say(Keeper, "drawer", "Everything I own. So, one more thing: a drawer that sticks. Sleep well."),
                    Set(Company.Stage["weather"], "night"), Set(Company.Stage["post"], "lit"), Set(Wanderer.Values["seat"], InTheHouse),
                    Say(Keeper, "guest", "Now, lantern. And you, houses, keep it down. One of you has a guest."),
                    WaitForWanderer,
                    Read("smoke", "That night one more chimney was smoking.", on: "ending"),
                ])),
    ];

    private static Scene[] Morning =>
    [
        Scene("drawer", set: "square", music: "lantern", weather: "dawn",
            If(_gaveLantern,
                then: [Set(Company.Stage["post"], "empty"), Set(Company.Stage["box"], false)],
                otherwise: [Set(Company.Stage["post"], "dark"), Set(Company.Stage["box"], true), Set(Company.Stage["key"], false), Set(Wanderer.Values["seat"], InTheHouse)]),
            Enter(Keeper, seat: 2),
            Read("title", "Morning: The drawer that\u00a0sticks", on: "title"),
            If(_gaveLantern,
                then:
                [
                    Say(Keeper, "post", "Good morning, post. You look tired without her. So do I."),
                    Say(Keeper, "hill", "The light went over the hill at four. I happened to be awake."),
                    Say(Keeper, "jar", "A jam jar and a wick make a lantern, too. The wick is in that drawer. Or was, eleven years ago."),
                ],
                otherwise:
                [
                    Enter(Wanderer, seat: 4), Set(Company.Stage["key"], true),
                    Say(Wanderer, "slept", "I slept all night and took not one step. I don’t know where to write that down."),
                    Say(Keeper, "soup", "I dreamt of soup."),
                    Say(Wanderer, "owe", "What do I owe you?"),
                    Say(Keeper, "wick", "A hand with that drawer. The lantern needs a new wick. There’s one in there, or was, eleven years ago."),
                ]),
            new SearchBeat("search"),
            Set(Company.Stage["post"], "lit"),
            If(_gaveLantern,
                then: [Say(Keeper, "plums", "There. A light that smells of plums. She’ll laugh when she comes back.")],
                otherwise:
                [
                    Say(Keeper, "again", "There, old girl. Good for another eleven years."),
                    Say(Wanderer, "legs", "Thirty thousand steps to go, and a whole night in my legs."),
                    Set(Company.Stage["box"], false), Leave(Wanderer),
                    Say(Keeper, "tell", "Tell me about the sea when you’ve seen it. So far I’ve only heard it from people who sell fish."),
                ])),

        Scene("spring", set: "square", music: "lantern", weather: "spring",
            Enter(Keeper, seat: 2),
            WaitForWanderer,
            Read("title", "In spring", on: "title"),
            Set(Wanderer.Values["light"], true),
            Enter(Wanderer, seat: 4),
            Show(Effects.Wait(2.5)),
            If(_gaveLantern,
                then: [Say(Wanderer, "back", "Seventy-one thousand and seven. Here she is. She has seen everything, and she wants to tell it first.")],
                otherwise: [Say(Wanderer, "second", "Seventy-one thousand and seven. I’ve brought you a lantern. Nobody should have only one.")]),
            Say(Keeper, "sea", "And the sea?"),
            Say(Wanderer, "counting", "It never holds still. I couldn’t count a thing. It was wonderful."),
            Set(Wanderer.Values["light"], false), Set(Company.Stage["second"], true),
            Say(Keeper, "two", "Then one is for those who go, and one is for those who stay."),
            Set(Company.Stage["weather"], "night"),
            Say(Keeper, "greet", "Good evening, houses. Good evening, tree. Good evening, lanterns.")),
    ];
}
