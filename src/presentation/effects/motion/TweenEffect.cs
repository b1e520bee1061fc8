using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Eases = CV.Core.Easing.Ease;

namespace CV.Praxel;

/// <summary>Moves a value to another one in the course of time.</summary>
public class TweenEffect : Effect
{
    public Expression? Value, From, To;

    /// <summary>What leads from the start to the target, where that isn't given. The first of them counts.</summary>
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

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("TweenEffect.Execute is missing");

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
