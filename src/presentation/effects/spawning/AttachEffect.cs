using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Hangs an object on another one.</summary>
public class AttachEffect : Effect
{
    public Expression? Target, To;

    /// <summary>The object takes over where the other one is, how it is turned and how large it is.</summary>
    public bool Snap;

    public bool SnapPosition, SnapRotation, SnapScale;

    public static new readonly StoredMembers<AttachEffect> Stored = new(Effect.Stored)
    {
        { "Snap", effect => ref effect.Snap },
        { "SnapPosition", effect => ref effect.SnapPosition },
        { "SnapRotation", effect => ref effect.SnapRotation },
        { "SnapScale", effect => ref effect.SnapScale },
        { "Target", effect => ref effect.Target },
        { "To", effect => ref effect.To },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("AttachEffect.Execute is missing");
}

/// <summary>Takes an object off the one that it hangs on.</summary>
public class DetachEffect : Effect
{
    public Expression? Target;

    public static new readonly StoredMembers<DetachEffect> Stored = new(Effect.Stored)
    {
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("DetachEffect.Execute is missing");
}
