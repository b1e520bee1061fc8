using Lyrra.Content.Dialogue;
using static Lyrra.Content.Effects;

namespace Lyrra.Content.Stories;

/// <remarks>What is heard. The sounds themselves are in <c>content/marrowfen/sounds</c>.</remarks>
internal sealed partial class Marrowfen
{
    /// <summary>A sound as the next line begins: gurgle, crash, steps, squelch.</summary>
    private static Statement Hear(string sound) => Script.Show(PlaySound($"Play_{sound}"));
}
