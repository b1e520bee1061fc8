using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>Parents, children and siblings.</summary>
public partial class Transform
{
    /// <summary>
    /// Everything that walks the tree goes down level by level on the stack. As many fit into the 1.5 MB that threads have on Windows and on a Mac.
    /// </summary>
    internal const int DeepestLevel = 300;

    private Transform? _parent;
    private List<Transform>? _children;

    /// <summary>The index among the siblings when it was last looked up: mostly it still holds.</summary>
    private int _index;

    /// <summary>Setting it keeps the position in the world.</summary>
    public Transform? Parent { get => IsAlive && _parent is { IsAlive: true } ? _parent : null; set => SetParent(value); }

    /// <summary>The top of its tree: itself where there is nothing above.</summary>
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

    /// <summary>The index among its parent's children, or at the top of its scene. Numbers beyond the ends mean the ends.</summary>
    public int SiblingIndex
    {
        get => IsAlive && Siblings is { } siblings ? IndexIn(siblings) : 0;
        set
        {
            if (!IsAlive || Siblings is not { } siblings) return;
            siblings.RemoveAt(IndexIn(siblings));
            _index = Math.Clamp(value, 0, siblings.Count);
            siblings.Insert(_index, this);
        }
    }

    internal List<Transform>? ChildList => _children;

    private List<Transform>? Siblings => _parent is null ? SceneObject.Scene?.RootTransforms : _parent._children;

    /// <summary>
    /// Makes the object the last child of another, or of its scene, and keeps its position in the world or its local one. Nothing can
    /// go below itself, and no template into a scene: copy it.
    /// </summary>
    public void SetParent(Transform? parent, bool keepWorld = true)
    {
        if (parent is { IsAlive: false }) parent = null;
        if (!IsAlive || ReferenceEquals(parent, _parent)) return;
        if (parent is null && SceneObject.Scene is { } scene)
        {
            MoveTo(null, keepWorld);
            SceneObject.Enter(scene);
            TellMoved();
        }
        else if (Refusal(parent) is { } reason)
        {
            Log.Error($"'{Name}' can't be put under '{parent?.Name}': {reason}.");
        }
        else
        {
            MoveTo(parent, keepWorld);
            SceneObject.SetScene(parent?.SceneObject.Scene);
            SceneObject.Refresh();
            TellMoved();
        }
    }

    /// <summary>Whether this is the other transform or hangs somewhere below it.</summary>
    public bool IsWithin(Transform other)
    {
        for (Transform? at = this; at is not null; at = at._parent)
        {
            if (ReferenceEquals(at, other)) return true;
        }

        return false;
    }

    /// <summary>Follows the names of children, with "/" between them.</summary>
    public Transform? Find(string path)
    {
        Transform? at = this;
        foreach (Range part in path.AsSpan().Split('/'))
        {
            at = at.Child(path.AsSpan(part));
            if (at is null) return null;
        }

        return at;
    }

    internal bool IsChildOf(Transform parent) => ReferenceEquals(_parent, parent);

    /// <summary>Becomes the last child without calling hooks: for trees that are still being built.</summary>
    internal void MoveTo(Transform? parent, bool keepWorld)
    {
        if (!keepWorld)
        {
            Exchange(parent);
            return;
        }

        var (position, rotation, scale) = (Position, Rotation, WorldScale);
        Exchange(parent);
        (Position, Rotation) = (position, rotation);
        LocalScale = parent is null ? scale : Ratio(scale, parent.WorldScale);
    }

    /// <summary>Leaves the parent's list. With a dead parent there is nothing to leave: its children go with it.</summary>
    internal void LeaveSiblings()
    {
        if (_parent is { IsAlive: false } || Siblings is not { } siblings) return;
        int index = IndexIn(siblings);
        if (index >= 0) siblings.RemoveAt(index);
    }

    /// <summary>Replaces another transform of the same object.</summary>
    internal void TakeOver(Transform other)
    {
        TakeValues(other);
        if (other.Siblings is { } siblings) siblings[other.IndexIn(siblings)] = this;
        (_parent, _children, other._parent, other._children) = (other._parent, other._children, null, null);
        foreach (Transform child in Children) child._parent = this;
    }

    private protected sealed override void Die() =>
        Log.Warning($"The transform of '{Name}' lives as long as its object: destroy that.");

    private void TellMoved()
    {
        SceneObject.Tell(Hooks.WhenParentChanged, alsoInactive: true);
        SceneObject.Tell(Hooks.WhenGroupChanged);
    }

    private void Exchange(Transform? parent)
    {
        LeaveSiblings();
        _parent = parent;
        if (parent is not null)
        {
            List<Transform> siblings = parent._children ??= [];
            _index = siblings.Count;
            siblings.Add(this);
        }

        Touch();
    }

    private string? Refusal(Transform? parent)
    {
        if (parent is null) return null;
        if (parent.IsWithin(this)) return "that is the object itself or below it";
        if ((parent.SceneObject.Scene is null) != (SceneObject.Scene is null)) return "one of them is a template";
        int level = 0;
        for (Transform? at = parent; at is not null; at = at._parent) level++;
        return level < DeepestLevel ? null : $"there are {DeepestLevel} levels above it already";
    }

    private int IndexIn(List<Transform> siblings)
    {
        if ((uint)_index < (uint)siblings.Count && ReferenceEquals(siblings[_index], this)) return _index;
        for (int i = 0; i < siblings.Count; i++)
        {
            if (ReferenceEquals(siblings[i], this)) return _index = i;
        }

        return -1;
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
