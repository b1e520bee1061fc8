using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Ossia;
using Stage;

namespace CV.Tolliver;

/// <summary>Lets effects run when an object is touched. They stay with its touch handler until another effect resets them.</summary>
public class OnTouchInputEffect : Effect
{
    /// <summary>The touch handler.</summary>
    public Expression? Target;

    /// <summary>Whether the effects that were there go, for each event that doesn't say it itself.</summary>
    public Expression? Reset;

    /// <summary>Run with the "touch".</summary>
    public List<Effect>? OnTouchBegan;

    /// <summary>Run with the "duration" in seconds.</summary>
    public List<Effect>? OnTouchEnded;

    public List<Effect>? OnTap, OnDoubleTap, OnLongTap;
    public Expression? ResetTouchBegan, ResetTouchEnded, ResetTap, ResetDoubleTap, ResetLongTap;

    public static new readonly StoredMembers<OnTouchInputEffect> Stored = new(Effect.Stored)
    {
        { "OnDoubleTap", effect => ref effect.OnDoubleTap },
        { "OnLongTap", effect => ref effect.OnLongTap },
        { "OnTap", effect => ref effect.OnTap },
        { "OnTouchBegan", effect => ref effect.OnTouchBegan },
        { "OnTouchEnded", effect => ref effect.OnTouchEnded },
        { "Reset", effect => ref effect.Reset },
        { "ResetDoubleTap", effect => ref effect.ResetDoubleTap },
        { "ResetLongTap", effect => ref effect.ResetLongTap },
        { "ResetTap", effect => ref effect.ResetTap },
        { "ResetTouchBegan", effect => ref effect.ResetTouchBegan },
        { "ResetTouchEnded", effect => ref effect.ResetTouchEnded },
        { "Target", effect => ref effect.Target },
    };

    protected override StoredMembers Members => Stored;

    public static void AddListener(SceneEvent source, bool reset, List<Effect>? effects, IScriptInspectable? context)
    {
        if (reset) source.RemoveAll();
        if (effects is not null) source.Add(() => effects.QueueAll(context = context.WhenLate()));
    }

    /// <param name="param">The name under which the effects find the event's value.</param>
    public static void AddListener<T>(SceneEvent<T> source, bool reset, List<Effect>? effects, IScriptInspectable? context, string param)
    {
        if (reset) source.RemoveAll();
        if (effects is not null) source.Add(value => effects.QueueAll((context = context.WhenLate()).With(param, value)));
    }

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (Target?.Evaluate<TouchHandler?>(context) is not { IsAlive: true } handler)
        {
            if (Target is OptionalExpression) return;
            throw new InvalidOperationException($"Unable to find target ({Target})");
        }

        bool reset = Reset?.Evaluate<bool>(context) ?? false;
        AddListener(handler.OnTouchBegan, ResetTouchBegan?.Evaluate<bool>(context) ?? reset, OnTouchBegan, context, "touch");
        AddListener(handler.OnTouchEnded, ResetTouchEnded?.Evaluate<bool>(context) ?? reset, OnTouchEnded, context, "duration");
        AddListener(handler.OnTap, ResetTap?.Evaluate<bool>(context) ?? reset, OnTap, context);
        AddListener(handler.OnDoubleTap, ResetDoubleTap?.Evaluate<bool>(context) ?? reset, OnDoubleTap, context);
        AddListener(handler.OnLongTap, ResetLongTap?.Evaluate<bool>(context) ?? reset, OnLongTap, context);
    }
}
