using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Each object below it is a set of lights with its own render settings. One set is switched on at a time. In each frame it also gives the
/// light that moves through the scene, and the tint, to all shaders.
/// </summary>
public class CVLightingManager : ScriptBehaviour
{
    private static readonly ShaderProperty FXLightPositionAttr = "_FXLightPosition";
    private static readonly ShaderProperty FXLightColorAttr = "_FXLightColor";
    private static readonly ShaderProperty FXLightInvRangeSquaredAttr = "_FXLightInvRangeSquared";
    private static readonly ShaderProperty FXTintColorAttr = "_FXTintColor";
    private static readonly ShaderProperty FXTintAddAttr = "_FXTintAdd";

    private static CVLightingManager? _instance;

    private readonly Dictionary<string, CVRenderSettings?> _renderSettings = [];
    private string? _currentLightSet;
    private CVRenderSettings? _currentRenderSettings;

    /// <summary>The light that moves through the scene: the first one that is on and may be it.</summary>
    public static CVLight? BaseLight { get => field is { IsAlive: true } ? field : null; set; }

    /// <summary>The light whose tints all things have while it is on.</summary>
    public static CVLight? TintLight { get => field is { IsAlive: true } ? field : null; set; }

    /// <summary>The name of the set that is on, or was asked for. Setting null changes nothing.</summary>
    public static string? CurrentLightSet
    {
        get => Instance?._currentLightSet;
        set => SetLightSet(value, force: false);
    }

    /// <summary>Null without a manager; a set may have no settings.</summary>
    public static IReadOnlyDictionary<string, CVRenderSettings?>? LightSets => Instance?._renderSettings;

    /// <summary>The render settings of the set that is on; null where none is.</summary>
    public static CVRenderSettings? CurrentRenderSettings =>
        Instance?._currentRenderSettings is { IsAlive: true } settings ? settings : null;

    private static CVLightingManager? Instance => _instance is { IsAlive: true } ? _instance : null;

    /// <summary>An unknown name leaves no set on.</summary>
    /// <param name="force">Switches even where the set is on already; without a name it is "Default" then.</param>
    public static void SetLightSet(string? name, bool force)
    {
        Instance?.SwitchToLightSet(name, force);
    }

    /// <summary>From now on there is no manager, until another one is enabled.</summary>
    public static void Cleanup() => _instance = null;

    protected override void WhenWoken()
    {
        foreach (Transform child in Transform.Children)
        {
            child.SceneObject.SetActive(false);
            if (!_renderSettings.TryAdd(child.Name, child.SceneObject.GetBelow<CVRenderSettings>(includeInactive: true)))
                Log.Warning($"There is another light set with the name {child.Name}.");
        }
    }

    protected override void WhenEnabled()
    {
        if (_instance is not { IsAlive: true })
        {
            _instance = this;
            return;
        }

        SceneObject.Destroy();
        Log.Warning("Destroying extra lighting manager. This probably means there is a Lighting prefab reference in a dungeon room prefab");
    }

    protected override void WhenStarted() => SetLightSet(_instance?._currentLightSet, force: true);

    /// <summary>Without a manager, shaders get no light and no tint.</summary>
    protected override void WhenDisabled()
    {
        if (!ReferenceEquals(_instance, this)) return;
        _instance = null;
        Publish(null, null);
    }

    protected override void AfterFrame() =>
        Publish(BaseLight?.Light, TintLight is { Enabled: true, SceneObject.IsActiveInHierarchy: true } tint ? tint : null);

    private void Publish(Light? light, CVLight? tint)
    {
        if (light is { IsAlive: true })
        {
            ShaderGlobals.SetFloat(FXLightInvRangeSquaredAttr, 1 / (light.Range * light.Range));
            ShaderGlobals.SetVector(FXLightPositionAttr, new Vector4(Transform.ToLocalPoint(light.Transform.Position), 1));
            ShaderGlobals.SetVector(FXLightColorAttr, new Vector4(light.Colour.R, light.Colour.G, light.Colour.B, light.Intensity * 0.5f));
        }
        else
        {
            ShaderGlobals.SetVector(FXLightColorAttr, Vector4.Zero);
        }

        ShaderGlobals.SetColour(FXTintColorAttr, tint?.TintMultiply ?? Colour.White);
        ShaderGlobals.SetColour(FXTintAddAttr, tint?.TintAdd ?? default);
    }

    private void SwitchToLightSet(string? lightSetName, bool force)
    {
        if (force) lightSetName ??= "Default";
        else if (lightSetName is null || lightSetName == _currentLightSet) return;
        _currentRenderSettings?.SceneObject.SetActive(false);
        _currentRenderSettings = _renderSettings.GetValueOrDefault(lightSetName!);
        _currentRenderSettings?.SceneObject.SetActive(true);
        _currentLightSet = lightSetName;
    }
}
