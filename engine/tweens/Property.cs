using System;
using System.Numerics;

namespace Stage.Tweens;

/// <summary>A value of some class of objects that tweens and clips can move. Every kind of value travels as four floats.</summary>
public abstract class Property(string name, Type target, bool isRotation)
{
    public string Name { get; } = name;

    internal bool IsRotation { get; } = isRotation;

    /// <summary>The scene object itself, or its component that has the property; null where there is none.</summary>
    internal EngineObject? TargetOf(SceneObject owner) => target == typeof(SceneObject) ? owner : owner.Get(target);

    internal abstract Vector4 Read(object target);

    internal abstract void Write(object target, Vector4 value);

    /// <summary>What lies between two values, or beyond them. Rotations take the short way.</summary>
    internal Vector4 Mix(Vector4 from, Vector4 to, float share) => IsRotation
        ? Rotation.SlerpUnclamped(from.AsQuaternion(), to.AsQuaternion(), share).AsVector4()
        : Vector4.Lerp(from, to, share);

    /// <summary>
    /// A value after a change, where an earlier part of that change is in it already. Rotations change by Euler degrees, about the
    /// object's own axes.
    /// </summary>
    internal Vector4 Add(Vector4 value, Vector4 change, Vector4 earlier = default) => IsRotation
        ? (value.AsQuaternion() * Quaternion.Inverse(Turn(earlier)) * Turn(change)).AsVector4()
        : value + (change - earlier);

    private static Quaternion Turn(Vector4 degrees) => Rotation.FromEuler(degrees.AsVector3());
}
