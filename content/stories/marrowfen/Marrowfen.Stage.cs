using CV.Core;
using CV.Ivra;
using static Lyrra.Content.Effects;

namespace Lyrra.Content.Stories;

/// <remarks>Where it plays.</remarks>
internal sealed partial class Marrowfen
{
    private static ProtoScriptedObject Stage => new()
    {
        Name = "stage",
        ScriptName = "stage",
        Values = new()
        {
            Values = new()
            {
                ["set"] = new ProtoVarValue { Value = (Term)"" },
                ["music"] = new ProtoVarValue { Value = (Term)"" },
                ["weather"] = new ProtoVarValue { Value = (Term)"" },
                ["speaker"] = new ProtoVarValue { Value = (Term)"" },
            },
        },
    };

    /// <summary>Runs before each line, and holds it until the stage is ready.</summary>
    private static ProtoEffect Prepare => Block(Wait());
}
