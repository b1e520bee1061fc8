using System;
using System.Numerics;
using System.Runtime.CompilerServices;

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

    /// <summary>A value between two others, or beyond them. Rotations take the short way.</summary>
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

/// <summary>A property whose values are floats, or structs of up to four of them.</summary>
public sealed class Property<TTarget, TValue> : Property
    where TTarget : class
    where TValue : unmanaged
{
    private readonly Func<TTarget, TValue> _get;
    private readonly Action<TTarget, TValue> _set;
    private readonly Property<TTarget, float>?[] _parts = new Property<TTarget, float>?[4];

    /// <summary>Makes a property, named after the member that holds it.</summary>
    public Property(Func<TTarget, TValue> get, Action<TTarget, TValue> set, [CallerMemberName] string name = "")
        : base(name, typeof(TTarget), typeof(TValue) == typeof(Quaternion))
    {
        if (!IsFloats) throw new NotSupportedException($"'{name}' can't be moved: a {typeof(TValue).Name} isn't made of floats.");
        (_get, _set) = (get, set);
    }

    public Property<TTarget, float> X => Part(0);

    public Property<TTarget, float> Y => Part(1);

    public Property<TTarget, float> Z => Part(2);

    /// <summary>The opacity of a colour.</summary>
    public Property<TTarget, float> Alpha => Part(3);

    internal override Vector4 Read(object target) => Pack(_get(Unsafe.As<TTarget>(target)));

    internal override void Write(object target, Vector4 value) => _set(Unsafe.As<TTarget>(target), Unpack(value));

    internal static unsafe Vector4 Pack(TValue value)
    {
        Vector4 packed = default;
        *(TValue*)&packed = value;
        return packed;
    }

    private static bool IsFloats => typeof(TValue) == typeof(float) || typeof(TValue) == typeof(Vector2)
        || typeof(TValue) == typeof(Vector3) || typeof(TValue) == typeof(Vector4) || typeof(TValue) == typeof(Quaternion)
        || typeof(TValue) == typeof(Colour) || typeof(TValue) == typeof(Rect);

    private static unsafe TValue Unpack(Vector4 packed) => *(TValue*)&packed;

    private Property<TTarget, float> Part(int index) => _parts[index] ??= new Property<TTarget, float>(
        target => Pack(_get(target))[index],
        (target, number) => _set(target, Unpack(Pack(_get(target)).WithElement(index, number))),
        Name);
}
