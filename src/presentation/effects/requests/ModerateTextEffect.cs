using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Asks whether others may read a text.</summary>
public class ModerateTextEffect : Effect
{
    /// <summary>The scope's name for what judges texts.</summary>
    public const string HandlerKey = "moderate_text_handler";

    public Expression? Moderator, Text;

    /// <summary>They know the answer as "accepted".</summary>
    public List<IExecutable>? Effects;

    public static new readonly StoredMembers<ModerateTextEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "Moderator", effect => ref effect.Moderator },
        { "Text", effect => ref effect.Text },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("ModerateTextEffect.Execute is missing");
}
