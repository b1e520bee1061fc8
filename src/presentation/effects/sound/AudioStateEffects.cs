using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Chooses between the versions of a group of sounds.</summary>
public class SetAudioSwitchEffect : Effect
{
    /// <summary>Names the group.</summary>
    public Expression? Name;

    public Expression? Value;

    public static new readonly StoredMembers<SetAudioSwitchEffect> Stored = new(Effect.Stored)
    {
        { "Name", effect => ref effect.Name },
        { "Value", effect => ref effect.Value },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("SetAudioSwitchEffect.Execute is missing");
}

/// <summary>Lets sounds follow a value.</summary>
public class SetAudioGameSyncEffect : Effect
{
    public Expression? GameSyncKey, GameSyncValue;

    /// <summary>The object whose sounds follow, if not all.</summary>
    public Expression? Target;

    public static new readonly StoredMembers<SetAudioGameSyncEffect> Stored = new(Effect.Stored)
    {
        { "GameSyncKey", effect => ref effect.GameSyncKey },
        { "GameSyncValue", effect => ref effect.GameSyncValue },
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("SetAudioGameSyncEffect.Execute is missing");
}
