using System.Collections.Generic;
using CV.Core;
using CV.Engine;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Plays a sound.</summary>
public class PlaySoundEffect : Effect
{
    /// <summary>The name under which a scope has the handler of its sounds.</summary>
    public const string HandlerKey = "play_sound_handler";

    public Expression? Handler;

    /// <summary>Names the sound for those who stop it.</summary>
    public Expression? ID;

    public Expression? Name, TaskManager;

    /// <summary>The caller waits for the end of the sound.</summary>
    public bool Wait;

    /// <summary>Run when the sound is over.</summary>
    public List<IExecutable>? InnerEffects;

    public static new readonly StoredMembers<PlaySoundEffect> Stored = new(Effect.Stored)
    {
        { "Handler", effect => ref effect.Handler },
        { "ID", effect => ref effect.ID },
        { "InnerEffects", effect => ref effect.InnerEffects },
        { "Name", effect => ref effect.Name },
        { "TaskManager", effect => ref effect.TaskManager },
        { "Wait", effect => ref effect.Wait },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        string? name = Name.EvaluateAs<string>(context);
        if (name is "" || name is null && Name is OptionalExpression) return;
        SoundEffectHandler? handler =
            Handler?.Evaluate<SoundEffectHandler?>(context) ?? context.ScriptGetOrDefault<SoundEffectHandler>(HandlerKey);
        if (handler is null) return;
        ITaskManager? taskManager = Wait ? TaskManager.EvaluateAs<ITaskManager>(context) ?? context.TaskManager() : null;
        Hold.Wait(taskManager, hold =>
        {
            uint playing = handler.PlaySound(ID.EvaluateAs<string>(context), name, () =>
            {
                // An effect that was cancelled meanwhile has no queue any more.
                if (hold.IsOver) return;
                InnerEffects.QueueAll(context.WhenLate());
                hold.Release();
            });
            if (hold.IsHeld && CVAudioManager.IsEndless(playing)) hold.Await(Awaited.Stop);
        }, this);
    }
}

/// <summary>Stops the sounds of an id, or all that have one.</summary>
public class StopSoundEffect : Effect
{
    public Expression? Handler, ID;

    /// <summary>In milliseconds.</summary>
    public Expression? FadeDuration;

    public static new readonly StoredMembers<StopSoundEffect> Stored = new(Effect.Stored)
    {
        { "FadeDuration", effect => ref effect.FadeDuration },
        { "Handler", effect => ref effect.Handler },
        { "ID", effect => ref effect.ID },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Handler.FindOrGet<SoundEffectHandler>(context, PlaySoundEffect.HandlerKey)
            ?.StopSound(ID.EvaluateAs<string>(context), FadeDuration.EvaluateAs<int>(context));
    }
}
