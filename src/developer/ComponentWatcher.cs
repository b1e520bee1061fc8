using System;
using System.Collections.Generic;
using System.Text;
using Stage;

namespace CV.Engine;

/// <summary>
/// Tells developers in the log how components of its object change. What it looks at is said by templates; nothing adds it by itself.
/// </summary>
public partial class ComponentWatcher : ScriptBehaviour
{
    /// <summary>In seconds of real time.</summary>
    private const double _updateRate = 0.5;

    private static readonly Dictionary<Type, IWatcherTemplate> _defaultTemplates = new() { [typeof(Transform)] = CreateTransformWatcher() };

    private readonly List<IWatcher> _watchers = [];
    private readonly StringBuilder _text = new();
    private double _nextUpdate = double.MaxValue;

    /// <summary>
    /// Sets the values that are watched of components of a type, and of those derived from it that have no template of their own.
    /// </summary>
    public static void Register<T>(Builder<T> template) where T : Component => _defaultTemplates[typeof(T)] = template;

    public static Builder<Transform> CreateTransformWatcher()
    {
        var template = new Builder<Transform>();
        template.Register(static transform => transform.Position, "position");
        template.Register(static transform => transform.Rotation, "rotation");
        template.Register(static transform => transform.LocalPosition, "localPosition");
        template.Register(static transform => transform.LocalRotation, "localRotation");
        template.Register(static transform => transform.Children.Count, "childCount");
        return template;
    }

    /// <summary>False where there was nothing to add; so in all of these.</summary>
    public static bool Add(SceneObject? sceneObject, IWatcherTemplate? template) =>
        sceneObject != null && sceneObject.GetOrAdd<ComponentWatcher>().Add(template);

    public static bool Add<T>(SceneObject? sceneObject) where T : Component =>
        sceneObject != null && sceneObject.GetOrAdd<ComponentWatcher>().Add<T>();

    /// <summary>With all templates that fit the type.</summary>
    public static void AddToHierarchy<T>(SceneObject? sceneObject) where T : Component
    {
        foreach (IWatcherTemplate template in TemplatesFor(typeof(T))) AddToHierarchy<T>(sceneObject, template);
    }

    /// <summary>Watches each component of that type on the object and below it.</summary>
    public static void AddToHierarchy<T>(SceneObject? sceneObject, IWatcherTemplate? template) where T : Component
    {
        if (sceneObject == null || template?.CanWatch<T>() != true) return;
        var found = new List<T>();
        sceneObject.GetAllBelow(found, includeInactive: true);
        foreach (T component in found) component.SceneObject.GetOrAdd<ComponentWatcher>().Add<T>(template);
    }

    public bool Contains(IWatcherTemplate? template) => template is not null && _watchers.Exists(watcher => watcher.Matches(template));

    public bool Add(IWatcherTemplate? template)
    {
        if (template is null || Contains(template)) return false;
        Add(template.Create());
        return true;
    }

    /// <summary>With the first template that fits the type.</summary>
    public bool Add<T>() where T : Component
    {
        foreach (IWatcherTemplate template in TemplatesFor(typeof(T))) return Add<T>(template);
        return false;
    }

    public bool Add<T>(IWatcherTemplate? template) where T : Component
    {
        if (template is null || Contains(template) || !template.TryCreate<T>(out IWatcher? watcher)) return false;
        Add(watcher);
        return true;
    }

    public void Add(IWatcher watcher)
    {
        _watchers.Add(watcher);
        if (!IsActiveAndEnabled) return;
        watcher.Initialize(SceneObject);
        AppendHeader("added");
        watcher.AppendTo(_text);
        WriteMessage();
    }

    protected override void WhenEnabled()
    {
        _text.Clear();
        AppendHeader("enabled");
        foreach (IWatcher watcher in _watchers)
        {
            watcher.Initialize(SceneObject);
            watcher.AppendTo(_text);
        }
        WriteMessage();
        _nextUpdate = Time.ExactRealNow + _updateRate;
    }

    protected override void WhenDisabled() => _watchers.ForEach(static watcher => watcher.Clear());

    protected override void EachFrame()
    {
        if (Time.ExactRealNow < _nextUpdate) return;
        _nextUpdate = Time.ExactRealNow + _updateRate;
        _text.Clear();
        foreach (IWatcher watcher in _watchers)
        {
            if (!watcher.Update()) continue;
            if (_text.Length == 0) AppendHeader("update");
            watcher.AppendTo(_text);
        }
        WriteMessage();
    }

    private static IEnumerable<IWatcherTemplate> TemplatesFor(Type? type)
    {
        for (; type is not null; type = type.BaseType)
        {
            if (_defaultTemplates.TryGetValue(type, out IWatcherTemplate? template)) yield return template;
        }
    }

    private void AppendHeader(string change) => _text.AppendLine($"SceneObject {Name} {change}:");

    private void WriteMessage()
    {
        if (_text.Length > 0) Log.Info(_text.ToString());
        _text.Clear();
    }
}
