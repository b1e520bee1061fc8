/*
 * Builds the data of a small story from effects and terms, without running any of it. Write ties
 * the pieces together: the begin effect pushes the door dialog, and the extensions hold the
 * simulation and that dialog under the names by which the effects refer to them. The dialog's
 * first choice sends the simulation's knock command, then picks its text by the count.
 */
using CV.Ivra;
using Lyrra.Workshop;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Gallery;

/// <summary>Somebody stands before a door. The simulation counts how often he knocks.</summary>
internal static class DoorStory
{
    /// <summary>
    /// Reads the counter from outside the simulation; the command within it reaches its value as
    /// "sim" and "knocks".
    /// </summary>
    private static readonly Term _knocks = Name("ux")["sims"]["door"]["sim"]["knocks"];

    public static GameProtoData Write() => new()
    {
        UXEffects = new() { ["begin"] = Named("begin", PushDialog(Name("door"))) },
        Extensions = new()
        {
            ["door"] = new ProtoMap { ProtoObjects = new() { ["ux_sim"] = new ProtoUXSimulation { Sim = Counting } } },
            ["dialogs"] = new ProtoMap { ProtoObjects = new() { ["door"] = Door } },
        },
    };

    private static ProtoSimulation Counting => new()
    {
        Name = "door_sim",
        Values = new() { Values = new() { ["knocks"] = new ProtoIntValue { Value = (Term)0 } } },
        Commands = new() { ["knock"] = new() { Name = "knock", Effects = [Add(Name("sim")["knocks"], 1)] } },
    };

    /// <summary>
    /// In choice_1 the command stands before the text that depends on it. A count of 1 gives the
    /// creaking chair, as 1 &lt; 2, and from 2 on the steps are heard.
    /// </summary>
    private static ProtoDialog Door => new()
    {
        Name = "door",
        Setup = Named(
            "setup", Set(Name("dialog")["picture"]["components"]["Image"]["sprite"], "UI/Evening/sky"), Write("title", "The last house"), Write("text", "There is light below the door."),
            Write("choice_1", "Knock."), Write("choice_2", "Look through the keyhole."), Write("choice_3", "Break the door down.")),
        EventHandlers = new()
        {
            EventHandlers = new()
            {
                ["choice_1"] = On("choice_1", SimCommand("knock"), Write("text", If(_knocks < 2, "A chair creaks.", "Steps come closer, and stop."))),
                ["choice_2"] = On("choice_2", PushDialog(Name("message_box"), null, true, ("title", "Dark"), ("message", "Somebody looks back."), ("ok", "Oh!"))),
                ["choice_3"] = On("choice_3", Custom("break_program")),
            },
        },
    };

    private static Effect Write(string part, Term words)
    {
        Term label = Name("dialog")[part];
        // A choice keeps its words in a child, so "choice_1" gets the extra step "text" before
        // "components", while "title" goes there directly.
        return Set((part.StartsWith("choice") ? label["text"] : label)["components"]["MeshTextUI"]["text"], words);
    }

    private static ProtoEffect Named(string name, params Effect[] effects) => new() { Name = name, Effects = [.. effects] };

    private static ProtoEffectHandler On(string name, params Effect[] effects) => new() { Name = name, Effects = [.. effects] };
}
