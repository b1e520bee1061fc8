using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <remarks>Sounds and music. The bank and its files are in <c>assets/sounds</c>, the code that makes them in <c>making</c>.</remarks>
internal sealed partial class Marrowfen
{
    private const string Murmur = "murmur";

    /// <summary>
    /// As long as the story runs, each speaker murmurs while the line is written. It needs a task of its own: handlers of the ux_sim would
    /// wait for the player, as its scenes do.
    /// </summary>
    private static Effect MurmurAlong => Async(While(true,
        Wait(eventName: "line_begins"),
        If(Company.Speaker != "", then:
        [
            PlaySound("Murmur_" + Company.Speaker, id: Murmur),
            // No voice is longer.
            Wait(until: Typewriter["done"], timeout: 5),
            new StopSoundEffect { ID = (Term)Murmur, FadeDuration = (Term)90 },
        ])));

    /// <summary>A sound as the next line begins, by its name in the bank.</summary>
    private static Statement Hear(string sound) => Script.Show(PlaySound($"Play_{sound}"));
}
