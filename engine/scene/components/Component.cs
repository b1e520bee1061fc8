using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>
/// A part of a scene object. One that was made by "new" belongs to no object: it reads as if its object were dead, and none of
/// its hooks runs.
/// </summary>
public abstract class Component : EngineObject
{
    private SceneObject? _object;
    private bool _isWoken;

    /// <summary>A dead object where it belongs to none, never null.</summary>
    public SceneObject SceneObject => IsAlive && _object is { } owner ? owner : SceneObject.Dead;

    public Transform Transform => SceneObject.Transform;

    /// <summary>The name of its object.</summary>
    public sealed override string Name { get => SceneObject.Name; set => SceneObject.Name = value; }

    /// <summary>The engine's facts about the component's class.</summary>
    internal ComponentType Kind { get; private set; } = null!;

    /// <summary>Between its enabling and its disabling.</summary>
    internal bool IsOn { get; private set; }

    /// <summary>The component's own switch, which only some classes offer.</summary>
    private protected bool IsSwitchedOn
    {
        get => Read(field);
        set
        {
            if (Change(ref field, value)) Refresh();
        }
    } = true;

    /// <summary>Once in a life, when its object is active for the first time, switched on or not.</summary>
    protected virtual void WhenWoken()
    {
    }

    /// <summary>From now on its object is active and it is switched on.</summary>
    protected virtual void WhenEnabled()
    {
    }

    protected virtual void WhenDisabled()
    {
    }

    /// <summary>Called when the object, or one above it, has another parent.</summary>
    protected virtual void WhenParentChanged()
    {
    }

    /// <summary>The value of a property, or the default once the component is dead.</summary>
    private protected T? Read<T>(T value) => IsAlive ? value : default;

    /// <summary>Writes a property, unless the component is dead; false where nothing changes.</summary>
    private protected bool Change<T>(ref T field, T value)
    {
        if (!IsAlive || EqualityComparer<T>.Default.Equals(field, value)) return false;
        field = value;
        return true;
    }

    internal void Attach(SceneObject owner, ComponentType kind) => (_object, Kind) = (owner, kind);

    /// <summary>Wakes, enables or disables the component where its object and its switch ask for it.</summary>
    internal void Refresh()
    {
        if (!IsAlive || _object is not { IsLive: true } owner) return;
        if (!_isWoken && owner.IsActiveInHierarchy)
        {
            _isWoken = true;
            Tell(Hooks.WhenWoken);
            if (!IsAlive) return;
        }

        if (!owner.IsActiveInHierarchy) WhenObjectRests();
        bool on = _isWoken && owner.IsActiveInHierarchy && IsSwitchedOn;
        if (on == IsOn) return;
        IsOn = on;
        if (on) SwitchOn();
        else SwitchOff();
    }

    /// <summary>Calls a hook where the class has it, unless the component never woke. Its error stops no other.</summary>
    /// <param name="argument">For a hook with a parameter.</param>
    internal void Tell(Hooks hook, object? argument = null)
    {
        if (_isWoken && IsAlive && Kind.Has(hook))
            Guarded.Run(static call => call.component.Run(call.hook, call.argument), (component: this, hook, argument));
    }

    internal void TellDestroyed()
    {
        if (IsDying) return;
        IsDying = true;
        Tell(Hooks.WhenDestroyed);
    }

    internal void Kill()
    {
        if (!IsAlive) return;
        if (IsOn)
        {
            IsOn = false;
            SwitchOff();
        }

        WhenObjectRests();
        IsAlive = false;
    }

    private protected virtual void Run(Hooks hook, object? argument)
    {
        switch (hook)
        {
            case Hooks.WhenWoken: WhenWoken(); break;
            case Hooks.WhenEnabled: WhenEnabled(); break;
            case Hooks.WhenDisabled: WhenDisabled(); break;
            case Hooks.WhenDestroyed: WhenDestroyed(); break;
            case Hooks.WhenParentChanged: WhenParentChanged(); break;
        }
    }

    private protected virtual void SwitchOn() => Tell(Hooks.WhenEnabled);

    private protected virtual void SwitchOff() => Tell(Hooks.WhenDisabled);

    /// <summary>The object isn't active, even if the component's own switch is on.</summary>
    private protected virtual void WhenObjectRests()
    {
    }

    /// <summary>A single component: its object lives on without it.</summary>
    private protected override void Die()
    {
        if (IsOn)
        {
            IsOn = false;
            SwitchOff();
        }

        TellDestroyed();
        Kill();
        _object?.Forget(this);
    }
}

/// <summary>Components that are added first where the object doesn't have them.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(params Type[] components) : Attribute
{
    public Type[] Components { get; } = components;
}
