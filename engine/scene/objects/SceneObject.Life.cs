using System;

namespace Stage;

/// <summary>How objects wake, are switched on and off, and die: object by object, parents first.</summary>
public sealed partial class SceneObject
{
    private Action? _destroyed;

    /// <summary>Raised after the components were told, also where none of them ever woke. The object still reads as alive.</summary>
    public event Action Destroyed
    {
        add
        {
            if (IsAlive) _destroyed += value;
        }
        remove => _destroyed -= value;
    }

    /// <summary>Whether hooks run here.</summary>
    internal bool IsLive => IsAlive && _scene is not null;

    /// <summary>Puts an object without a parent, with everything below, at the top of a scene; it wakes there.</summary>
    internal void Enter(Scene scene)
    {
        Transform.LeaveSiblings();
        SetScene(scene);
        scene.RootTransforms.Add(Transform);
        Refresh();
    }

    internal void SetScene(Scene? scene)
    {
        if (_scene == scene) return;
        _scene = scene;
        foreach (Transform child in Transform.Children) child.SceneObject.SetScene(scene);
    }

    /// <summary>
    /// Brings everything from here down into the state that the switches and scenes ask for. Who is active is settled first, so that
    /// hooks see each other's state; it is asked again before each hook, so that one can still switch off what comes later.
    /// </summary>
    internal void Refresh()
    {
        SettleActive();
        if (IsLive) RunHooks();
    }

    /// <summary>Calls a hook on every component from here down.</summary>
    internal void Tell(Hooks hook, bool alsoInactive = false, object? argument = null)
    {
        if (!alsoInactive && !IsActiveInHierarchy) return;
        TellAlone(hook, argument);
        using Snapshot children = Snapshot.Of(Transform.ChildList);
        foreach (Component child in children.Items) child.SceneObject.Tell(hook, alsoInactive, argument);
    }

    /// <summary>Calls a hook on its own components.</summary>
    internal void TellAlone(Hooks hook, object? argument = null)
    {
        using Snapshot components = Snapshot.Of(_components);
        foreach (Component component in components.Items) component.Tell(hook, argument);
    }

    private protected override void Die()
    {
        _isActive = false;
        Refresh();
        if (IsAlive && !IsDying) DieInOrder();
    }

    private void SettleActive()
    {
        bool active = _isActive && (Transform.Parent?.SceneObject._isActiveInHierarchy ?? true);
        if (active == _isActiveInHierarchy) return;
        _isActiveInHierarchy = active;
        foreach (Transform child in Transform.Children) child.SceneObject.SettleActive();
    }

    private void RunHooks()
    {
        using (Snapshot components = Snapshot.Of(_components))
        {
            foreach (Component component in components.Items) component.Refresh();
        }

        if (Transform.ChildList is not { Count: > 0 } list) return;
        using Snapshot children = Snapshot.Of(list);
        foreach (Component child in children.Items)
        {
            if (child.IsAlive && ((Transform)child).Parent == Transform) child.SceneObject.RunHooks();
        }
    }

    /// <summary>The children of the dead object are asked one by one: what a hook took elsewhere lives on.</summary>
    private void DieInOrder()
    {
        IsDying = true;
        using (Snapshot components = Snapshot.Of(_components))
        {
            foreach (Component component in components.Items) component.TellDestroyed();
            Guarded.Raise(_destroyed);
            Transform.LeaveSiblings();
            foreach (Component component in components.Items) component.Kill();
        }

        IsAlive = false;
        if (Transform.ChildList is not { Count: > 0 } list) return;
        using Snapshot children = Snapshot.Of(list);
        foreach (Component child in children.Items)
        {
            if (child.IsAlive && ((Transform)child).IsChildOf(Transform)) child.SceneObject.DieInOrder();
        }
    }
}
