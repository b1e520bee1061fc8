using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Starts particles.</summary>
public class StartFXEffect : Effect
{
    /// <summary>The name under which a scope has the handler of its particles.</summary>
    public const string HandlerKey = "fx_handler";

    public Expression? Target, ID;

    /// <summary>Looked up in the map of effects, where there is no path.</summary>
    public string? Name;

    public Expression? Path, FxMap;

    /// <summary>The part of the object where the particles start.</summary>
    public Expression? Attach;

    /// <summary>Where they start, in place of a part of the object.</summary>
    public Expression? Position;

    public Expression? Rotation;

    /// <summary>Whether the particles go on for ever; by default as the template has it.</summary>
    public Expression? Loop;

    public Expression? Duration;

    /// <summary>Stops the particles.</summary>
    public Expression? Token;

    /// <summary>Only kept: nothing here depends on it.</summary>
    public Expression? TaskManager;

    /// <summary>The caller waits for the end of the particles.</summary>
    public bool Wait = true;

    /// <summary>The particles follow the part of the object where they started.</summary>
    public bool Child = true;

    public Expression? RotateToTarget, ScaleToTarget, UseGenericScale;

    /// <summary>Effects that know the object of the particles as "fx".</summary>
    public List<Effect>? Effects;

    public static new readonly StoredMembers<StartFXEffect> Stored = new(Effect.Stored)
    {
        { "Attach", effect => ref effect.Attach },
        { "Child", effect => ref effect.Child, true },
        { "Duration", effect => ref effect.Duration },
        { "Effects", effect => ref effect.Effects },
        { "FxMap", effect => ref effect.FxMap },
        { "ID", effect => ref effect.ID },
        { "Loop", effect => ref effect.Loop },
        { "Name", effect => ref effect.Name },
        { "Path", effect => ref effect.Path },
        { "Position", effect => ref effect.Position },
        { "RotateToTarget", effect => ref effect.RotateToTarget },
        { "Rotation", effect => ref effect.Rotation },
        { "ScaleToTarget", effect => ref effect.ScaleToTarget },
        { "Target", effect => ref effect.Target },
        { "TaskManager", effect => ref effect.TaskManager },
        { "Token", effect => ref effect.Token },
        { "UseGenericScale", effect => ref effect.UseGenericScale },
        { "Wait", effect => ref effect.Wait, true },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        string? path = FindPath(context);
        if (string.IsNullOrEmpty(path)) return;
        if ((Target.EvaluateAs<FXEffect.Handler>(context) ?? context.ScriptGet(HandlerKey) as FXEffect.Handler) is not { } handler)
        {
            Effects.ExecuteAll(context.With("fx", null));
            return;
        }

        string? id = ID.EvaluateAs<string>(context);
        FXEffect.FXDescriptor fx = Describe(context);
        if (Position is null) handler.StartFX(id, path, Attach.EvaluateAs<string>(context), Child, fx);
        else handler.StartFX(id, path, Position.EvaluateAs<FVector3>(context), fx);
    }

    private string? FindPath(IScriptInspectable? context)
    {
        if (Path is not null || string.IsNullOrEmpty(Name)) return Path.EvaluateAs<string>(context);
        return (FxMap.EvaluateAs<Dictionary<string, string>>(context)
            ?? context.ScriptGet("this").ScriptGet("proto").ScriptGetOrDefault<Dictionary<string, string>>("fx"))?.GetValueOrDefault(Name);
    }

    private FXEffect.FXDescriptor Describe(IScriptInspectable? context) => new()
    {
        Loop = Loop is null ? FXEffect.Loop.Default : Loop.EvaluateAs<bool>(context) ? FXEffect.Loop.True : FXEffect.Loop.False,
        Duration = Duration?.Evaluate<TimeSpan>(context) ?? TimeSpan.Zero,
        Rotation = Rotation?.Evaluate<FVector3>(context),
        StopToken = Token?.Evaluate<CallbackToken?>(context),
        TaskManager = Wait ? context.TaskManager() : context.AsyncTaskManager(),
        Rate = context.ScriptGet("time_provider") is ScaledTimeProvider clock ? new ClockRate(clock) : null,
        RotateToTarget = RotateToTarget?.Evaluate<bool>(context) ?? true,
        ScaleToTarget = ScaleToTarget?.Evaluate<bool>(context) ?? false,
        UseGenericScale = UseGenericScale?.Evaluate<bool>(context) ?? false,
        Callback = Effects is null ? null : fx => Effects.ExecuteAll(context.WhenLate().With("fx", fx)),
    };

    /// <summary>How fast the clock goes with all those that it depends on.</summary>
    private sealed class ClockRate(ScaledTimeProvider clock) : IBindable<FixedPointNumber>
    {
        public WeakEvent OnChange { get => clock.OnChange; set => clock.OnChange = value; }

        public FixedPointNumber Get() => clock.GlobalRate;

        object IGettable.Get() => Get();

        public void AddDependency(IBindable? value) => clock.AddDependency(value);

        public void RemoveDependency(IBindable? value) => clock.RemoveDependency(value);
    }
}

/// <summary>Stops the particles of an id, or all of an object.</summary>
public class StopFXEffect : Effect
{
    public Expression? Target, ID;

    /// <summary>The particles vanish at once.</summary>
    public Expression? Kill;

    public static new readonly StoredMembers<StopFXEffect> Stored = new(Effect.Stored)
    {
        { "ID", effect => ref effect.ID },
        { "Kill", effect => ref effect.Kill },
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        Target.FindOrGet<FXEffect.Handler>(context, StartFXEffect.HandlerKey)
            ?.StopFX(ID.EvaluateAs<string>(context), Kill.EvaluateAs<bool>(context));
    }
}
