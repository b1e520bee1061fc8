using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>
/// Something in a scene: a name, a place and components. Templates are such objects too, outside of any scene: they can be read
/// and changed like any other, but none of their hooks runs.
/// </summary>
public sealed class SceneObject : EngineObject
{
    /// <summary>Stands for the object of dead components, so that nobody has to ask before reading on.</summary>
    internal static readonly SceneObject Nobody = new();

    private readonly List<Component> _components = [];
    private Scene? _scene;
    private string _tag = "";
    private int _layer;
    private bool _isActive = true;

    /// <summary>Makes an empty object at the top of the active scene, with a rectangle for a place where asked to.</summary>
    public SceneObject(string name, bool rectangle = false) : this(name, rectangle, Engine.Current.Scenes.Active)
    {
    }

    internal SceneObject(string name, bool rectangle, Scene? scene)
    {
        Name = name;
        Transform = rectangle ? new RectTransform() : new Transform();
        Transform.Attach(this, ComponentType.Of(Transform.GetType()));
        _components.Add(Transform);
        if (scene is null) return;
        _scene = scene;
        scene.RootTransforms.Add(Transform);
        Propagate();
        Refresh();
    }

    private SceneObject()
    {
        Transform = new RectTransform();
        Transform.Attach(this, ComponentType.Of(typeof(RectTransform)));
        Transform.Kill();
        IsAlive = false;
    }

    public Transform Transform { get; private set; }

    /// <summary>None for templates, dead objects and what belongs to them.</summary>
    public Scene? Scene => IsAlive ? _scene : null;

    /// <summary>Compared exactly.</summary>
    public string Tag
    {
        get => IsAlive ? _tag : "";
        set
        {
            if (IsAlive) _tag = value ?? "";
        }
    }

    /// <summary>0 to 31; other numbers are dropped.</summary>
    public int Layer
    {
        get => IsAlive ? _layer : 0;
        set
        {
            if (IsAlive && (uint)value < Layers.Count) _layer = value;
        }
    }

    /// <summary>Its own switch; what stands above it counts too.</summary>
    public bool IsActive => IsAlive && _isActive;

    public bool IsActiveInHierarchy { get; private set; }

    /// <summary>Whether hooks run here.</summary>
    internal bool IsLive => IsAlive && _scene is not null;

    /// <summary>In the order in which they were added; the transform is the first.</summary>
    public IReadOnlyList<Component> Components => _components;

    /// <summary>An object outside of every scene, to copy from.</summary>
    public static SceneObject CreateTemplate(string name, bool rectangle = false, SceneObject? parent = null)
    {
        var template = new SceneObject(name, rectangle, null);
        if (parent is not null) template.Transform.SetParent(parent.Transform, keepWorld: false);
        template.Propagate();
        return template;
    }

    /// <summary>Before this returns, what became active has woken and what became inactive is disabled.</summary>
    public void SetActive(bool active)
    {
        if (!IsAlive || _isActive == active) return;
        _isActive = active;
        Propagate();
        Refresh();
    }

    /// <summary>Adds a component and what it requires. Where the object is active, it wakes before this returns.</summary>
    public T Add<T>() where T : Component, new() => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        foreach (Type required in ComponentType.Of(type).Requires)
        {
            if (Get(required) is null) Add(required);
        }

        var component = (Component)Activator.CreateInstance(type, true)!;
        if (!IsAlive) return component;
        component.Attach(this, ComponentType.Of(type));
        _components.Add(component);
        component.Refresh();
        return component;
    }

    /// <summary>The first component of a class, base class or interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (Component component in _components)
        {
            if (component is T found && component.IsAlive) return found;
        }

        return null;
    }

    public Component? Get(Type type)
    {
        foreach (Component component in _components)
        {
            if (type.IsInstanceOfType(component) && component.IsAlive) return component;
        }

        return null;
    }

    /// <summary>By the name of its class, the full name where there is a dot. The exact class goes before derived ones.</summary>
    public Component? Get(string typeName)
    {
        bool full = typeName.Contains('.');
        for (int depth = 0, deepest = 0; depth <= deepest; depth++)
        {
            foreach (Component component in _components)
            {
                Type? type = component.GetType();
                int above = 0;
                for (; type != typeof(EngineObject) && above < depth; above++) type = type!.BaseType;
                if (type == typeof(EngineObject)) continue;
                deepest = Math.Max(deepest, depth + 1);
                if ((full ? type!.FullName : type!.Name) == typeName) return component;
            }
        }

        return null;
    }

    /// <summary>Searches this object and everything below, parents before children.</summary>
    public T? GetBelow<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveInHierarchy) return null;
        if (Get<T>() is { } found) return found;
        foreach (Transform child in Transform.Children)
        {
            if (child.SceneObject.GetBelow<T>(includeInactive) is { } below) return below;
        }

        return null;
    }

    /// <summary>Searches this object and everything above, nearest first.</summary>
    public T? GetAbove<T>(bool includeInactive = false) where T : class
    {
        for (Transform? at = Transform; at is not null; at = at.Parent)
        {
            if ((includeInactive || at.SceneObject.IsActiveInHierarchy) && at.SceneObject.Get<T>() is { } found) return found;
        }

        return null;
    }

    /// <summary>Adds all that <see cref="Get{T}"/> could find to the list.</summary>
    public void GetAll<T>(List<T> found) where T : class
    {
        foreach (Component component in _components)
        {
            if (component is T match && component.IsAlive) found.Add(match);
        }
    }

    /// <inheritdoc cref="GetAll{T}"/>
    public void GetAllBelow<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !IsActiveInHierarchy) return;
        GetAll(found);
        foreach (Transform child in Transform.Children) child.SceneObject.GetAllBelow(found, includeInactive);
    }

    /// <inheritdoc cref="GetAll{T}"/>
    public void GetAllAbove<T>(List<T> found, bool includeInactive = false) where T : class
    {
        for (Transform? at = Transform; at is not null; at = at.Parent)
        {
            if (includeInactive || at.SceneObject.IsActiveInHierarchy) at.SceneObject.GetAll(found);
        }
    }

    /// <summary>Calls the method of that name, private ones too, on every component that has one; false where none has.</summary>
    public bool Send(string method) => Messages.Send(this, method, null, false);

    public bool Send(string method, object? argument) => Messages.Send(this, method, argument, true);

    /// <summary>The same on this object and everything above it.</summary>
    public bool SendUp(string method) => Messages.SendUp(this, method, null, false);

    public bool SendUp(string method, object? argument) => Messages.SendUp(this, method, argument, true);

    /// <summary>Moves the object with everything below into another scene, or out of all.</summary>
    internal void Enter(Scene? scene)
    {
        _scene = scene;
        foreach (Transform child in Transform.Children) child.SceneObject.Enter(scene);
    }

    internal void Forget(Component component) => _components.Remove(component);

    /// <summary>Works out anew who is active; the hooks come later, when all can see each other's state.</summary>
    internal void Propagate()
    {
        bool active = IsActive && (Transform.Parent?.SceneObject.IsActiveInHierarchy ?? true);
        if (active == IsActiveInHierarchy) return;
        IsActiveInHierarchy = active;
        foreach (Transform child in Transform.Children) child.SceneObject.Propagate();
    }

    /// <summary>Wakes, enables and disables whatever is due, object by object, parents first.</summary>
    internal void Refresh()
    {
        if (!IsLive) return;
        foreach (Component component in _components.ToArray()) component.Refresh();
        foreach (Transform child in Transform.Children.ToArray())
        {
            if (child.Parent == Transform) child.SceneObject.Refresh();
        }
    }

    internal void TellParentChanged()
    {
        foreach (Component component in _components.ToArray()) component.TellParentChanged();
        foreach (Transform child in Transform.Children.ToArray()) child.SceneObject.TellParentChanged();
    }

    private protected override void Die()
    {
        _isActive = false;
        Propagate();
        Refresh();
        DieInOrder();
    }

    private void DieInOrder()
    {
        foreach (Component component in _components.ToArray())
        {
            if (component != Transform) component.DestroyNow();
        }

        Transform[] children = Transform.Children.ToArray();
        Transform.Detach();
        Transform.Kill();
        IsAlive = false;
        foreach (Transform child in children)
        {
            if (child.IsAlive && child.Parent is null) child.SceneObject.DieInOrder();
        }
    }
}
