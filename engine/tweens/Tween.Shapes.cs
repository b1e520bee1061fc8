using System;
using System.Numerics;
using Manner = Stage.Tweens.ValueMotion.Manner;

namespace Stage.Tweens;

/// <summary>Tweens that take another way than the straight one.</summary>
public readonly partial record struct Tween
{
    /// <summary>Turns to Euler angles.</summary>
    public static Tween Turn<TTarget>(TTarget? target, Property<TTarget, Quaternion> property, Vector3 degrees, float duration,
        TurnMode mode = TurnMode.ShortWay) where TTarget : EngineObject
    {
        return mode switch
        {
            TurnMode.Added => By(target, property, degrees, duration),
            TurnMode.AsWritten => Start(target, property, Manner.To, default, duration, false, (start, share) =>
                Rotation.FromEuler(Vector3.Lerp(Rotation.ToEuler(start.AsQuaternion()), degrees, share)).AsVector4()),
            _ => To(target, property, Rotation.FromEuler(degrees), duration),
        };
    }

    /// <summary>Pushes a property, which swings back and comes to rest exactly where it began.</summary>
    /// <param name="vibrato">How often it swings in a second.</param>
    /// <param name="elasticity">How far it swings to the other side: 0 for not at all, 1 for as far as it was pushed.</param>
    /// <param name="add">Whether it goes on top of other tweens of the property.</param>
    public static Tween Punch<TTarget, TValue>(TTarget? target, Property<TTarget, TValue> property, TValue push, float duration,
        int vibrato = 10, float elasticity = 1, bool snap = false, bool add = false)
        where TTarget : EngineObject where TValue : unmanaged =>
        Swing(target, property, Swings.Punch(Property<TTarget, TValue>.Pack(push), duration, vibrato, elasticity), duration, snap, add);

    /// <inheritdoc cref="Punch{TTarget, TValue}"/>
    public static Tween Punch<TTarget>(TTarget? target, Property<TTarget, Quaternion> property, Vector3 degrees, float duration,
        int vibrato = 10, float elasticity = 1, bool add = false) where TTarget : EngineObject =>
        Swing(target, property, Swings.Punch(new Vector4(degrees, 0), duration, vibrato, elasticity), duration, false, add);

    /// <summary>Shakes a property about the value where it began, and ends there. Every pass repeats the same way.</summary>
    /// <param name="vibrato">How often it changes its direction in a second.</param>
    /// <param name="randomness">How far, in degrees, a direction may lie from the opposite of the one before.</param>
    public static Tween Shake<TTarget, TValue>(TTarget? target, Property<TTarget, TValue> property, float duration, TValue strength,
        int vibrato = 10, float randomness = 90, bool snap = false, bool fadeOut = true)
        where TTarget : EngineObject where TValue : unmanaged =>
        Swing(target, property,
            Swings.Shake(Property<TTarget, TValue>.Pack(strength), duration, vibrato, randomness, fadeOut), duration, snap);

    /// <inheritdoc cref="Shake{TTarget, TValue}"/>
    public static Tween Shake<TTarget>(TTarget? target, Property<TTarget, Quaternion> property, float duration, Vector3 degrees,
        int vibrato = 10, float randomness = 90, bool fadeOut = true) where TTarget : EngineObject =>
        Swing(target, property, Swings.Shake(new Vector4(degrees, 0), duration, vibrato, randomness, fadeOut), duration, false);

    /// <summary>Jumps to a position, up along y, so many times as high as the power says.</summary>
    public static Tween Jump<TTarget, TValue>(
        TTarget? target, Property<TTarget, TValue> property, TValue end, float power, int jumps, float duration, bool snap = false)
        where TTarget : EngineObject where TValue : unmanaged
    {
        Vector4 position = Property<TTarget, TValue>.Pack(end);
        return Start(target, property, Manner.To, default, duration, snap, Fly).With(Ease.Linear);

        Vector4 Fly(Vector4 start, float share)
        {
            float jump = share * Math.Max(jumps, 1), part = jump - MathF.Floor(jump);
            return Vector4.Lerp(start, position, share) + Vector4.UnitY * (4 * power * part * (1 - part));
        }
    }

    /// <summary>Follows points at an even speed, from where the object is.</summary>
    public static Tween Follow<TTarget>(TTarget? target, Property<TTarget, Vector3> property, Vector3[] points, float duration,
        bool smooth = false, PathMode mode = PathMode.Full) where TTarget : EngineObject
    {
        Route? route = null;
        return Start(target, property, Manner.To, default, duration, false, (start, share) =>
        {
            route ??= new Route([start.AsVector3(), .. points], smooth);
            return Keep(start, route.At(share * route.Length), mode);
        });
    }

    /// <summary>Follows a route at an even speed, from its first point on.</summary>
    public static Tween Follow<TTarget>(TTarget? target, Property<TTarget, Vector3> property, Route route, float duration,
        PathMode mode = PathMode.Full) where TTarget : EngineObject =>
        Start(target, property, Manner.To, default, duration, false, (start, share) => Keep(start, route.At(share * route.Length), mode));

    /// <summary>Turns an object to look at a point from where it is when it begins.</summary>
    /// <param name="position">Where it is, in the space of the point.</param>
    /// <param name="axis">The only axis that it turns about.</param>
    /// <param name="up">By default +y.</param>
    public static Tween LookAt<TTarget>(TTarget? target, Property<TTarget, Quaternion> rotation, Property<TTarget, Vector3> position,
        Vector3 point, float duration, TurnAxis axis = TurnAxis.Any, Vector3? up = null) where TTarget : EngineObject
    {
        Quaternion? end = null;
        return Start(target, rotation, Manner.To, default, duration, false, (start, share) =>
        {
            end ??= FindEnd(start.AsQuaternion());
            return Rotation.SlerpUnclamped(start.AsQuaternion(), end.Value, share).AsVector4();
        });

        Quaternion FindEnd(Quaternion start)
        {
            Vector3 way = point - position.Read(target!).AsVector3();
            if (axis != TurnAxis.Any) way[(int)axis - 1] = 0;
            return way == Vector3.Zero ? start : Rotation.Look(way, up ?? Vector3.UnitY);
        }
    }

    /// <summary>Goes evenly through the colours of a gradient.</summary>
    public static Tween Through<TTarget>(TTarget? target, Property<TTarget, Colour> property, Gradient gradient, float duration)
        where TTarget : EngineObject =>
        Start(target, property, Manner.To, default, duration, false, (_, share) => gradient.Evaluate(share).ToVector4()).With(Ease.Linear);

    private static Vector4 Keep(Vector4 start, Vector3 at, PathMode mode) => mode switch
    {
        PathMode.FromAbove => new Vector4(at.X, start.Y, at.Z, 0),
        PathMode.FromTheSide => new Vector4(at.X, at.Y, start.Z, 0),
        _ => new Vector4(at, 0),
    };

    private static Tween Swing(EngineObject? target, Property property, Swings swings, float duration, bool snap, bool add = false) =>
        !(duration <= 0)
            ? Start(target, property, add ? Manner.By : Manner.Around, default, duration, snap, (_, share) => swings.At(share))
                .With(Ease.Linear)
            : default;
}

/// <summary>How a turn gets to its angles.</summary>
public enum TurnMode
{
    ShortWay,
    /// <summary>Each angle goes from what it reads to what is asked for, over whole turns too.</summary>
    AsWritten,
    /// <summary>The angles are added, about the object's own axes.</summary>
    Added,
}

/// <summary>Which coordinates a path moves. The others stay as they are.</summary>
public enum PathMode
{
    Full,
    /// <summary>Over the ground: the height stays.</summary>
    FromAbove,
    /// <summary>The depth stays.</summary>
    FromTheSide,
}

public enum TurnAxis
{
    Any,
    X,
    Y,
    Z,
}
