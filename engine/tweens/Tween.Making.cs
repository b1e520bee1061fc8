using System;
using System.Numerics;

namespace Stage.Tweens;

/// <summary>
/// How tweens are made. A dead target gets none: what comes back is inactive and never calls back. Where values snap, they are
/// whole numbers all the way.
/// </summary>
public readonly partial record struct Tween
{
    /// <summary>Moves a property to a value. Rotations take the short way.</summary>
    public static Tween To<TTarget, TValue>(
        TTarget? target, Property<TTarget, TValue> property, TValue end, float duration, bool snap = false)
        where TTarget : EngineObject where TValue : unmanaged =>
        Start(target, property, ValueMotion.Manner.To, Property<TTarget, TValue>.Pack(end), duration, snap);

    /// <summary>Moves what two functions read and write: a number, a vector, a colour, a rotation.</summary>
    public static Tween To<T>(Func<T> get, Action<T> set, T end, float duration, bool snap = false) where T : unmanaged =>
        To(new Accessor<T>(get, set), end, duration, snap);

    /// <summary>Moves a value through functions that are kept, for code that moves the same one again and again.</summary>
    internal static Tween To<T>(Accessor<T> value, T end, float duration, bool snap = false) where T : unmanaged =>
        Start(value, Accessor<T>.Value, ValueMotion.Manner.To, Property<Accessor<T>, T>.Pack(end), duration, snap);

    /// <summary>Changes a property by so much. Tweens that do this at the same time add up.</summary>
    public static Tween By<TTarget, TValue>(
        TTarget? target, Property<TTarget, TValue> property, TValue change, float duration, bool snap = false)
        where TTarget : EngineObject where TValue : unmanaged =>
        Start(target, property, ValueMotion.Manner.By, Property<TTarget, TValue>.Pack(change), duration, snap);

    /// <summary>Turns by Euler degrees, about the object's own axes.</summary>
    public static Tween By<TTarget>(TTarget? target, Property<TTarget, Quaternion> property, Vector3 degrees, float duration)
        where TTarget : EngineObject =>
        Start(target, property, ValueMotion.Manner.By, new Vector4(degrees, 0), duration);

    /// <summary>Changes a property by what leads to a value now, so that several such tweens mix.</summary>
    public static Tween Blend<TTarget, TValue>(TTarget? target, Property<TTarget, TValue> property, TValue end, float duration)
        where TTarget : EngineObject where TValue : unmanaged =>
        Start(target, property, ValueMotion.Manner.Blend, Property<TTarget, TValue>.Pack(end), duration);

    /// <summary>Calls after some time. Killing it is calling it off.</summary>
    public static Tween Call(float delay, Action action) => Play(SequenceMotion.Get()).After(delay).WhenCompleted(action);

    internal static void Warn(string text)
    {
        if (Log != TweenLog.ErrorsOnly) Stage.Log.Warning(text);
    }

    private static Tween Start(object? target, Property property, ValueMotion.Manner manner, Vector4 end, float duration,
        bool snap = false, ValueMotion.Course? course = null)
    {
        if (target is null or EngineObject { IsAlive: false })
        {
            if (Log == TweenLog.Verbose) Stage.Log.Info($"There is nothing left whose '{property.Name}' could move.");
            return default;
        }

        ValueMotion motion = ValueMotion.Get(target, property, manner, end, course, snap);
        motion.Length = Seconds(duration);
        return Play(motion);
    }

    private static Tween Play(Motion motion)
    {
        Engine.Current.Tweens.Add(motion);
        return new Tween(motion);
    }
}
