using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage;

/// <summary>
/// Place, rotation and scale of an object, and its place in the tree. What a move means for the objects below is worked out when
/// somebody reads it, so that a move costs the same however much hangs on it.
/// </summary>
public class Transform : Component
{
    /// <summary>Counts every change of every transform: what was worked out since the last one still holds.</summary>
    private static long s_moves;

    private readonly List<Transform> _children = [];
    private Transform? _parent;
    private Vector3 _localPosition;
    private Quaternion _localRotation = Quaternion.Identity;
    private Vector3 _localScale = Vector3.One;

    private long _changedAt = ++s_moves;
    private long _checkedAt = -1;
    private long _worldAt;
    private long _matrixAt = -1;
    private long _seenAt = -1;
    private Matrix4x4 _localToWorld = Matrix4x4.Identity;

    /// <summary>Setting it keeps the place in the world.</summary>
    public Transform? Parent
    {
        get => IsAlive ? _parent : null;
        set => SetParent(value);
    }

    public Transform Root
    {
        get
        {
            Transform top = this;
            while (top.Parent is { } above) top = above;
            return top;
        }
    }

    public TransformChildren Children => new(IsAlive ? _children : null);

    /// <summary>Its place among the children of its parent, or at the top of its scene; limited to what there is.</summary>
    public int SiblingIndex
    {
        get => IsAlive && Siblings is { } siblings ? siblings.IndexOf(this) : 0;
        set
        {
            if (!IsAlive || Siblings is not { } siblings) return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
        }
    }

    /// <summary>Set by every move, also of an object above; stays until somebody clears it.</summary>
    public bool HasChanged
    {
        get => IsAlive && WorldStamp() > _seenAt;
        set => _seenAt = value ? -1 : WorldStamp();
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is { } parent ? parent.ToLocalPoint(value) : value;
    }

    public Vector3 LocalPosition
    {
        get
        {
            Settle();
            return IsAlive ? _localPosition : default;
        }
        set
        {
            if (!IsAlive || LocalPosition == value) return;
            _localPosition = value;
            Touch();
            WhenPlaced(value);
        }
    }

    public Quaternion Rotation
    {
        get => !IsAlive ? default : _parent is null ? _localRotation : _parent.Rotation * _localRotation;
        set => LocalRotation = Parent is { } parent ? Quaternion.Inverse(parent.Rotation) * value : value;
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
    public Vector3 EulerAngles
    {
        get => Stage.Rotation.ToEuler(Rotation);
        set => Rotation = Stage.Rotation.FromEuler(value);
    }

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

    /// <summary>As exact as one scale can be where objects above are turned and scaled unevenly.</summary>
    public Vector3 WorldScale
    {
        get
        {
            if (!IsAlive) return default;
            Matrix4x4 unturned = LocalToWorld * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(Rotation));
            return new Vector3(unturned.M11, unturned.M22, unturned.M33);
        }
    }

    /// <summary>The world direction of +x; setting it turns the object. A direction of no length is dropped.</summary>
    public Vector3 Right
    {
        get => Vector3.Transform(Vector3.UnitX, Rotation);
        set => Point(Vector3.UnitX, value);
    }

    public Vector3 Up
    {
        get => Vector3.Transform(Vector3.UnitY, Rotation);
        set => Point(Vector3.UnitY, value);
    }

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set
        {
            if (value.Normalized() != Vector3.Zero) Rotation = Stage.Rotation.Look(value);
        }
    }

    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (!IsAlive) return default;
            long stamp = WorldStamp();
            if (_matrixAt == stamp) return _localToWorld;
            _matrixAt = stamp;
            _localToWorld = Matrix4x4.CreateScale(_localScale) * Matrix4x4.CreateFromQuaternion(_localRotation);
            _localToWorld.Translation = _localPosition;
            if (_parent is not null) _localToWorld *= _parent.LocalToWorld;
            return _localToWorld;
        }
    }

    public Matrix4x4 WorldToLocal => Matrix4x4.Invert(LocalToWorld, out Matrix4x4 inverse) ? inverse : default;

    public Vector3 ToWorldPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    public Vector3 ToLocalPoint(Vector3 world) => Vector3.Transform(world, WorldToLocal);

    /// <summary>Turned only: keeps its length.</summary>
    public Vector3 ToWorldDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 ToLocalDirection(Vector3 world) => Vector3.Transform(world, Quaternion.Inverse(Rotation));

    /// <summary>Moves the object to the end of another parent's children, or to the top of its scene.</summary>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (!IsAlive || ReferenceEquals(parent, _parent)) return;
        if (parent is { IsAlive: false }) parent = null;
        if (parent is not null && parent.IsInside(this))
        {
            Log.Error($"'{Name}' can't go under '{parent.Name}', which is itself or below it.");
            return;
        }

        (Vector3 position, Quaternion rotation, Vector3 scale) = (Position, Rotation, WorldScale);
        Scene? scene = parent is null ? SceneObject.Scene : parent.SceneObject.Scene;
        Siblings?.Remove(this);
        _parent = parent;
        Siblings?.Add(this);
        if (scene != SceneObject.Scene) SceneObject.Enter(scene);
        Touch();
        if (keepWorld)
        {
            (Position, Rotation) = (position, rotation);
            Vector3 above = parent?.WorldScale ?? Vector3.One;
            LocalScale = new Vector3(Part(scale.X, above.X), Part(scale.Y, above.Y), Part(scale.Z, above.Z));
        }

        SceneObject.Propagate();
        SceneObject.Refresh();
        SceneObject.TellParentChanged();

        static float Part(float whole, float divisor) => divisor == 0 ? 0 : whole / divisor;
    }

    /// <summary>Whether this is the other transform or hangs below it.</summary>
    public bool IsInside(Transform other)
    {
        for (Transform? at = this; at is not null; at = at.Parent)
        {
            if (ReferenceEquals(at, other)) return true;
        }

        return false;
    }

    /// <summary>Follows child names, with "/" between them.</summary>
    public Transform? Find(string path)
    {
        Transform? at = this;
        foreach (Range part in path.AsSpan().Split('/'))
        {
            at = at.Child(path.AsSpan()[part]);
            if (at is null) return null;
        }

        return at;
    }

    /// <summary>Turns +z towards a point in the world.</summary>
    public void LookAt(Vector3 target, Vector3? up = null)
    {
        if ((target - Position).Normalized() != Vector3.Zero) Rotation = Stage.Rotation.Look(target - Position, up ?? Vector3.UnitY);
    }

    /// <summary>Turns the object about its own axes, in degrees.</summary>
    public void Turn(Vector3 degrees) => LocalRotation *= Stage.Rotation.FromEuler(degrees);

    internal void Detach()
    {
        Siblings?.Remove(this);
        _parent = null;
        foreach (Transform child in _children) child._parent = null;
        _children.Clear();
    }

    internal void Kill() => IsAlive = false;

    private protected virtual void Settle()
    {
    }

    /// <summary>Somebody set the local position.</summary>
    private protected virtual void WhenPlaced(Vector3 local)
    {
    }

    private protected void Touch() => _changedAt = ++s_moves;

    private List<Transform>? Siblings => _parent is not null ? _parent._children : SceneObject.Scene?.RootTransforms;

    private long WorldStamp()
    {
        if (_checkedAt == s_moves) return _worldAt;
        Settle();
        _worldAt = Math.Max(_changedAt, _parent?.WorldStamp() ?? 0);
        _checkedAt = s_moves;
        return _worldAt;
    }

    private void Point(Vector3 axis, Vector3 direction)
    {
        if (direction.Normalized() != Vector3.Zero) Rotation = Stage.Rotation.Between(axis, direction);
    }

    private Transform? Child(ReadOnlySpan<char> name)
    {
        foreach (Transform child in Children)
        {
            if (name.SequenceEqual(child.Name)) return child;
        }

        return null;
    }
}
