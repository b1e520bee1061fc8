using CV.Core;
using CV.Engine;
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        string? name = Name.EvaluateAs<string>(context);
        if (name is "" || name is null && Name is OptionalExpression) return;
        if (name is not null) CVAudioManager.SetMusic(name);
        // Nothing isn't silence, which would last in all stories.
        if (Volume?.EvaluateAs<FixedPointNumber?>(context, FixedPointNumber.One) is { } volume)
            CVAudioManager.SetMusicVolume((float)volume);
    }
}

/// <summary>Ends the music.</summary>
public class StopMusicEffect : Effect
{
    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        CVAudioManager.StopMusic();
    }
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        CVAudioManager.SetAmbience(Name.EvaluateAs(context, "") ?? "");
    }
}

/// <summary>Ends the sounds of the surroundings.</summary>
public class StopAmbientEffect : Effect
{
    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        CVAudioManager.StopAmbience();
    }
}
