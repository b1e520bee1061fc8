using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Asks whether others may read a text.</summary>
public class ModerateTextEffect : Effect
{
    /// <summary>The name under which a scope has the moderator of its texts.</summary>
    public const string HandlerKey = "moderate_text_handler";

    public Expression? Moderator, Text;

    /// <summary>Effects that know the answer as "accepted".</summary>
    public List<IExecutable>? Effects;

    public static new readonly StoredMembers<ModerateTextEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "Moderator", effect => ref effect.Moderator },
        { "Text", effect => ref effect.Text },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ITextModerator moderator = Moderator.EvaluateOrGet<ITextModerator?>(context, HandlerKey)
            ?? throw new InvalidOperationException("Unable to find ITextModerator");
        string? text = Text?.Evaluate<string?>(context);
        ServerQuestion.Ask<bool>(
            context, this, answer => moderator.ModerateText(text, answer), static () => { },
            isAccepted => Effects.QueueAll(context.With("accepted", Boxed.Of(isAccepted))));
    }
}

/// <summary>Judges texts that others are to read.</summary>
public interface ITextModerator
{
    /// <param name="callback">Gets whether the text is accepted.</param>
    void ModerateText(string? text, Action<bool>? callback);
}
