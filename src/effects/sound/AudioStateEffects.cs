using CV.Core;
using CV.Engine;
using CV.Ivra;
using Stage;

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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        CVAudioManager.SetSwitch(Name.EvaluateAs(context, "") ?? "", Value.EvaluateAs(context, "") ?? "");
    }
}

/// <summary>Lets sounds follow a value until the episode ends.</summary>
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

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        string key = GameSyncKey.EvaluateAs(context, "") ?? "";
        if (CVAudioManager.BindableAudioGameSync.IsRegistered(key)) return;
        if (GameSyncValue.EvaluateAs<IBindableValue>(context) is not { } value) return;
        // The object whose script this is may go earlier: the music of the story still follows.
        CallbackToken? end = UXManager.EpisodeOf(context)?.Bindings;
        _ = new CVAudioManager.BindableAudioGameSync(key, value, Target.EvaluateAs<SceneObject>(context), end);
    }
}
