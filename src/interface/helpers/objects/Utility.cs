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
    public static bool IsChild(Transform? parent, Transform? child) =>
        parent is { IsAlive: true } && child is { IsAlive: true } && child.IsWithin(parent);

    /// <summary>
    /// Switches an object on with what belongs to it: where none of its children is on, all of them are switched on the same way. Where
    /// one is, that choice stays. Off means the object alone.
    /// </summary>
    public static void SetActive(SceneObject? gob, bool active)
    {
        if (gob is not { IsAlive: true }) return;
        gob.SetActive(active);
        if (!active) return;
        foreach (Transform child in gob.Transform.Children)
        {
            if (child.SceneObject.IsActive) return;
        }

        SetActiveChildren(gob, true);
    }

    /// <summary>Switches each child as <see cref="SetActive"/> does, but leaves the object as it is.</summary>
    public static void SetActiveChildren(SceneObject gob, bool state)
    {
        foreach (Transform child in gob.Transform.Children) SetActive(child.SceneObject, state);
    }

    public static void SetActiveSelf(SceneObject gob, bool state) => gob.SetActive(state);

    /// <summary>Whether it and everything above it is on.</summary>
    public static bool GetActive(SceneObject? gob) => gob is { IsActiveInHierarchy: true };

    /// <summary>The nearest object of exactly that name below the parent, inactive ones included.</summary>
    public static SceneObject? GetNamedChild(SceneObject? parent, string? name) => GetNamedChild<SceneObject>(parent, name);

    /// <summary>The component of the nearest object that has both the name and such a component.</summary>
    public static T? GetNamedChild<T>(SceneObject? parent, string? name) where T : EngineObject
    {
        if (parent is not { IsAlive: true }) return null;
        Queue<Transform> level = _toSearch ??= new();
        Transform? at = parent.Transform;
        do
        {
            foreach (Transform child in at.Children)
            {
                if (child.Name == name && (child.SceneObject as T ?? child.SceneObject.Get<T>()) is { } found)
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
    public static SceneObject? GetNamedChildSubstring(SceneObject? parent, string name)
    {
        if (parent is not { IsAlive: true }) return null;
        foreach (Transform child in parent.Transform.Children)
        {
            if (child.Name.Contains(name, StringComparison.Ordinal)) return child.SceneObject;
        }

        return null;
    }

    /// <summary>The first one on the object or below it, parents first, inactive ones included.</summary>
    public static T? FindComponent<T>(SceneObject? parent) where T : class => parent?.GetBelow<T>(includeInactive: true);

    /// <summary>From the +x axis to a direction on the ground, in degrees; below zero towards +z.</summary>
    public static float Get2DAngle(Vector3 targetPosition)
    {
        var ground = new Vector2(targetPosition.X, targetPosition.Z);
        float length = ground.Length();
        ground = length > 0.00001f ? ground / length : Vector2.Zero;
        return MathF.Acos(ground.X) * (ground.Y > 0 ? -57.29578f : 57.29578f);
    }
}
