using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Content.Dialogue;
using static Lyrra.Content.Effects;
using static Lyrra.Content.Terms;

namespace Lyrra.Content.Stories;

/// <remarks>What is heard. The bank and its files are in <c>content/marrowfen/sounds</c>, what makes them in <c>content/composing</c>.</remarks>
internal sealed partial class Marrowfen
{
    private const string Murmur = "murmur";

    /// <summary>Each speaker murmurs while the line is written.</summary>
    private static ProtoEffectHandlers Murmurs => new()
    {
        DefaultScope = Name("global"),
        EventHandlers = new()
        {
            ["line_begins"] = new()
            {
                Effects = [Serial(StopMurmur, If(Company.Speaker.Infix("in", List([.. Company.People.Select(static person => (Term)person.Name)])),
                    then: [PlaySound("Murmur_" + Company.Speaker, id: Murmur)]))],
            },
            ["conversation_text_shown"] = new() { Effects = [StopMurmur] },
        },
    };

    private static Effect StopMurmur => new StopSoundEffect { ID = (Term)Murmur, FadeDuration = (Term)90 };

    /// <summary>A sound as the next line begins, by its name in the bank.</summary>
    private static Statement Hear(string sound) => Script.Show(PlaySound($"Play_{sound}"));
}
