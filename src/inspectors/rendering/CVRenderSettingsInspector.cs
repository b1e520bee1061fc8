/*
 * Offers a table of read-only members over a render settings object: fog, ambient light and
 * background colour. Each getter is wrapped by Living, which tests that the object is alive before
 * it reads a field.
 */
using System;
using CV.Core;

namespace CV.Praxel;

/// <summary>Render settings that a scene holds ready, as they are now. Scripts only read them.</summary>
public sealed class CVRenderSettingsInspector(CVRenderSettings settings) : Inspector<CVRenderSettings>(settings)
{
    private static readonly ScriptMembers<CVRenderSettingsInspector> _members = new ScriptMembers<CVRenderSettingsInspector>()
        .Value("fog", Living(settings => settings.fog))
        .Value("fog_color", Living(settings => settings.fogColor))
        .Value("fog_mode", Living(settings => settings.fogMode))
        .Value("fog_density", Living(settings => settings.fogDensity))
        .Value("fog_start_distance", Living(settings => settings.linearFogStart))
        .Value("fog_end_distance", Living(settings => settings.linearFogEnd))
        .Value("ambient_light", Living(settings => settings.ambientLight))
        .Value("background_color", Living(settings => settings.mainBackgroundColor));

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// A dead object yields default. T is unconstrained, so for a value type that means its zero
    /// value, such as false for a bool, and not null.
    /// </summary>
    private static Func<CVRenderSettingsInspector, T?> Living<T>(Func<CVRenderSettings, T> get) =>
        it => it.Value.IsAlive ? get(it.Value) : default;
}
