using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Changes the music.</summary>
public class PlayMusicEffect : Effect
{
    public Expression? Name;

    /// <summary>Changes the volume that the player has set.</summary>
    public Expression? Volume;

    public static new readonly StoredMembers<PlayMusicEffect> Stored = new(Effect.Stored)
    {
        { "Name", effect => ref effect.Name },
        { "Volume", effect => ref effect.Volume },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("PlayMusicEffect.Execute is missing");
}

/// <summary>Ends the music.</summary>
public class StopMusicEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("StopMusicEffect.Execute is missing");
}

/// <summary>Changes the sounds of the surroundings.</summary>
public class PlayAmbientEffect : Effect
{
    public Expression? Name;

    public static new readonly StoredMembers<PlayAmbientEffect> Stored = new(Effect.Stored)
    {
        { "Name", effect => ref effect.Name },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("PlayAmbientEffect.Execute is missing");
}

/// <summary>Ends the sounds of the surroundings.</summary>
public class StopAmbientEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("StopAmbientEffect.Execute is missing");
}
