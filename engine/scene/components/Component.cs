using System;

namespace Stage;

/// <summary>
/// A part of a scene object. One that was made by "new" belongs to no object: it reads as if its object were dead, and none of
/// its hooks runs.
/// </summary>
public abstract class Component : EngineObject
{
    private SceneObject? _object;

    /// <summary>The hooks that its class has, and its place in the frame.</summary>
    internal ComponentType Kind { get; private set; } = null!;

    internal bool IsWoken { get; set; }

    /// <summary>Between its enabling and its disabling hook.</summary>
    internal bool IsOn { get; set; }

    /// <summary>A dead object for a dead component, never null.</summary>
    public SceneObject SceneObject => IsAlive && _object is { } owner ? owner : SceneObject.Nobody;

    public Transform Transform => SceneObject.Transform;

    /// <summary>The name of its object.</summary>
    public sealed override string Name
    {
        get => SceneObject.Name;
        set => SceneObject.Name = value;
    }

    /// <summary>True for components that can't be switched off.</summary>
    internal virtual bool IsSwitchedOn => true;

    internal void Attach(SceneObject owner, ComponentType kind) => (_object, Kind) = (owner, kind);

    /// <summary>Once in a life, when its object is active for the first time, switched on or not.</summary>
    protected virtual void WhenWoken()
    {
    }

    /// <summary>Its object is active and it is switched on, from now on.</summary>
    protected virtual void WhenEnabled()
    {
    }

    protected virtual void WhenDisabled()
    {
    }

    /// <summary>Its object, or one above, has another parent.</summary>
    protected virtual void WhenParentChanged()
    {
    }

    /// <summary>Brings the component into the state that its object and its switch ask for. Safe to call at any time.</summary>
    internal void Refresh()
    {
        if (!IsAlive || SceneObject is not { IsLive: true } owner) return;
        if (!IsWoken && owner.IsActiveInHierarchy)
        {
            IsWoken = true;
            if (Kind.Has(Hooks.WhenWoken)) Guarded.Run(WhenWoken);
        }

        if (!IsAlive || !IsWoken) return;
        bool on = owner.IsActiveInHierarchy && IsSwitchedOn;
        if (on == IsOn) return;
        IsOn = on;
        if (on) SwitchOn();
        else SwitchOff();
    }

    private protected virtual void SwitchOn()
    {
        if (Kind.Has(Hooks.WhenEnabled)) Guarded.Run(WhenEnabled);
    }

    private protected virtual void SwitchOff()
    {
        if (Kind.Has(Hooks.WhenDisabled)) Guarded.Run(WhenDisabled);
    }

    internal void TellParentChanged()
    {
        if (IsWoken && Kind.Has(Hooks.WhenParentChanged)) Guarded.Run(WhenParentChanged);
    }

    private protected override void Die()
    {
        if (IsOn)
        {
            IsOn = false;
            SwitchOff();
        }

        if (!IsAlive) return;
        SceneObject? owner = _object;
        if (IsWoken && Kind.Has(Hooks.WhenDestroyed)) Guarded.Run(WhenDestroyed);
        IsAlive = false;
        owner?.Forget(this);
        _object = null;
    }
}
