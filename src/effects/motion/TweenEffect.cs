using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using CV.Core;
using CV.Ivra;
using Eases = CV.Core.Easing.Ease;

namespace CV.Praxel;

/// <summary>Moves a value to another one in the course of time.</summary>
public partial class TweenEffect : Effect
{
    public Expression? Value, From, To;

    /// <summary>
    /// The difference or factor that leads from the start to the target, where that isn't given. The first of them counts.
    /// </summary>
    public Expression? Add, Sub, Mul, Div;

    public Expression? Duration;

    /// <summary>In units a second, where no duration is given.</summary>
    public Expression? Speed;

    /// <summary>One of the names in <see cref="EaseContext"/>, or a function.</summary>
    public Expression? Ease;

    /// <summary>Gives the value between start and target, in place of "lerp".</summary>
    public Expression? Func;

    public Expression? TaskManager, TimeProvider, RealTime;

    /// <summary>The number of passes, or true for a tween without an end.</summary>
    public Expression? Loop;

    /// <summary>Each second pass runs backwards.</summary>
    public Expression? Bounce;

    public Expression? TweenID;

    /// <summary>The target is looked up in each frame.</summary>
    public bool Dynamic;

    /// <summary>A tween that is cancelled jumps to its end.</summary>
    public Expression? CompleteOnCancel;

    /// <summary>Run after each step.</summary>
    public List<Effect>? UpdateEffects;

    public bool Log;
    public Expression? CancelToken;

    /// <summary>The functions behind "lerp" that move numbers evenly.</summary>
    private static readonly MethodInfo[] _lerps =
        [((Delegate)ScriptFunctions.Lerp).Method, typeof(UXManager).GetMethod(nameof(UXManager.Lerp))!];

    private static readonly Lazy<IScriptInspectable> _easeContext = new(BuildEaseContext);

    /// <summary>The names of the eases: "linear", and "in", "out" and "inout" of each family.</summary>
    public static IScriptInspectable EaseContext => _easeContext.Value;

    public static new readonly StoredMembers<TweenEffect> Stored = new(Effect.Stored)
    {
        { "Add", effect => ref effect.Add },
        { "Bounce", effect => ref effect.Bounce },
        { "CancelToken", effect => ref effect.CancelToken },
        { "CompleteOnCancel", effect => ref effect.CompleteOnCancel },
        { "Div", effect => ref effect.Div },
        { "Duration", effect => ref effect.Duration },
        { "Dynamic", effect => ref effect.Dynamic },
        { "Ease", effect => ref effect.Ease },
        { "From", effect => ref effect.From },
        { "Func", effect => ref effect.Func },
        { "Log", effect => ref effect.Log },
        { "Loop", effect => ref effect.Loop },
        { "Mul", effect => ref effect.Mul },
        { "RealTime", effect => ref effect.RealTime },
        { "Speed", effect => ref effect.Speed },
        { "Sub", effect => ref effect.Sub },
        { "TaskManager", effect => ref effect.TaskManager },
        { "TimeProvider", effect => ref effect.TimeProvider },
        { "To", effect => ref effect.To },
        { "TweenID", effect => ref effect.TweenID },
        { "UpdateEffects", effect => ref effect.UpdateEffects },
        { "Value", effect => ref effect.Value },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        ITaskManager taskManager = this.FindTaskManager(TaskManager is null ? context : null, TaskManager?.Evaluate<ITaskManager?>(context));
        ITimeProvider time = this.FindTimeProvider(context, TimeProvider?.Evaluate<ITimeProvider?>(context), taskManager);
        string? id = TweenID?.Evaluate<string?>(context);
        if (FindValue(context, out IModifiedValue? modified) is not { } value) return;
        object from = (From is null ? value.Get() : From.Evaluate(context)).UnwrapGettable()
            ?? throw new InvalidOperationException("Unable to tween from null");
        bool isDynamic = Dynamic && To is not null;
        object to = (isDynamic ? To : FindTarget(context, from)) ?? throw new InvalidOperationException("Unable to tween to null");
        TimeSpan duration = Duration?.Evaluate<TimeSpan>(context) ?? (Speed is null ? TimeSpan.Zero : FindDuration(context, from, TargetNow()));
        modified?.Modifiers.Replace(new ValueModifier(ValueModifier.Ops.Set, value, this));
        if (duration <= TimeSpan.Zero)
        {
            value.Set(TargetNow());
            TweenTask.RunEffects(UpdateEffects, context, value, Boxed.Of(1L));
            return;
        }

        TweenTask task = TweenTask.Get(this, time);
        (task.Context, task.Value, task.From, task.To, task.Dynamic) = (context, value, from, to, isDynamic);
        (task.Duration, task.Ease, task.MaxT) = (duration, FindEase(context), CountPasses(context));
        task.RealTime = RealTime?.Evaluate<bool>(context) ?? false;
        task.Bounce = Bounce?.Evaluate<bool>(context) ?? false;
        task.CompleteOnCancel = CompleteOnCancel?.Evaluate<bool>(context) ?? false;
        (task.UpdateEffects, task.Log) = (UpdateEffects, Log);
        IScriptInvokable? function = ScriptConvert.ConvertOrDefault<IScriptInvokable>(Func?.Evaluate(context))
            ?? context.ScriptGet("lerp") as IScriptInvokable;
        task.Func = (start, target, share) => function!.Invoke(start, target, share);
        if (function is ScriptFunction { Info: { } info } && _lerps.Contains(info)) task.MoveNumber();
        if (task.MaxT == double.MaxValue) task.Awaits = Awaited.Stop;
        taskManager.Run(task, context, id, CancelToken?.Evaluate<CallbackToken?>(context));
        if (Log) Stage.Log.Info($"TWEEN EFFECT VALUES: {TweenTask.Describe(value)}\n{new string(' ', 49)}TO: {TweenTask.Describe(to)}");

        object? TargetNow() => isDynamic ? To!.Evaluate(context).UnwrapGettable() : to;
    }

    /// <summary>A value that is only modified gets another one to follow, which is moved in its place.</summary>
    private IValue? FindValue(IScriptInspectable? context, out IModifiedValue? modified)
    {
        modified = null;
        if (Value is null || !Value.TryFind(context, out object? found)) return null;
        IValue? value = ScriptConvert.ConvertOrDefault<IValue>(found);
        if (value is null)
        {
            modified = ScriptConvert.ConvertOrDefault<IModifiedValue>(found);
            if (modified is not null) value = VarValue.Create(modified.Get(), modified.Scope);
            else if (Value is OptionalExpression) return null;
            else throw new InvalidOperationException($"{Value} ({ScriptFunctions.Print(found)})is not tweenable");
        }
        string? scope = (value as IScoped)?.Scope, own = context.ScriptGetOrDefault<string>("value_scope");
        if (string.IsNullOrEmpty(scope) || scope == own) return value;
        throw new InvalidOperationException($"Attempting to tween a value ({Value}) with scope ({scope}) with a tween effect in scope ({own})");
    }

    private object? FindTarget(IScriptInspectable? context, object from)
    {
        object? target = To is not null ? To.Evaluate(context)
            : Add is not null ? ScriptFunctions.Add(from, Add.Evaluate(context))
            : Sub is not null ? ScriptFunctions.Sub(from, Sub.Evaluate(context))
            : Mul is not null ? ScriptFunctions.Mul(from, Mul.Evaluate(context))
            : Div is not null ? ScriptFunctions.Div(from, Div.Evaluate(context))
            : null;
        return target.UnwrapGettable();
    }

    private TimeSpan FindDuration(IScriptInspectable? context, object from, object? to)
    {
        object? distance = ScriptFunctions.Sub(to, from);
        object? length = distance.IsNumeric() ? distance : distance.ScriptGet("magnitude");
        if (!length.IsNumeric()) throw new InvalidOperationException($"Speed is not supported on {distance.GetTypeDeclarationName(false)}");
        FixedPointNumber way = FixedPointNumber.Abs(ScriptConvert.Convert<FixedPointNumber>(length));
        return way == FixedPointNumber.Zero ? TimeSpan.Zero : (way / Speed!.Evaluate<FixedPointNumber>(context)).ToTimeSpan();
    }

    private Func<double, double> FindEase(IScriptInspectable? context)
    {
        object? ease = Ease?.Evaluate(Context.Create(EaseContext, context));
        if (ScriptConvert.ConvertOrDefault<Func<double, double>>(ease) is { } curve) return curve;
        return ScriptConvert.ConvertOrDefault<IScriptInvokable>(ease) is { } function ? share => function.InvokeAs<double>(share) : Eases.Linear;
    }

    private double CountPasses(IScriptInspectable? context)
    {
        object? loop = Loop?.Evaluate(context).UnwrapGettable();
        return loop is true ? double.MaxValue : loop.IsNumeric() ? ScriptConvert.Convert<double>(loop) : 1;
    }

    private static Context BuildEaseContext()
    {
        Dictionary<string, object?> exponential = Family(Eases.Exponential.In, Eases.Exponential.Out, Eases.Exponential.InOut);
        exponential["outin"] = (Func<double, double>)Eases.Exponential.OutIn;
        return Context.Create(new Dictionary<string, object?>
        {
            ["linear"] = (Func<double, double>)Eases.Linear,
            ["quadratic"] = Family(Eases.Quadratic.In, Eases.Quadratic.Out, Eases.Quadratic.InOut),
            ["cubic"] = Family(Eases.Cubic.In, Eases.Cubic.Out, Eases.Cubic.InOut),
            ["quartic"] = Family(Eases.Quartic.In, Eases.Quartic.Out, Eases.Quartic.InOut),
            ["quintic"] = Family(Eases.Quintic.In, Eases.Quintic.Out, Eases.Quintic.InOut),
            ["exponential"] = exponential,
            ["circle"] = Family(Eases.Circle.In, Eases.Circle.Out, Eases.Circle.InOut),
            ["sine"] = Family(Eases.Sine.In, Eases.Sine.Out, Eases.Sine.InOut),
            ["elastic"] = Family(Eases.Elastic.In(0.3, 4), Eases.Elastic.Out(0.3, 4), Eases.Elastic.InOut(0.3, 4)),
            ["bounce"] = Family(Eases.Bounce.In, Eases.Bounce.Out, Eases.Bounce.InOut),
            ["back"] = Family(Eases.Back.In, Eases.Back.Out, Eases.Back.InOut),
        });
    }

    private static Dictionary<string, object?> Family(Func<double, double> @in, Func<double, double> @out, Func<double, double> inOut) =>
        new() { ["in"] = @in, ["out"] = @out, ["inout"] = inOut };
}
