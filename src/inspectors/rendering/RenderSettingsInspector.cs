/*
 * Connects scripts to the current RenderSettings and to the background of a camera. The static
 * constructor calls Add once per setting, and Add fills two shared lists: the members, for access
 * to a single key, and the readers, which Set runs to copy many keys from one source. The
 * background belongs to the camera and not to RenderSettings, so it has its own member and its own
 * step in Set.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Fog, the light that is everywhere, and the background of the main camera. Scripts write these one by one, or many at once from a
/// dictionary, a <see cref="CVRenderSettings"/> or anything else with such members.
/// </summary>
public sealed class RenderSettingsInspector(Camera? camera) : Inspector<Camera?>(camera), IScoped, ISettable
{
    private const string ScopeName = "UX";

    /// <summary>
    /// One entry per setting, each copying its key from the source it is given. Like _members, it
    /// is set by its initializer, which runs before the static constructor's body and so before Add
    /// needs it.
    /// </summary>
    private static readonly List<Action<object>> _readers = [];

    private static readonly ScriptMembers<RenderSettingsInspector> _members = new ScriptMembers<RenderSettingsInspector>()
        .Value("home", _ => CVLightingManager.CurrentRenderSettings)
        .Kept("background_color", it => new ColorGetterSetter(() => it.Camera?.Background ?? default, it.SetBackground, ScopeName));

    /// <summary>
    /// Starts as the camera passed in, and is replaced by the main camera when that one is null or
    /// dead.
    /// </summary>
    private Camera? _camera = camera;

    static RenderSettingsInspector()
    {
        Add("ambient_equator_color", static settings => ref settings.AmbientEquator);
        Add("ambient_ground_color", static settings => ref settings.AmbientGround);
        Add("ambient_intensity", static settings => ref settings.AmbientIntensity);
        Add("ambient_light", static settings => ref settings.AmbientLight);
        Add("ambient_mode", static settings => ref settings.AmbientMode);
        Add("ambient_sky_color", static settings => ref settings.AmbientSky);
        Add("default_reflection_mode", static settings => ref settings.ReflectionMode);
        Add("flare_fade_speed", static settings => ref settings.FlareFadeSpeed);
        Add("flare_strength", static settings => ref settings.FlareStrength);
        Add("fog", static settings => ref settings.Fog);
        Add("fog_color", static settings => ref settings.FogColour);
        Add("fog_density", static settings => ref settings.FogDensity);
        Add("fog_end_distance", static settings => ref settings.FogEnd);
        Add("fog_mode", static settings => ref settings.FogMode);
        Add("fog_start_distance", static settings => ref settings.FogStart);
        Add("halo_strength", static settings => ref settings.HaloStrength);
        Add("reflection_bounces", static settings => ref settings.ReflectionBounces);
        Add("reflection_intensity", static settings => ref settings.ReflectionIntensity);
        Add("subtractive_shadow_color", static settings => ref settings.SubtractiveShadow);
    }

    /// <summary>
    /// Returning a reference lets one lambda per setting serve for both reading and writing.
    /// </summary>
    private delegate ref T Setting<T>(RenderSettings settings);

    /// <summary>Always the same.</summary>
    public string? Scope
    {
        get => ScopeName;
        set { }
    }

    protected override ScriptMembers Members => _members;

    /// <summary>Scenes come and go, and their cameras with them.</summary>
    private Camera? Camera => _camera is { IsAlive: true } ? _camera : _camera = Camera.Main;

    /// <summary>Members that are missing or don't convert leave their setting as it is. No listener hears of it.</summary>
    public void Set(object? value)
    {
        // The converted settings are applied first and the single members after, so where both
        // carry a value, the member's is the one that stays.
        ScriptConvert.ConvertOrDefault<CVRenderSettings>(value)?.Apply(Camera);
        if (value is null) return;
        foreach (Action<object> reader in _readers) reader(value);
        if (Camera is { } camera) camera.Background = value.ScriptGetOrDefault("background_color", camera.Background);
    }

    private static void Add<T>(string key, Setting<T> setting)
    {
        // The lambdas ask for RenderSettings.Current on each use, so a kept member follows along
        // when the current settings change.
        _members.Kept(key, _ => ExposeEngineObjectExtensions.Create(
            () => setting(RenderSettings.Current), value => setting(RenderSettings.Current) = value));
        // The setting's present value is the fallback. From a source with only fog_density, that
        // one reader brings in a new number and the others write back what was there.
        _readers.Add(source => setting(RenderSettings.Current) = source.ScriptGetOrDefault(key, setting(RenderSettings.Current))!);
    }

    private void SetBackground(Colour colour)
    {
        // Without a live camera the colour is dropped, and the member reads as default.
        if (Camera is { } camera) camera.Background = colour;
    }
}
