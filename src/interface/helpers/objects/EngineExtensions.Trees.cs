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
    public static IEnumerable<SceneObject> EnumerateChildren(this SceneObject object_)
    {
        foreach (Transform child in object_.Transform.Children) yield return child.SceneObject;
    }

    /// <summary>The children that there are at the time of the call.</summary>
    public static IEnumerable<SceneObject> GetChildren(this SceneObject parent_)
    {
        return Take(parent_.Transform.Children, parent_.Transform.Children.Count);

        static IEnumerable<SceneObject> Take(TransformChildren children, int count)
        {
            for (int i = 0; i < count && i < children.Count; i++) yield return children[i].SceneObject;
        }
    }

    /// <summary>Level by level.</summary>
    public static IEnumerable<SceneObject> BreadthFirstTraversal(this SceneObject root_, bool includeInactive_) =>
        root_.BreadthFirstTraversal(includeInactive_ ? _all : _active);

    /// <summary>Each object before its children.</summary>
    public static IEnumerable<SceneObject> DepthFirstPreTraversal(this SceneObject root_, bool includeInactive_) =>
        root_.DepthFirstPreTraversal(includeInactive_ ? _all : _active);

    /// <summary>Each object after its children, of which the last comes first.</summary>
    public static IEnumerable<SceneObject> DepthFirstPostTraversal(this SceneObject root_, bool includeInactive_) =>
        root_.DepthFirstPostTraversal(includeInactive_ ? _all : _active);

    /// <summary>Of each object the first component of that kind, where it has one.</summary>
    public static IEnumerable<T> DepthFirstPreTraversal<T>(this SceneObject root_, bool includeInactive_) where T : class =>
        Pick<T>(root_.DepthFirstPreTraversal(includeInactive_), null);

    /// <inheritdoc cref="DepthFirstPreTraversal{T}(SceneObject, bool)"/>
    public static IEnumerable<T> DepthFirstPostTraversal<T>(this SceneObject root_, bool includeInactive_, Func<T, bool>? where_ = null)
        where T : class => Pick(root_.DepthFirstPostTraversal(includeInactive_), where_);

    /// <summary>Adds the object and everything below it to the list, parents first.</summary>
    public static List<SceneObject> GetAllGameObjectsInHierarchy(this SceneObject parent_, List<SceneObject>? list_ = null) =>
        Collect(parent_, static (_, _) => true, "", list_);

    /// <summary>The object itself, or the first one below it that has the tag.</summary>
    public static SceneObject? FindChildWithTag(this SceneObject parent_, string tag_)
    {
        foreach (SceneObject candidate in parent_.DepthFirstPreTraversal(true))
        {
            if (candidate.Tag == tag_) return candidate;
        }

        return null;
    }

    /// <summary>Adds all that have the tag to the list, parents first.</summary>
    public static List<SceneObject> FindChildrenWithTag(this SceneObject parent_, string tag_, List<SceneObject>? list_ = null) =>
        Collect(parent_, static (candidate, tag) => candidate.Tag == tag, tag_, list_);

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
