using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Scenes.Script;

namespace Lyrra.Workshop.Stories;

/// <remarks>Fair, if possible.</remarks>
internal sealed partial class Marrowfen
{
    private static Scene[] Night1 =>
    [
        Scene("landing", set: "landing", music: "outdoors", weather: "sun",
            Read("title", "First night: Fair, if possible"),
            Enter(Brack, seat: 4, wear: ["apron"]),
            Gesture(Brack, "count"),
            Say(Brack, "steps", "Three things. One: mind the third step. Two: there is no third step. Three: welcome."),
            Say(Brack, "office", "This is the Weather Office. We make tomorrow. By hand, by morning and by the rules."),
            Say(Brack, "sign", "Now sign on. Any name will do, as long as it’s short. The list is nearly full."),
            Choose("name",
                Option("moss", "Moss", Set(_name, "Moss")),
                Option("tilly", "Tilly", Set(_name, "Tilly")),
                Option("otto", "Otto", Set(_name, "Otto"))),
            Hear("stamp"),
            Read("duty_list", "ON DUTY\nHead of office: Mrs. Brack\nStoker: Pim\nTemp, for three nights: {name}", arguments: ("name", _name)),
            Say(Brack, "temp", "“{name}.” What a good, firm name. Come along, temp.", ("name", _name)),
            Hear("gurgle"),
            Say(Brack, "pipe", "Two things about that pipe. One: it gurgles. Two: always eastwards. We don’t ask.", mood: "worried")),

        Scene("mixing_room", set: "mixing_room", music: "office", weather: "night",
            Enter(Glass, seat: 3),
            Enter(Pim, seat: 2, mood: "proud", wear: ["gloves"]),
            Gesture(Pim, "fact"),
            Hear("boiler"),
            Say(Pim, "boiler", "You’re the temp! I’m Pim. Fact: this boiler is older than fire."),
            Hear("steam"),
            Say(Pim, "steam", "You open it with the left glove. You shut it, very fast, with the other one."),
            Say(Pim, "glass", "And that’s the Glass. It knows five words, and it has never been right."),
            Hear("needle"),
            Say(Glass, "first_rain", "Rain."),
            Say(Pim, "wrong", "See? Thirty-one years without a drop, and every night it says that."),
            Enter(Brack, seat: 4, mood: "calm"),
            Set(Company.Stage["prop"], "boot"),
            Hear("squelch"),
            Say(Pim, "boot", "Look what was stuck in the pipe! A wellington. A left one.", mood: "startled"),
            Say(Brack, "no_boots", "One: nobody here owns wellingtons. Two: it isn’t wet. Three: put it somewhere, temp.", mood: "worried"),
            Choose("wellington",
                Option("stove", "Put it by the stove", Set(_wellington, "kept"), then: [Say(Pim, "dry", "It won’t dry. I’ve asked it.", mood: "worried")]),
                Option("boiler", "Into the boiler", Set(_wellington, "burnt"), Add(Sim["steam"], 2), Set(Company.Stage["prop"], ""), then:
                [
                    Hear("steam"),
                    Say(Pim, "smell", "Two whole steams, out of one boot! Fact: that smell is lavender.", mood: "glad"),
                ])),
            Hear("paper"),
            Read("order", "ORDER FOR TOMORROW\nFair, with sun.\nFor: the market.\nRemarks: The cheese would like some shade.", on: "order"),
            Say(Brack, "rules", "You take five cards. Sun and frost push the needle up. Fog and wind pull it down.", mood: "calm"),
            Say(Pim, "most", "And whatever you take most of is what we get. If it’s two of each, the later one wins."),
            Say(Brack, "aim", "Aim for Fair. And if you don’t like the cards, Pim has steam for new ones."),
            Mix("mix", night: 1),
            If(WordOf(_needle) == 3 & Sim["kind"] == "sun",
                then: [Say(Brack, "as_ordered", "Fair, with sun. Exactly as ordered. I shall try not to look surprised.", mood: "startled")],
                otherwise: [Say(Brack, "not_ordered", "That isn’t what they ordered. It’s what they’ll get. That is called an office.", mood: "calm")]),
            Say(Brack, "let_out", "Now we let it out. Stand back, both of you. The skylight sticks."),
            Gesture(Brack, "broom"),
            Set(Company.Stage["skylight"], "broken"),
            Hear("crash"),
            Say(Brack, "unstuck", "There. It has stopped sticking.", mood: "startled"),
            Say(Pim, "air", "Fact: glass is only air that has been sitting still."),
            Hear("steps"),
            Say(Brack, "steps", "Three things. One: somebody is on the stairs. Two: hide the broom. Three: smile.", mood: "worried"),
            Enter(Ferrant, seat: 1, wear: ["hat", "boot"]),
            Hear("squelch"),
            Say(Ferrant, "inspects", "One does beg your pardon. Ferrant, from the county. One inspects."),
            Say(Pim, "dripping", "You’re dripping. It’s bone dry out there."),
            Say(Ferrant, "respect", "Is it? How lovely. One must be dripping out of respect."),
            If(_wellington == "kept",
                then: [Say(Ferrant, "handsome", "And what a handsome wellington, there by the stove. One has no idea whose it is.", mood: "glad")],
                otherwise: [Say(Ferrant, "lavender", "Lavender? How odd. One used to know a foot that smelled like that.", mood: "worried")]),
            Say(Ferrant, "who", "Now. Might one ask who has broken the skylight?", mood: "calm"),
            Choose("skylight",
                Option("cover", "“A very large snowflake.”", Set(_skylight, "covered"), then:
                [
                    Gesture(Ferrant, "bow"),
                    Say(Ferrant, "snowflake", "A snowflake. One is so glad that nobody was under it."),
                    Leave(Ferrant),
                    Hear("door"),
                    Say(Brack, "lie", "Two things, temp. One: that was a dreadful lie. Two: have a biscuit.", mood: "glad"),
                ]),
                Option("tell", "“She did. With that broom.”", Set(_skylight, "told"), then:
                [
                    Gesture(Ferrant, "note"),
                    Say(Ferrant, "note", "“With … that … broom.” One is much obliged. One so seldom gets to write anything down."),
                    Leave(Ferrant),
                    Hear("door"),
                    Say(Brack, "biscuits", "One thing, temp. There was a biscuit for you. Now there are two for me.", mood: "cross"),
                ])),
            Set(Company.Stage["weather"], Sim["weather_1"]),
            Say(Brack, "dawn", "And there it is: tomorrow, on time. Perfect.", mood: "proud"),
            If(Sim["kind"] == "sun",
                then: [Say(Pim, "dawn_sun", "Fact: the sun is only a lamp that nobody can find the switch for.", mood: "proud")],
                otherwise:
                [
                    If(Sim["kind"] == "frost",
                        then: [Say(Pim, "dawn_frost", "Fact: frozen cheese counts as two cheeses.", mood: "proud")],
                        otherwise:
                        [
                            If(Sim["kind"] == "fog",
                                then: [Say(Pim, "dawn_fog", "Fact: fog is rain that can’t make up its mind.", mood: "proud")],
                                otherwise: [Say(Pim, "dawn_wind", "Fact: that was the market, just now. It went left.", mood: "proud")]),
                        ]),
                ]),
            If(IsRainMissing,
                then:
                [
                    Hear("gurgle"),
                    Say(Pim, "dawn_rain", "The needle stood at Rain, and nothing’s wet. Fact: the pipe is gurgling again.", mood: "worried"),
                ]),
            Hear("needle"),
            Say(Glass, "last_rain", "Rain.")),
    ];
}
