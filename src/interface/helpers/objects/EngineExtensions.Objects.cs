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
    public static SceneObject GetOrCreateChild(this SceneObject parent_, string name_)
    {
        if (Utility.GetNamedChild(parent_, name_) is { } found) return found;
        var child = new SceneObject(name_);
        child.Transform.SetParent(parent_.Transform);
        (child.Transform.LocalPosition, child.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        return child;
    }

    /// <inheritdoc cref="GetOrCreateChild(SceneObject, string)"/>
    public static SceneObject GetOrCreateChild(this Component parent_, string name_) => parent_.SceneObject.GetOrCreateChild(name_);

    /// <summary>The child's component of that type. Child and component are added where they are missing.</summary>
    public static T GetOrCreateChild<T>(this SceneObject parent_, string name_) where T : Component =>
        parent_.GetOrCreateChild(name_).GetOrAddComponent<T>()!;

    /// <inheritdoc cref="GetOrCreateChild{T}(SceneObject, string)"/>
    public static T GetOrCreateChild<T>(this Component parent_, string name_) where T : Component =>
        parent_.SceneObject.GetOrCreateChild<T>(name_);

    /// <summary>Copies a template, or the object of a component, to below the parent. The copy keeps its local placement.</summary>
    public static T InstantiateChild<T>(this SceneObject parent_, T template_) where T : EngineObject => template_.Copy(parent_.Transform);

    [return: NotNullIfNotNull(nameof(object_))]
    public static T? GetOrAddComponent<T>(this SceneObject? object_) where T : Component =>
        object_ is { IsAlive: true } ? object_.Get<T>() ?? object_.Add<T>() : null;

    /// <summary>The nearest one above the object, which itself isn't searched.</summary>
    public static T? FindInAncestors<T>(this SceneObject? object_) where T : class =>
        object_?.Transform.Parent?.SceneObject.GetAbove<T>(includeInactive: true);

    /// <inheritdoc cref="FindInAncestors{T}(SceneObject)"/>
    public static T? FindInAncestors<T>(this Component? component_) where T : class => component_?.SceneObject.FindInAncestors<T>();

    /// <summary>Switches off the objects with such a component, the object itself included, as far as they are active.</summary>
    public static void DeactivateAllChildren<T>(this SceneObject? gameObject_) where T : Component
    {
        if (gameObject_ is not { IsAlive: true }) return;
        var found = new List<T>();
        gameObject_.GetAllBelow(found);
        foreach (T component in found) component.SetGameObjectActive(false);
    }

    /// <summary>Everything below goes along, inactive objects too.</summary>
    public static void SetLayers(this SceneObject object_, int layer_)
    {
        object_.Layer = layer_;
        foreach (Transform child in object_.Transform.Children) child.SceneObject.SetLayers(layer_);
    }

    /// <summary>The children stay until the end of the frame, unless they are to go at once.</summary>
    public static void DestroyAllChildren(this SceneObject? gameObject_, bool immediate_ = false)
    {
        if (gameObject_ is not { IsAlive: true }) return;
        // Hooks of a dying child may change the list.
        using ScratchList<SceneObject> children = ScratchList.Create<SceneObject>(gameObject_.Transform.Children.Count);
        foreach (Transform child in gameObject_.Transform.Children) children.Add(child.SceneObject);
        for (int i = 0; i < children.Count; i++)
        {
            if (immediate_) children[i].DestroyNow();
            else children[i].Destroy();
        }
    }

    /// <inheritdoc cref="DestroyAllChildren(SceneObject, bool)"/>
    public static void DestroyAllChildren(this Transform? transform_, bool immediate_ = false) =>
        transform_?.SceneObject.DestroyAllChildren(immediate_);

    /// <summary>Destroys what tools have put there to look at: objects and components that are neither saved nor unloaded.</summary>
    public static void RecursivelyRemoveEditorPreviewObjects(this EngineObject? obj_)
    {
        if (obj_ is not { IsAlive: true }) return;
        if ((obj_ as SceneObject ?? (obj_ as Component)?.SceneObject) is { } owner)
        {
            foreach (Transform child in (Transform[])[.. owner.Transform.Children])
                child.SceneObject.RecursivelyRemoveEditorPreviewObjects();
        }

        if (obj_.Flags.HasFlag(ObjectFlags.NotSavedOrUnloaded)) obj_.DestroyNow();
    }

    /// <summary>An action that does nothing any more once its target is gone.</summary>
    public static Action MakeSafeCallback<T>(this T target_, Action<T> callback_) where T : EngineObject => () =>
    {
        if (target_ is { IsAlive: true }) callback_(target_);
    };

    /// <inheritdoc cref="MakeSafeCallback{T}(T, Action{T})"/>
    public static Action<A1> MakeSafeCallback<T, A1>(this T target_, Action<T, A1> callback_) where T : EngineObject => first =>
    {
        if (target_ is { IsAlive: true }) callback_(target_, first);
    };

    /// <inheritdoc cref="MakeSafeCallback{T}(T, Action{T})"/>
    public static Action<A1, A2> MakeSafeCallback<T, A1, A2>(this T target_, Action<T, A1, A2> callback_) where T : EngineObject =>
        (first, second) =>
        {
            if (target_ is { IsAlive: true }) callback_(target_, first, second);
        };
}
