/*
 * Pairs each movable value with a getter and a setter on the type that owns it. Code can use a row
 * directly or ask Find for it by name. Find fills its dictionary by reflection over the public
 * properties, so a new row can be found without being registered anywhere else.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using System.Reflection;

namespace Stage.Tweens;

/// <summary>All that tweens and clips can move. A component gets its rows here together with the members that they move.</summary>
public static class Properties
{
    /// <summary>
    /// Ignores case, so "localPosition" finds LocalPosition; two rows whose names differ only in
    /// case would make Add throw.
    /// </summary>
    private static readonly Dictionary<string, Property> s_byName = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Above 0.5 the object is active.</summary>
    public static Property<SceneObject, float> Active { get; } = new(o => o.IsActive ? 1 : 0, (o, v) => o.SetActive(v > 0.5f));

    public static Property<Transform, Vector3> Position { get; } = new(t => t.Position, (t, v) => t.Position = v);
    public static Property<Transform, Vector3> LocalPosition { get; } = new(t => t.LocalPosition, (t, v) => t.LocalPosition = v);
    public static Property<Transform, Quaternion> Rotation { get; } = new(t => t.Rotation, (t, v) => t.Rotation = v);
    public static Property<Transform, Quaternion> LocalRotation { get; } = new(t => t.LocalRotation, (t, v) => t.LocalRotation = v);
    public static Property<Transform, Vector3> LocalScale { get; } = new(t => t.LocalScale, (t, v) => t.LocalScale = v);

    public static Property<RectTransform, Vector2> AnchoredPosition { get; } =
        new(t => t.AnchoredPosition, (t, v) => t.AnchoredPosition = v);
    public static Property<RectTransform, Vector3> AnchoredPosition3D { get; } =
        new(t => t.AnchoredPosition3D, (t, v) => t.AnchoredPosition3D = v);
    public static Property<RectTransform, Vector2> AnchorMin { get; } = new(t => t.AnchorMin, (t, v) => t.AnchorMin = v);
    public static Property<RectTransform, Vector2> AnchorMax { get; } = new(t => t.AnchorMax, (t, v) => t.AnchorMax = v);
    public static Property<RectTransform, Vector2> Pivot { get; } = new(t => t.Pivot, (t, v) => t.Pivot = v);
    public static Property<RectTransform, Vector2> SizeDelta { get; } = new(t => t.SizeDelta, (t, v) => t.SizeDelta = v);

    /// <summary>By the name that it has here, with a small first letter.</summary>
    public static Property? Find(string name)
    {
        // Empty means not filled yet, so the reflection runs on the first search and later ones
        // only look up.
        if (s_byName.Count == 0)
        {
            // Without flags, GetProperties gives the public properties, static ones too, and null
            // serves as the instance. Every public property of this class must therefore hold a
            // Property, or the cast throws.
            foreach (PropertyInfo row in typeof(Properties).GetProperties()) s_byName.Add(row.Name, (Property)row.GetValue(null)!);
        }

        // An unknown name gives null, but a null name throws.
        return s_byName.GetValueOrDefault(name);
    }
}
