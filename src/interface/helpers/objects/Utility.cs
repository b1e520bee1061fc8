using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;

namespace CV.Praxel;

/// <summary>Finds parts of loaded templates, and switches them on and off.</summary>
public static class Utility
{
    /// <summary>
    /// The transforms that a search has still to look into. A search calls nobody, so that one queue serves all of a thread.
    /// </summary>
    [ThreadStatic]
    private static Queue<Transform>? _toSearch;

    /// <summary>Whether the child is the parent, or hangs somewhere below it.</summary>
    public static bool IsChild(Transform? parent_, Transform? child_) =>
        parent_ is { IsAlive: true } && child_ is { IsAlive: true } && child_.IsWithin(parent_);

    /// <summary>
    /// Switches an object on with what belongs to it: where none of its children is on, all of them are switched on the same way. Where
    /// one is, that choice stays. Off means the object alone.
    /// </summary>
    public static void SetActive(SceneObject? gob_, bool active_)
    {
        if (gob_ is not { IsAlive: true }) return;
        gob_.SetActive(active_);
        if (!active_) return;
        foreach (Transform child in gob_.Transform.Children)
        {
            if (child.SceneObject.IsActive) return;
        }

        SetActiveChildren(gob_, true);
    }

    /// <summary>Switches each child as <see cref="SetActive"/> does, but leaves the object as it is.</summary>
    public static void SetActiveChildren(SceneObject gob_, bool state_)
    {
        foreach (Transform child in gob_.Transform.Children) SetActive(child.SceneObject, state_);
    }

    public static void SetActiveSelf(SceneObject gob_, bool state_) => gob_.SetActive(state_);

    /// <summary>Whether it and everything above it is on.</summary>
    public static bool GetActive(SceneObject? gob_) => gob_ is { IsActiveInHierarchy: true };

    /// <summary>The nearest object of exactly that name below the parent, inactive ones included.</summary>
    public static SceneObject? GetNamedChild(SceneObject? parent_, string? name_) => GetNamedChild<SceneObject>(parent_, name_);

    /// <summary>The component of the nearest object that has both the name and such a component.</summary>
    public static T? GetNamedChild<T>(SceneObject? parent_, string? name_) where T : EngineObject
    {
        if (parent_ is not { IsAlive: true }) return null;
        Queue<Transform> level = _toSearch ??= new();
        Transform? at = parent_.Transform;
        do
        {
            foreach (Transform child in at.Children)
            {
                if (child.Name == name_ && (child.SceneObject as T ?? child.SceneObject.Get<T>()) is { } found)
                {
                    level.Clear();
                    return found;
                }

                if (child.Children.Count > 0) level.Enqueue(child);
            }
        }
        while (level.TryDequeue(out at));
        return null;
    }

    /// <summary>The first direct child with that text in its name.</summary>
    public static SceneObject? GetNamedChildSubstring(SceneObject? parent_, string name_)
    {
        if (parent_ is not { IsAlive: true }) return null;
        foreach (Transform child in parent_.Transform.Children)
        {
            if (child.Name.Contains(name_, StringComparison.Ordinal)) return child.SceneObject;
        }

        return null;
    }

    /// <summary>The first one on the object or below it, parents first, inactive ones included.</summary>
    public static T? FindComponent<T>(SceneObject? parent_) where T : class => parent_?.GetBelow<T>(includeInactive: true);

    /// <summary>From the +x axis to a direction on the ground, in degrees; below zero towards +z.</summary>
    public static float Get2DAngle(Vector3 targetPosition_)
    {
        var ground = new Vector2(targetPosition_.X, targetPosition_.Z);
        float length = ground.Length();
        ground = length > 0.00001f ? ground / length : Vector2.Zero;
        return MathF.Acos(ground.X) * (ground.Y > 0 ? -57.29578f : 57.29578f);
    }
}
