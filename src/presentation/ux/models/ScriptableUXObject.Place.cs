using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Drawing;
using Bounds = Stage.Bounds;

namespace CV.Praxel;

/// <remarks>Where the body is, and how it looks.</remarks>
public partial class ScriptableUXObject
{
    /// <summary>In the world; the rotation is in degrees.</summary>
    public ScriptTransform Transform { get; } = new();

    /// <summary>Where scripts let the object return to.</summary>
    public ScriptTransform HomeTransform { get; } = new();

    /// <summary>What <see cref="Transform"/> changes by in a second.</summary>
    public ScriptTransform Velocity { get; } = new(FVector3.Zero, FVector3.Zero, FVector3.Zero);

    public ScriptColor Tint { get; } = new(CVColor.white);

    public ScriptColor HomeTint { get; private set; } = new(CVColor.white);

    /// <summary>The name of the layer.</summary>
    public GetterSetter<string?> Layer => throw Missing(nameof(Layer));

    public ScriptVector3 Position => Transform.Position;

    public ScriptVector3 Rotation => Transform.Rotation;

    public ScriptVector3 Scale => Transform.Scale;

    public FixedPointNumber Radius => throw Missing(nameof(Radius));

    /// <summary>With the scale of the model.</summary>
    public FVector3 TotalScale => throw Missing(nameof(TotalScale));

    public bool Visible
    {
        get => throw Missing(nameof(Visible));
        set => throw Missing(nameof(Visible));
    }

    public Bounds WorldBounds => throw Missing(nameof(WorldBounds));

    /// <summary>In pixels from the middle of the screen.</summary>
    public Bounds ScreenBounds => throw Missing(nameof(ScreenBounds));

    /// <summary>The nearest object at a point of the screen, in pixels.</summary>
    public static ScriptableUXObject? AtScreenPosition(Vector2 pos_, bool requireHandlesTap_) =>
        AtScreenPosition(pos_, Camera.Main, requireHandlesTap_);

    public static ScriptableUXObject? AtScreenPosition(Vector2 pos_, Camera? camera_, bool requireHandlesTap_) =>
        throw Missing(nameof(AtScreenPosition));

    public FVector3 Front(FixedPointNumber distance_) => throw Missing(nameof(Front));

    public FVector3 Back(FixedPointNumber distance_) => throw Missing(nameof(Back));

    public FVector3 ForwardOffset(FixedPointNumber offset_) => throw Missing(nameof(ForwardOffset));

    /// <param name="restore_">Gives the collider its first size back.</param>
    public void UpdateBoxCollider(bool restore_) => throw Missing(nameof(UpdateBoxCollider));

    public void Fade(bool show_) => throw Missing(nameof(Fade));

    public void SetHomeTint(CVColor home_tint) => HomeTint = new ScriptColor(home_tint);

    public void SetMaterialParamFloat(int materialIndex_, string propertyName_, float v_) => throw Missing(nameof(SetMaterialParamFloat));

    public void SetMaterialParamColor(int materialIndex_, string propertyName_, CVColor c_) => throw Missing(nameof(SetMaterialParamColor));

    private static ScriptMembers<ScriptableUXObject> AddPlace(ScriptMembers<ScriptableUXObject> members) => members
        .Value("transform", shown => shown.Transform)
        .Value("position", shown => shown.Position)
        .Value("rotation", shown => shown.Rotation)
        .Value("scale", shown => shown.Scale)
        .Value("velocity", shown => shown.Velocity)
        .Value("home", shown => shown.HomeTransform)
        .Value("total_scale", shown => shown.TotalScale)
        .Value("radius", shown => shown.Radius)
        .Settable("visible", shown => shown.Visible, (shown, visible) => shown.Visible = visible)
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
}
