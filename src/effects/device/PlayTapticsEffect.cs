/*
 * Evaluates HapticType in the scope of the call and hands the result to TapticsManager, once per
 * execution.
 */
using CV.Core;
using CV.Ivra;
using CV.Praxel;

namespace Corvane.Kelvar;

/// <summary>Lets the device vibrate.</summary>
public class PlayTapticsEffect : Effect
{
    public Expression? HapticType;

    public static new readonly StoredMembers<PlayTapticsEffect> Stored = new(Effect.Stored)
    {
        { "HapticType", effect => ref effect.HapticType },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        // The fallback is for an effect without an expression: it then plays MediumImpact.
        TapticsManager.Haptic(HapticType?.Evaluate<HapticTypes>(context) ?? HapticTypes.MediumImpact);
    }
}
