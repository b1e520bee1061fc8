using System;
using System.Collections.Generic;

namespace Stage;

/// <summary>
/// Something in a scene: a name, a transform and components. Templates are such objects too, outside of any scene: they can be read
/// and changed like any other, but none of their hooks runs.
/// </summary>
public sealed partial class SceneObject : EngineObject
{
    /// <summary>Stands for the object of dead components, so that reading on needs no check.</summary>
    internal static readonly SceneObject Dead = CreateDead();

    private readonly List<Component> _components;
    private Scene? _scene;
    private string _tag = "";
    private int _layer;
    private bool _isActive = true;
    private bool _isActiveInHierarchy = true;

    /// <summary>Makes an empty object at the top of the active scene, with a rectangle for a transform where asked to.</summary>
    public SceneObject(string name, bool rectangle = false) : this(rectangle, 1)
    {
        Name = name;
        Enter(Engine.Current.Scenes.Active);
    }

    /// <summary>Makes an object outside of every scene.</summary>
    internal SceneObject(bool rectangle, int componentCount)
    {
        _components = new List<Component>(componentCount);
        Transform = rectangle ? new RectTransform() : new Transform();
        Transform.Attach(this, ComponentType.Of(Transform.GetType()));
        _components.Add(Transform);
    }

    /// <summary>Makes an object like another, without its components and outside of every scene.</summary>
    internal SceneObject(SceneObject original, SceneObject? parent)
        : this(original.Transform is RectTransform, original._components.Count)
    {
        (Name, Flags) = (original.Name, original.Flags);
        (_tag, _layer, _isActive) = (original._tag, original._layer, original._isActive);
        if (parent is not null) Transform.MoveTo(parent.Transform, keepWorld: false);
        Transform.TakeValues(original.Transform);
        _isActiveInHierarchy = _isActive && (parent?._isActiveInHierarchy ?? true);
    }

    /// <summary>Never null; dead with its object.</summary>
    public Transform Transform { get; private set; }

    /// <summary>None for templates.</summary>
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

    /// <summary>The object's own switch; those of the objects above count too.</summary>
    public bool IsActive => IsAlive && _isActive;

    public bool IsActiveInHierarchy => IsAlive && _isActiveInHierarchy;

    internal List<Component> ComponentList => _components;

    /// <summary>In the order in which they were added; the transform is the first.</summary>
    public IReadOnlyList<Component> Components => IsAlive ? _components : [];

    /// <summary>Makes an object outside of every scene, to copy from.</summary>
    public static SceneObject CreateTemplate(string name, bool rectangle = false, SceneObject? parent = null)
    {
        var template = new SceneObject(rectangle, 1) { Name = name };
        if (parent is not null) template.Transform.SetParent(parent.Transform, keepWorld: false);
        return template;
    }

    /// <summary>Before this returns, what became active has woken, and what became inactive is disabled.</summary>
    public void SetActive(bool active)
    {
        if (!IsAlive || _isActive == active) return;
        _isActive = active;
        Refresh();
    }

    /// <summary>Adds a component and what it requires. Where the object is active, it wakes before this returns.</summary>
    public T Add<T>() where T : Component => (T)Add(typeof(T));

    /// <inheritdoc cref="Add{T}"/>
    public Component Add(Type type)
    {
        if (typeof(Transform).IsAssignableFrom(type)) return type == typeof(RectTransform) ? BecomeRectangle() : Transform;
        ComponentType kind = ComponentType.Of(type);
        if (!IsAlive) return kind.Create();
        foreach (Type required in kind.Requires)
        {
            if (Get(required) is null) Add(required);
        }

        Component component = Append(kind);
        component.Refresh();
        return component;
    }

    /// <summary>Calls the method of that name, private ones too, on every component that has one; false where none has.</summary>
    public bool Send(string method) => Messages.Send(this, method, null, false);

    /// <inheritdoc cref="Send(string)"/>
    public bool Send(string method, object? argument) => Messages.Send(this, method, argument, true);

    /// <summary>Calls the method of that name on this object and on everything above it.</summary>
    public bool SendUp(string method) => Messages.SendUp(this, method, null, false);

    /// <inheritdoc cref="SendUp(string)"/>
    public bool SendUp(string method, object? argument) => Messages.SendUp(this, method, argument, true);

    internal Component Append(ComponentType kind)
    {
        Component component = kind.Create();
        component.Attach(this, kind);
        _components.Add(component);
        return component;
    }

    internal void Forget(Component component) => _components.Remove(component);

    private static SceneObject CreateDead()
    {
        var dead = new SceneObject(rectangle: true, componentCount: 1);
        dead.Transform.Kill();
        dead.IsAlive = false;
        return dead;
    }

    /// <summary>A plain transform becomes a rectangle at the same position; the old one dies.</summary>
    private RectTransform BecomeRectangle()
    {
        if (Transform is RectTransform already) return already;
        var rectangle = new RectTransform();
        rectangle.Attach(this, ComponentType.Of(typeof(RectTransform)));
        rectangle.TakeOver(Transform);
        Transform.Kill();
        _components[0] = Transform = rectangle;
        return rectangle;
    }
}
