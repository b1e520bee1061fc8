using CV.Core;
using CV.Ivra;
using Lyrra.Content.Dialogue;
using static Lyrra.Content.Effects;
using static Lyrra.Content.Terms;

namespace Lyrra.Content.Stories;

/// <remarks>Who plays. The script changes their values, and one view, the same for all, shows them.</remarks>
internal sealed partial class Marrowfen
{
    private static readonly Person
        Brack = new("brack", "Mrs. Brack", Sim["roots"][1]), Pim = new("pim", "Pim", Sim["roots"][2]),
        Ferrant = new("ferrant", "Mr. Ferrant", Sim["roots"][3]), Glass = new("glass", "The Glass", Sim["roots"][4]);

    private static ProtoScriptedObject Player(Person person) => new()
    {
        Name = person.Name,
        ScriptName = "player",
        Values = new()
        {
            Values = new()
            {
                // 1 to 5 from left to right, 0 in the wings.
                ["seat"] = new ProtoIntValue(),
                ["mood"] = new ProtoVarValue { Value = (Term)"calm" },
                ["clothes"] = new ProtoListValue(),
            },
        },
    };

    /// <summary>Called with "who" and "gesture". Their view hears it.</summary>
    private static ProtoEffect MakeGesture => Block(Event("gesture", scope: Name("who"), parameters: ("gesture", Name("gesture"))));
}
