using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.CompilerServices;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Ivra;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Particles;
using Stage.Physics;
using Bounds = Stage.Bounds;

namespace CV.Praxel;

/// <remarks>Where the body is, and how it looks.</remarks>
public partial class ScriptableUXObject
{
    /// <summary>How far a collider may reach that is fitted to what it surrounds.</summary>
    private static readonly Vector3 _largestCollider = new(1, 0.5f, 1);

    private static readonly Action<ScriptableUXObject> _updateTint = static shown => shown._materials?.Tint(shown.Tint.Get().ToEngineColor());
    private static readonly Action<ScriptableUXObject> _updateLayer = static shown => shown.UpdateLayer();

    private ModelMaterials? _materials;
    private string? _layer;

    /// <summary>The visibility that was asked for before there was anything to see.</summary>
    private bool? _visibleFromStart;

    /// <summary>How the body goes back to its pool.</summary>
    private readonly Dictionary<Renderer, bool> _firstEnabled = [];

    private Refit _refit;
    private Bounds? _firstCollider;

    private enum Refit
    {
        None,
        Fit,
        Restore,
    }

    /// <summary>In the world; the rotation is in degrees.</summary>
    public ScriptTransform Transform { get; } = new() { Scope = "UX" };

    /// <summary>Where scripts let the object return to.</summary>
    public ScriptTransform HomeTransform { get; } = new() { Scope = "UX" };

    /// <summary>The change of <see cref="Transform"/> in a second.</summary>
    public ScriptTransform Velocity { get; } = new(FVector3.Zero, FVector3.Zero, FVector3.Zero) { Scope = "UX" };

    public ScriptColor Tint { get; } = new(CVColor.white, "UX");

    public ScriptColor HomeTint { get; private set; } = new(CVColor.white);

    /// <summary>The name of the layer. An unknown one changes nothing.</summary>
    public GetterSetter<string?> Layer => field ??= new GetterSetter<string?>(() => _layer ?? Proto?.Layer, layer => _layer = layer, "UX", true);

    public ScriptVector3 Position => Transform.Position;

    public ScriptVector3 Rotation => Transform.Rotation;

    public ScriptVector3 Scale => Transform.Scale;

    public FixedPointNumber Radius => (Proto?.Model?.Radius ?? FixedPointNumber.Zero) * ModelScale * FixedPointNumber.Abs(Scale.x.Get());

    /// <summary>With the scale of the model.</summary>
    public FVector3 TotalScale => Scale.Get() * ModelScale;

    public bool Visible
    {
        get
        {
            if (!Started && _visibleFromStart is { } later) return later;
            using Pool<List<Renderer>>.Returner _ = ListPool<Renderer>.Use(out List<Renderer> renderers);
            GameObject?.GetAllBelow(renderers);
            return renderers.Exists(static renderer => renderer.Enabled);
        }
        set
        {
            if (!Started) _visibleFromStart = value;
            using Pool<List<Renderer>>.Returner _ = ListPool<Renderer>.Use(out List<Renderer> renderers);
            GameObject?.GetAllBelow(renderers);
            foreach (Renderer renderer in renderers)
            {
                _firstEnabled.TryAdd(renderer, renderer.Enabled);
                renderer.Enabled = value;
            }
        }
    }

    public Bounds WorldBounds
    {
        get
        {
            if (GameObject is not { IsAlive: true } body) return new Bounds(Position.Get().ToVector3(), Vector3.Zero);
            var bounds = new Bounds(body.Transform.Position, Vector3.Zero);
            foreach (Renderer renderer in _materials?.Renderers ?? []) Include(renderer);
            foreach (SceneObject attached in Attachments.Values)
            {
                if (attached.GetBelow<ParticleSystem>() is null)
                    Include(attached.GetBelow<SkinnedMeshRenderer>() ?? attached.GetBelow<Renderer>());
            }
            return bounds;

            // A renderer without a mesh has its bounds at the origin.
            void Include(Renderer? renderer)
            {
                if (renderer?.Bounds is { } own && own.Size.LengthSquared() > 1e-10f) bounds = bounds.Including(own);
            }
        }
    }

    /// <summary>In pixels from the middle of the screen.</summary>
    public Bounds ScreenBounds
    {
        get
        {
            if (Camera.Main is not { } camera) return default;
            Bounds world = WorldBounds;
            Vector3 min = new(float.PositiveInfinity), max = new(float.NegativeInfinity);
            for (int corner = 0; corner < 8; corner++)
            {
                var side = new Vector3(corner & 1, corner >> 1 & 1, corner >> 2);
                Vector3 point = camera.WorldToScreen(world.Min + world.Size * side);
                (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
            }
            Vector3 place = camera.WorldToScreen(GameObject is { IsAlive: true } body ? body.Transform.Position : world.Centre);
            return new Bounds(place - new Vector3(Screen.Width / 2f, Screen.Height / 2f, 0), max - min);
        }
    }

    private TransformLink Link => field ??= new TransformLink(Transform);

    private bool HandlesTap => this.ScriptGetOrDefault("handles_tap", this.Param("handles_tap", false));

    private FixedPointNumber ModelScale => Proto?.Model?.Scale ?? FixedPointNumber.One;

    /// <summary>The nearest object at a point of the screen, in pixels.</summary>
    public static ScriptableUXObject? AtScreenPosition(Vector2 pos, bool requireHandlesTap) =>
        AtScreenPosition(pos, Camera.Main, requireHandlesTap);

    public static ScriptableUXObject? AtScreenPosition(Vector2 pos, Camera? camera, bool requireHandlesTap)
    {
        if (camera is not { IsAlive: true }) return null;
        var buffer = default(Hits);
        Span<RayHit> hits = buffer;
        hits = hits[..Stage.Engine.Current.Physics.Cast(camera.ScreenRay(pos), hits)];
        foreach (RayHit hit in hits)
        {
            if (FromGameObject(hit.Collider.SceneObject) is { } shown && (!requireHandlesTap || shown.HandlesTap)) return shown;
        }
        return null;
    }

    /// <summary>The place at a distance from the object, on the side that it faces where it isn't mirrored.</summary>
    public FVector3 Front(FixedPointNumber distance) => Position.Get() + Aside(distance);

    public FVector3 Back(FixedPointNumber distance) => Position.Get() - Aside(distance);

    public FVector3 ForwardOffset(FixedPointNumber offset) => Transform.Forward * offset;

    /// <summary>Fits the collider to the skins in the next frame.</summary>
    /// <param name="restore">Gives the collider its first size back.</param>
    public void UpdateBoxCollider(bool restore)
    {
        if (GameObject?.GetBelow<BoxCollider>() is { } collider)
        {
            _firstCollider ??= new Bounds(collider.Centre, collider.Size);
            _refit = restore ? Refit.Restore : Refit.Fit;
        }
        foreach (Renderer renderer in _materials?.Renderers ?? [])
        {
            if (renderer is SkinnedMeshRenderer skin) skin.UpdatesOffScreen = true;
        }
    }

    public void Fade(bool show)
    {
        if (GameObject?.GetBelow<CVFade>() is not { } fade) Log.Warning($"ScriptableUXObject: {GameObject?.Name} is missing a CVFade component.");
        else if (show) fade.Show();
        else fade.Hide();
    }

    /// <summary>
    /// Tints these materials from now on, and again after they were changed. An owner below the body calls it; at its start, the object
    /// asks all of them itself.
    /// </summary>
    public void TakeMaterials(IMaterialOwner owner)
    {
        if (_materials is null) return;
        _materials.Add(owner.OwnedMaterials);
        _materials.Tint(Tint.Get().ToEngineColor());
    }

    public void SetHomeTint(CVColor home_tint) => HomeTint = new ScriptColor(home_tint);

    public void SetMaterialParamFloat(int materialIndex, string propertyName, float v)
    {
        foreach (Material material in _materials?.At(materialIndex) ?? []) material.SetFloat(propertyName, v);
    }

    public void SetMaterialParamColor(int materialIndex, string propertyName, CVColor c)
    {
        foreach (Material material in _materials?.At(materialIndex) ?? []) material.SetColour(propertyName, c.ToEngineColor());
    }

    private static ScriptMembers<ScriptableUXObject> AddPlace(ScriptMembers<ScriptableUXObject> members) => members
        .Value("transform", shown => shown.Transform)
        .Value("position", shown => shown.Position)
        .Value("rotation", shown => shown.Rotation)
        .Value("scale", shown => shown.Scale)
        .Value("velocity", shown => shown.Velocity)
        .Value("home", shown => shown.HomeTransform)
        .Value("total_scale", shown => shown.TotalScale)
        .Value("radius", shown => shown.Radius)
        .Kept("visible", shown => new VisibleValue(shown))
        .Value("layer", shown => shown.Layer)
        .Value("tint", shown => shown.Tint)
        .Value("home_tint", shown => shown.HomeTint)
        .Function("front", shown => shown.Front)
        .Function("back", shown => shown.Back)
        .Function("forward_offset", shown => shown.ForwardOffset)
        .Function("fade", shown => shown.Fade)
        .Function("set_home_tint", shown => shown.SetHomeTint)
        .Function("set_material_param_float", shown => shown.SetMaterialParamFloat)
        .Function("set_material_param_color", shown => shown.SetMaterialParamColor);

    private FVector3 Aside(FixedPointNumber distance) =>
        FVector3.UnitX * (Scale.x.Get() > FixedPointNumber.Zero ? Radius + distance : -(Radius + distance));

    /// <summary>Puts the body into its layer, with things that hang on it without being below it.</summary>
    private void UpdateLayer()
    {
        if (GameObject is not { IsAlive: true } body || Layer.Get() is not { Length: > 0 } layer) return;
        body.SetLayer(layer, true);
        foreach (SceneObject attached in Attachments.Values)
        {
            if (attached.Get<ObjectTracker>() is not null) attached.SetLayer(layer, true);
        }
    }

    private void RefitCollider(Refit refit)
    {
        _refit = Refit.None;
        if (GameObject?.GetBelow<BoxCollider>(includeInactive: refit == Refit.Restore) is not { } collider) return;
        if (refit == Refit.Restore)
        {
            if (_firstCollider is { } first) (collider.Centre, collider.Size) = (first.Centre, first.Size);
            return;
        }

        using Pool<List<SkinnedMeshRenderer>>.Returner _ = ListPool<SkinnedMeshRenderer>.Use(out List<SkinnedMeshRenderer> skins);
        GameObject.GetAllBelow(skins);
        if (skins.Count == 0) return;
        Bounds bounds = default;
        foreach (SkinnedMeshRenderer skin in skins) bounds = bounds.Including(skin.LocalBounds);
        collider.Centre = bounds.Centre;
        Vector3 scale = Vector3.Abs(Scale.Get().ToVector3());
        // No collider would fit an object that is scaled to nothing.
        if (scale.X * scale.Y * scale.Z != 0) collider.Size = Vector3.Min(bounds.Size / scale, _largestCollider);
    }

    /// <summary>Room for as many hits as one look at a point considers.</summary>
    [InlineArray(32)]
    private struct Hits
    {
        private RayHit _first;
    }

    /// <summary>
    /// The object's visibility for scripts. As long as there is nothing to see, also setting the value that is read already counts as a
    /// change.
    /// </summary>
    private sealed class VisibleValue(ScriptableUXObject shown)
        : GetterSetter<bool>(() => shown.Visible, visible => shown.Visible = visible, "UX", true)
    {
        public override void Set(bool value)
        {
            if (shown.Started) base.Set(value);
            else shown.Visible = value;
        }
    }
}
