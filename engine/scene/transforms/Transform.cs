using System;
using System.Numerics;

namespace Stage;

/// <summary>
/// Position, rotation and scale of an object. What a move means for the objects below is worked out when they are read, so that a
/// move costs the same however much hangs on it.
/// </summary>
public partial class Transform : Component
{
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;
    private Quaternion _worldRotation = Quaternion.Identity;
    private Matrix4x4 _localToWorld = Matrix4x4.Identity;

    /// <summary>Counts every change of every transform: what was worked out since the last one still holds.</summary>
    private static long _moves;

    private long _changedAt = ++_moves;
    private long _checkedAt;
    private long _stamp;
    private long _workedOutAt;
    private long _seenAt;

    /// <summary>Set by every move, also of an object above; stays until its reader clears it.</summary>
    public bool HasChanged { get => IsAlive && Stamp() > _seenAt; set => _seenAt = value ? 0 : Stamp(); }

    public Vector3 Position
    {
        // At the top of the scene that needs no matrix, which would have to be worked out after each move.
        get => _parent is null ? LocalPosition : LocalToWorld.Translation;
        set => LocalPosition = _parent is null ? value : _parent.ToLocalPoint(value);
    }

    public Vector3 LocalPosition
    {
        get
        {
            if (!IsAlive) return default;
            Settle();
            return _localPosition;
        }
        set
        {
            if (!IsAlive || LocalPosition == value) return;
            _localPosition = value;
            WhenMoved(value);
            Touch();
        }
    }

    public Quaternion Rotation
    {
        get
        {
            if (!IsAlive) return default;
            WorkOut();
            return _worldRotation;
        }
        set => LocalRotation = _parent is null ? value : Quaternion.Inverse(_parent.Rotation) * value;
    }

    public Quaternion LocalRotation
    {
        get => IsAlive ? _localRotation : default;
        set
        {
            if (!IsAlive || _localRotation == value) return;
            _localRotation = value;
            Touch();
        }
    }

    /// <summary>In degrees, read as 0 to 360.</summary>
    public Vector3 EulerAngles { get => Stage.Rotation.ToEuler(Rotation); set => Rotation = Stage.Rotation.FromEuler(value); }

    /// <inheritdoc cref="EulerAngles"/>
    public Vector3 LocalEulerAngles
    {
        get => Stage.Rotation.ToEuler(LocalRotation);
        set => LocalRotation = Stage.Rotation.FromEuler(value);
    }

    public Vector3 LocalScale
    {
        get => IsAlive ? _localScale : default;
        set
        {
            if (!IsAlive || _localScale == value) return;
            _localScale = value;
            Touch();
        }
    }

    /// <summary>As near as one scale can be, where objects above are turned and scaled unevenly.</summary>
    public Vector3 WorldScale
    {
        get
        {
            if (!IsAlive) return default;
            Matrix4x4 unturned = LocalToWorld * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(Rotation));
            return new Vector3(unturned.M11, unturned.M22, unturned.M33);
        }
    }

    /// <summary>The direction of +x in the world; setting it turns the object. A direction without length is dropped.</summary>
    public Vector3 Right { get => ToWorldDirection(Vector3.UnitX); set => Point(Vector3.UnitX, value); }

    /// <summary>As <see cref="Right"/>, for +y.</summary>
    public Vector3 Up { get => ToWorldDirection(Vector3.UnitY); set => Point(Vector3.UnitY, value); }

    /// <summary>As <see cref="Right"/>, for +z; the object stays as upright as it can.</summary>
    public Vector3 Forward { get => ToWorldDirection(Vector3.UnitZ); set => LookAlong(value, Vector3.UnitY); }

    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (!IsAlive) return default;
            WorkOut();
            return _localToWorld;
        }
    }

    /// <summary>Finite also where something is scaled to nothing.</summary>
    public Matrix4x4 WorldToLocal
    {
        get
        {
            if (!IsAlive) return default;
            if (Matrix4x4.Invert(LocalToWorld, out Matrix4x4 inverse)) return inverse;
            Matrix4x4 own = Matrix4x4.CreateTranslation(-_localPosition)
                * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(_localRotation))
                * Matrix4x4.CreateScale(Ratio(Vector3.One, _localScale));
            return _parent is null ? own : _parent.WorldToLocal * own;
        }
    }

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 ToLocalPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Directions are turned, not scaled.</summary>
    public Vector3 ToWorldDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    /// <inheritdoc cref="ToWorldDirection"/>
    public Vector3 ToLocalDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    /// <summary>Turns +z towards a point in the world, and +y as far up as that allows.</summary>
    public void LookAt(Vector3 target, Vector3? up = null) => LookAlong(target - Position, up ?? Vector3.UnitY);

    /// <summary>Turns the object about its own axes, in degrees.</summary>
    public void Turn(Vector3 degrees) => LocalRotation *= Stage.Rotation.FromEuler(degrees);

    /// <summary>The number of the latest change of any transform.</summary>
    internal static long Moves => _moves;

    private protected void Touch() => _changedAt = ++_moves;

    /// <summary>Brings the local position up to date, where it depends on something else.</summary>
    private protected virtual void Settle()
    {
    }

    /// <summary>Takes the position that <see cref="Settle"/> has found.</summary>
    private protected void Move(Vector2 position)
    {
        if (_localPosition.X == position.X && _localPosition.Y == position.Y) return;
        _localPosition = new Vector3(position, _localPosition.Z);
        _changedAt = _moves;
    }

    /// <summary>The local position was set.</summary>
    private protected virtual void WhenMoved(Vector3 local)
    {
    }

    /// <summary>Copies what is relative to the parent.</summary>
    internal virtual void TakeValues(Transform other)
    {
        (_localPosition, _localRotation, _localScale) = (other.LocalPosition, other._localRotation, other._localScale);
        Touch();
    }

    private static Vector3 Ratio(Vector3 whole, Vector3 divisor) => new(
        divisor.X == 0 ? 0 : whole.X / divisor.X,
        divisor.Y == 0 ? 0 : whole.Y / divisor.Y,
        divisor.Z == 0 ? 0 : whole.Z / divisor.Z);

    /// <summary>When this object last moved in the world: the latest change of its own or above.</summary>
    private long Stamp()
    {
        if (_checkedAt == _moves) return _stamp;
        long above = _parent?.Stamp() ?? 0;
        Settle();
        _stamp = Math.Max(_changedAt, above);
        _checkedAt = _moves;
        return _stamp;
    }

    private void WorkOut()
    {
        long stamp = Stamp();
        if (_workedOutAt == stamp) return;
        _workedOutAt = stamp;
        _worldRotation = _localRotation;
        _localToWorld = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
        _localToWorld.Translation = _localPosition;
        if (_parent is null) return;
        _parent.WorkOut();
        _worldRotation = _parent._worldRotation * _localRotation;
        _localToWorld *= _parent._localToWorld;
    }

    private void LookAlong(Vector3 direction, Vector3 up)
    {
        if (direction.Normalized() != Vector3.Zero) Rotation = Stage.Rotation.Look(direction, up);
    }

    private void Point(Vector3 axis, Vector3 direction)
    {
        if (direction.Normalized() != Vector3.Zero) Rotation = Stage.Rotation.Between(axis, direction);
    }
}
