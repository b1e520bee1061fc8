using System;
using System.Collections.Generic;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>
/// Lazy walks over an object and everything below it. The root always comes; below it, inactive objects are left out with their whole
/// subtrees unless they are asked for.
/// </summary>
public static partial class EngineExtensions
{
    private static readonly Func<SceneObject, IEnumerable<SceneObject>> _all = EnumerateChildren, _active = EnumerateActiveChildren;

    /// <summary>A child that is added meanwhile comes too.</summary>
    public static IEnumerable<SceneObject> EnumerateChildren(this SceneObject sceneObject)
    {
        foreach (Transform child in sceneObject.Transform.Children) yield return child.SceneObject;
    }

    /// <summary>The children that there are at the time of the call.</summary>
    public static IEnumerable<SceneObject> GetChildren(this SceneObject parent)
    {
        return Take(parent.Transform.Children, parent.Transform.Children.Count);

        static IEnumerable<SceneObject> Take(TransformChildren children, int count)
        {
            for (int i = 0; i < count && i < children.Count; i++) yield return children[i].SceneObject;
        }
    }

    /// <summary>Level by level.</summary>
    public static IEnumerable<SceneObject> BreadthFirstTraversal(this SceneObject root, bool includeInactive) =>
        root.BreadthFirstTraversal(includeInactive ? _all : _active);

    /// <summary>Each object before its children.</summary>
    public static IEnumerable<SceneObject> DepthFirstPreTraversal(this SceneObject root, bool includeInactive) =>
        root.DepthFirstPreTraversal(includeInactive ? _all : _active);

    /// <summary>Each object after its children, of which the last comes first.</summary>
    public static IEnumerable<SceneObject> DepthFirstPostTraversal(this SceneObject root, bool includeInactive) =>
        root.DepthFirstPostTraversal(includeInactive ? _all : _active);

    /// <summary>Of each object the first component of that kind, where it has one.</summary>
    public static IEnumerable<T> DepthFirstPreTraversal<T>(this SceneObject root, bool includeInactive) where T : class =>
        Pick<T>(root.DepthFirstPreTraversal(includeInactive), null);

    /// <inheritdoc cref="DepthFirstPreTraversal{T}(SceneObject, bool)"/>
    public static IEnumerable<T> DepthFirstPostTraversal<T>(this SceneObject root, bool includeInactive, Func<T, bool>? where = null)
        where T : class => Pick(root.DepthFirstPostTraversal(includeInactive), where);

    /// <summary>Adds the object and everything below it to the list, parents first.</summary>
    public static List<SceneObject> GetAllGameObjectsInHierarchy(this SceneObject parent, List<SceneObject>? list = null) =>
        Collect(parent, static (_, _) => true, "", list);

    /// <summary>The object itself, or the first one below it that has the tag.</summary>
    public static SceneObject? FindChildWithTag(this SceneObject parent, string tag)
    {
        foreach (SceneObject candidate in parent.DepthFirstPreTraversal(true))
        {
            if (candidate.Tag == tag) return candidate;
        }

        return null;
    }

    /// <summary>Adds all that have the tag to the list, parents first.</summary>
    public static List<SceneObject> FindChildrenWithTag(this SceneObject parent, string tag, List<SceneObject>? list = null) =>
        Collect(parent, static (candidate, tag) => candidate.Tag == tag, tag, list);

    private static IEnumerable<SceneObject> EnumerateActiveChildren(SceneObject parent)
    {
        foreach (Transform child in parent.Transform.Children)
        {
            if (child.SceneObject.IsActive) yield return child.SceneObject;
        }
    }

    private static IEnumerable<T> Pick<T>(IEnumerable<SceneObject> walk, Func<T, bool>? where) where T : class
    {
        foreach (SceneObject at in walk)
        {
            if (at.Get<T>() is { } found && (where is null || where(found))) yield return found;
        }
    }

    private static List<SceneObject> Collect(
        SceneObject root, Func<SceneObject, string, bool> fits, string tag, List<SceneObject>? found)
    {
        found ??= [];
        foreach (SceneObject candidate in root.DepthFirstPreTraversal(true))
        {
            if (fits(candidate, tag)) found.Add(candidate);
        }

        return found;
    }
}
