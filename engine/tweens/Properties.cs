using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using System.Numerics;
using System.Reflection;
using Stage.Drawing;
using Stage.Physics;
using Stage.UI;

namespace Stage.Tweens;

/// <summary>All that tweens and clips can move. A component gets its rows here together with the members that they move.</summary>
public static class Properties
{
    private const string MaterialPrefix = "material_";

    private static readonly Dictionary<string, Property> _byName = new(StringComparer.OrdinalIgnoreCase);
    private static readonly ConcurrentDictionary<ShaderProperty, Property<Material, Vector4>> _values = [];
    private static readonly ConcurrentDictionary<ShaderProperty, Property<Material, Vector4>> _tilings = [];
    private static readonly ConcurrentDictionary<ShaderProperty, Property<Material, Vector2>> _offsets = [];
    private static readonly ConcurrentDictionary<ShaderProperty, Property<Material, Vector2>> _scales = [];
    private static readonly ConcurrentDictionary<ShaderProperty, Property<Renderer, Vector4>> _drawnValues = [];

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

    public static Property<RigidBody, Vector3> BodyPosition { get; } = new(b => b.Position, (b, v) => b.Position = v);
    public static Property<RigidBody, Vector3> BodyLocalPosition { get; } =
        new(b => b.Transform.LocalPosition, (b, v) => b.Transform.LocalPosition = v);
    public static Property<RigidBody, Quaternion> BodyRotation { get; } = new(b => b.Rotation, (b, v) => b.Rotation = v);
    public static Property<RigidBody2D, Vector2> BodyPosition2D { get; } = new(b => b.Position, (b, v) => b.Position = v);
    public static Property<RigidBody2D, float> BodyRotation2D { get; } = new(b => b.Rotation, (b, v) => b.Rotation = v);

    public static Property<CanvasGroup, float> GroupAlpha { get; } = new(g => g.Alpha, (g, v) => g.Alpha = v);
    public static Property<Graphic, Colour> GraphicColour { get; } = new(g => g.Colour, (g, v) => g.Colour = v);
    public static Property<Image, float> FillAmount { get; } = new(i => i.FillAmount, (i, v) => i.FillAmount = v);
    public static Property<Outline, Colour> OutlineColour { get; } = new(o => o.Colour, (o, v) => o.Colour = v);
    public static Property<Outline, Vector2> OutlineDistance { get; } = new(o => o.Distance, (o, v) => o.Distance = v);
    public static Property<Slider, float> SliderValue { get; } = new(s => s.Value, (s, v) => s.Value = v);
    public static Property<ScrollView, Vector2> ScrollPosition { get; } =
        new(s => s.NormalizedPosition, (s, v) => s.NormalizedPosition = v);

    public static Property<LayoutElement, Vector2> MinSize { get; } =
        new(e => new(e.MinWidth, e.MinHeight), (e, v) => (e.MinWidth, e.MinHeight) = (v.X, v.Y));
    public static Property<LayoutElement, Vector2> PreferredSize { get; } =
        new(e => new(e.PreferredWidth, e.PreferredHeight), (e, v) => (e.PreferredWidth, e.PreferredHeight) = (v.X, v.Y));
    public static Property<LayoutElement, Vector2> FlexibleSize { get; } =
        new(e => new(e.FlexibleWidth, e.FlexibleHeight), (e, v) => (e.FlexibleWidth, e.FlexibleHeight) = (v.X, v.Y));

    public static Property<Camera, float> FieldOfView { get; } = new(c => c.FieldOfView, (c, v) => c.FieldOfView = v);
    public static Property<Camera, float> OrthographicSize { get; } = new(c => c.OrthographicSize, (c, v) => c.OrthographicSize = v);

    public static Property<Camera, float> CameraAspect { get; } = new(c => c.Aspect, (c, v) => c.Aspect = v);
    public static Property<Camera, float> CameraNear { get; } = new(c => c.Near, (c, v) => c.Near = v);
    public static Property<Camera, float> CameraFar { get; } = new(c => c.Far, (c, v) => c.Far = v);
    public static Property<Camera, Colour> CameraBackground { get; } = new(c => c.Background, (c, v) => c.Background = v);
    public static Property<Camera, Rect> CameraViewport { get; } = new(c => c.Viewport, (c, v) => c.Viewport = v);
    public static Property<Camera, Rect> CameraPixelRect { get; } = new(c => c.PixelRect, (c, v) => c.PixelRect = v);

    /// <summary>For what is meant to end with the other tweens of a camera, not with those of its transform.</summary>
    public static Property<Camera, Vector3> CameraPosition { get; } =
        new(c => c.Transform.LocalPosition, (c, v) => c.Transform.LocalPosition = v);
    /// <inheritdoc cref="CameraPosition"/>
    public static Property<Camera, Quaternion> CameraRotation { get; } =
        new(c => c.Transform.LocalRotation, (c, v) => c.Transform.LocalRotation = v);

    public static Property<Light, Colour> LightColour { get; } = new(l => l.Colour, (l, v) => l.Colour = v);
    public static Property<Light, float> LightIntensity { get; } = new(l => l.Intensity, (l, v) => l.Intensity = v);
    public static Property<Light, float> LightShadowStrength { get; } = new(l => l.ShadowStrength, (l, v) => l.ShadowStrength = v);

    public static Property<LineRenderer, Colour> LineStartColour { get; } = new(l => l.StartColour, (l, v) => l.StartColour = v);
    public static Property<LineRenderer, Colour> LineEndColour { get; } = new(l => l.EndColour, (l, v) => l.EndColour = v);

    /// <summary>At the object, then at the end.</summary>
    public static Property<TrailRenderer, Vector2> TrailWidths { get; } =
        new(t => new(t.StartWidth, t.EndWidth), (t, v) => (t.StartWidth, t.EndWidth) = (v.X, v.Y));
    public static Property<TrailRenderer, float> TrailTime { get; } = new(t => t.Time, (t, v) => t.Time = v);

    public static Property<Material, Colour> MaterialColour { get; } = new(m => m.Colour, (m, v) => m.Colour = v);
    public static Property<Material, Vector2> MaterialTextureOffset { get; } = new(m => m.MainTextureOffset, (m, v) => m.MainTextureOffset = v);
    public static Property<Material, Vector2> MaterialTextureScale { get; } = new(m => m.MainTextureScale, (m, v) => m.MainTextureScale = v);

    /// <summary>A value of materials, by its name: all four numbers of it, of which a plain number is the first.</summary>
    public static Property<Material, Vector4> MaterialValue(ShaderProperty value) =>
        _values.GetOrAdd(value, static value => new(m => m.GetVector(value), (m, v) => m.SetVector(value, v), value.Name));

    /// <summary>The tiling of a texture of materials: how often it repeats, then its offset.</summary>
    public static Property<Material, Vector4> MaterialTextureTiling(ShaderProperty texture) =>
        _tilings.GetOrAdd(texture, static texture => new(
            m => new Vector4(m.GetTextureScale(texture), m.GetTextureOffset(texture).X, m.GetTextureOffset(texture).Y),
            (m, v) =>
            {
                m.SetTextureScale(texture, new Vector2(v.X, v.Y));
                m.SetTextureOffset(texture, new Vector2(v.Z, v.W));
            },
            texture.Name));

    /// <summary>The offset of a texture alone, so that its repeats can move at the same time.</summary>
    public static Property<Material, Vector2> MaterialOffset(ShaderProperty texture) => _offsets.GetOrAdd(
        texture, static texture => new(m => m.GetTextureOffset(texture), (m, v) => m.SetTextureOffset(texture, v), texture.Name));

    /// <summary>How often a texture repeats.</summary>
    public static Property<Material, Vector2> MaterialScale(ShaderProperty texture) => _scales.GetOrAdd(
        texture, static texture => new(m => m.GetTextureScale(texture), (m, v) => m.SetTextureScale(texture, v), texture.Name));

    /// <summary>
    /// By the name that it has here, with a small first letter. "material_Color" is a value of the materials that only this renderer
    /// draws with.
    /// </summary>
    public static Property? Find(string name)
    {
        if (name.StartsWith(MaterialPrefix, StringComparison.Ordinal))
        {
            return _drawnValues.GetOrAdd(name[(MaterialPrefix.Length - 1)..], static value => new(
                r => r.MaterialOf(0)?.GetVector(value) ?? default, (r, v) => r.SetOwn(value, v), value.Name));
        }

        if (_byName.Count == 0)
        {
            foreach (PropertyInfo row in typeof(Properties).GetProperties()) _byName.Add(row.Name, (Property)row.GetValue(null)!);
        }

        return _byName.GetValueOrDefault(name);
    }
}
