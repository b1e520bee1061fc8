using Lyrra.Content.Dialogue;
using static Lyrra.Content.Dialogue.Script;

namespace Lyrra.Content.Stories;

/// <remarks>Fair, if possible.</remarks>
internal sealed partial class Marrowfen
{
    private static Scene[] Night1 =>
    [
        Scene("landing", set: "landing", music: "outdoors", weather: "sun",
            Read("title", "The first night: Fair, if possible"),
            Enter(Brack, seat: 4, wear: "apron"),
            Say(Brack, "late", "Two things. One: you are late. Two: you are early for tomorrow, so I'll let it pass."),
            Say(Brack, "sign", "Sign here. The office needs a name, and then it needs a temp."),
            Choose("name",
                Option("robin", "Robin", Set(_name, "Robin")),
                Option("wren", "Wren", Set(_name, "Wren")),
                Option("finch", "Finch", Set(_name, "Finch"))),
            Read("duty_list", "Duty list. Head: Brack. Stoker: Pim. Temp: {name}.", arguments: ("name", _name)),
            Hear("gurgle"),
            Say(Brack, "temp", "Very good. Come along, temp.")),

        Scene("mixing_room", set: "mixing_room", music: "office",
            Enter(Brack, seat: 4),
            Enter(Pim, seat: 2, mood: "proud"),
            Enter(Glass, seat: 3),
            Say(Pim, "boiler", "Fact: there {steam, plural, one {is # steam} other {are # steams}} in the boiler.", ("steam", _steam)),
            Say(Pim, "boot", "And one wellington. A left one. Nobody here owns wellingtons."),
            Choose("wellington",
                Option("stove", "Put it by the stove", Set(_wellington, "kept"), then: [Say(Pim, "dry", "It won't dry. I've asked it.")]),
                Option("boiler", "Into the boiler", Set(_wellington, "burnt"), Add(Sim["steam"], 2), then: [Say(Pim, "smell", "Fact: that's lavender.")])),
            Say(Brack, "order", "The order for tomorrow: Fair, with sun. The market is counting on it."),
            Mix("mix", night: 1),
            Say(Brack, "broom", "One thing. It's stuffy in here."),
            Gesture(Brack, "broom"),
            Hear("crash"),
            Read("crash", "Crash."),
            Enter(Ferrant, seat: 1),
            Hear("squelch"),
            Say(Ferrant, "intrude", "One wouldn't dream of intruding. One merely wonders who broke the skylight."),
            Choose("skylight",
                Option("cover", "\"It was a very large hailstone.\"", Set(_skylight, "covered"), then: [Say(Ferrant, "hail", "How very large. One shall write it down small.")]),
                Option("tell", "\"It was Mrs. Brack, with a broom.\"", Set(_skylight, "told"), then: [Say(Ferrant, "note", "One is obliged. One has a page for that.")])),
            Leave(Ferrant),
            Say(Brack, "perfect", "Dawn. And there it is: perfect."),
            Say(Glass, "rain", "Rain.")),
    ];
}
