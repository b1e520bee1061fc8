using System;
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using CV.Core.Collections;
using Stage;

namespace CV.Praxel;

/// <remarks>Children, components and layers of objects. Where a target may be gone already, nothing happens then.</remarks>
public static partial class EngineExtensions
{
    /// <summary>The nearest object of that name below the parent; where there is none, a new child that lies at its origin.</summary>
    public static SceneObject GetOrCreateChild(this SceneObject parent, string name)
    {
        if (Utility.GetNamedChild(parent, name) is { } found) return found;
        var child = new SceneObject(name);
        child.Transform.SetParent(parent.Transform);
        (child.Transform.LocalPosition, child.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        return child;
    }

    /// <inheritdoc cref="GetOrCreateChild(SceneObject, string)"/>
    public static SceneObject GetOrCreateChild(this Component parent, string name) => parent.SceneObject.GetOrCreateChild(name);

    /// <summary>The child's component of that type. Child and component are added where they are missing.</summary>
    public static T GetOrCreateChild<T>(this SceneObject parent, string name) where T : Component =>
        parent.GetOrCreateChild(name).GetOrAddComponent<T>()!;

    /// <inheritdoc cref="GetOrCreateChild{T}(SceneObject, string)"/>
    public static T GetOrCreateChild<T>(this Component parent, string name) where T : Component =>
        parent.SceneObject.GetOrCreateChild<T>(name);

    /// <summary>Copies a template, or the object of a component, to below the parent. The copy keeps its local placement.</summary>
    public static T InstantiateChild<T>(this SceneObject parent, T template) where T : EngineObject => template.Copy(parent.Transform);

    [return: NotNullIfNotNull(nameof(sceneObject))]
    public static T? GetOrAddComponent<T>(this SceneObject? sceneObject) where T : Component =>
        sceneObject is { IsAlive: true } ? sceneObject.Get<T>() ?? sceneObject.Add<T>() : null;

    /// <summary>The nearest one above the object, which itself isn't searched.</summary>
    public static T? FindInAncestors<T>(this SceneObject? sceneObject) where T : class =>
        sceneObject?.Transform.Parent?.SceneObject.GetAbove<T>(includeInactive: true);

    /// <inheritdoc cref="FindInAncestors{T}(SceneObject)"/>
    public static T? FindInAncestors<T>(this Component? component) where T : class => component?.SceneObject.FindInAncestors<T>();

    /// <summary>Switches off the objects with such a component, the object itself included, as far as they are active.</summary>
    public static void DeactivateAllChildren<T>(this SceneObject? gameObject) where T : Component
    {
        if (gameObject is not { IsAlive: true }) return;
        var found = new List<T>();
        gameObject.GetAllBelow(found);
        foreach (T component in found) component.SetGameObjectActive(false);
    }

    /// <summary>Everything below goes along, inactive objects too.</summary>
    public static void SetLayers(this SceneObject sceneObject, int layer)
    {
        sceneObject.Layer = layer;
        foreach (Transform child in sceneObject.Transform.Children) child.SceneObject.SetLayers(layer);
    }

    /// <summary>The children stay until the end of the frame, unless they are to go at once.</summary>
    public static void DestroyAllChildren(this SceneObject? gameObject, bool immediate = false)
    {
        if (gameObject is not { IsAlive: true }) return;
        // Hooks of a dying child may change the list.
        using ScratchList<SceneObject> children = ScratchList.Create<SceneObject>(gameObject.Transform.Children.Count);
        foreach (Transform child in gameObject.Transform.Children) children.Add(child.SceneObject);
        for (int i = 0; i < children.Count; i++)
        {
            if (immediate) children[i].DestroyNow();
            else children[i].Destroy();
        }
    }

    /// <inheritdoc cref="DestroyAllChildren(SceneObject, bool)"/>
    public static void DestroyAllChildren(this Transform? transform, bool immediate = false) =>
        transform?.SceneObject.DestroyAllChildren(immediate);

    /// <summary>Destroys what tools have put there to look at: objects and components that are neither saved nor unloaded.</summary>
    public static void RecursivelyRemoveEditorPreviewObjects(this EngineObject? obj)
    {
        if (obj is not { IsAlive: true }) return;
        if ((obj as SceneObject ?? (obj as Component)?.SceneObject) is { } owner)
        {
            foreach (Transform child in (Transform[])[.. owner.Transform.Children])
                child.SceneObject.RecursivelyRemoveEditorPreviewObjects();
        }

        if (obj.Flags.HasFlag(ObjectFlags.NotSavedOrUnloaded)) obj.DestroyNow();
    }

    /// <summary>An action that does nothing any more once its target is gone.</summary>
    public static Action MakeSafeCallback<T>(this T target, Action<T> callback) where T : EngineObject => () =>
    {
        if (target is { IsAlive: true }) callback(target);
    };

    /// <inheritdoc cref="MakeSafeCallback{T}(T, Action{T})"/>
    public static Action<A1> MakeSafeCallback<T, A1>(this T target, Action<T, A1> callback) where T : EngineObject => first =>
    {
        if (target is { IsAlive: true }) callback(target, first);
    };

    /// <inheritdoc cref="MakeSafeCallback{T}(T, Action{T})"/>
    public static Action<A1, A2> MakeSafeCallback<T, A1, A2>(this T target, Action<T, A1, A2> callback) where T : EngineObject =>
        (first, second) =>
        {
            if (target is { IsAlive: true }) callback(target, first, second);
        };
}
