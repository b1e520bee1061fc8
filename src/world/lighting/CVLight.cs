using System.Collections.Generic;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// A light that scripts know by the name of its object. Unless it shines from far away, it lights nothing itself: what it does comes from
/// the values that <see cref="CVLightingManager"/> gives to shaders.
/// </summary>
public class CVLight : ScriptBehaviour
{
    /// <summary>Whether light probes take part.</summary>
    public static bool EnableFastLighting = true;

    /// <summary>Whether the engine leaves out all lights but directional ones.</summary>
    public static bool DisablePointLights = true;

    private static readonly PerEngine<Registry> _registry = new(static () => new Registry());

    /// <summary>The light may become the one that moves through the scene.</summary>
    public bool AffectEnvironment;

    // The tint of the scene, where the light is the one that gives it.
    public Colour TintMultiply = Colour.White;
    public Colour TintAdd = Colour.Black;

    // Values that ApplyLightSettings writes to the engine's light.
    public float Intensity;
    public float Range;
    public Colour Color;

    private LayerMask _cullingMask = LayerMask.Everything;
    private ScriptableUXLight? _script;

    /// <summary>The lights that are on, in the order in which they went on.</summary>
    public static IReadOnlyList<CVLight> Lights => _registry.Current.On;

    /// <summary>By the names of their objects; of equal ones, the latest.</summary>
    public static IReadOnlyDictionary<string, CVLight> LightsByName => _registry.Current.ByName;

    /// <summary>Null until the object is active for the first time.</summary>
    public Light? Light { get; private set; }

    public LightShape LightType { get; private set; }

    /// <summary>The layers that the light is meant for, whether the engine draws it or not.</summary>
    public LayerMask CullingMask
    {
        get => _cullingMask;
        set
        {
            _cullingMask = value;
            bool isHidden = Enabled && SceneObject.IsActiveInHierarchy && IsLeftOut;
            if ((Light ?? SceneObject.Get<Light>()) is { IsAlive: true } light && !isHidden) light.Layers = value;
        }
    }

    /// <summary>The light as scripts see it: the same values for all of them, for as long as the light is there.</summary>
    internal ScriptableUXLight Script => _script ??= new ScriptableUXLight(this);

    private bool IsLeftOut => DisablePointLights && LightType != LightShape.Directional;

    /// <summary>Takes away all tints too.</summary>
    public static void DisableAllLights()
    {
        foreach (CVLight light in (CVLight[])[.. Lights])
        {
            if (light is not { IsAlive: true, SceneObject: { IsAlive: true } owner }) continue;
            (light.TintAdd, light.TintMultiply) = (Colour.Black, Colour.White);
            owner.SetActive(false);
        }
    }

    public void ApplyLightSettings()
    {
        if (Light is { IsAlive: true } light) (light.Intensity, light.Range, light.Colour) = (Intensity, Range, Color);
    }

    protected override void WhenWoken()
    {
        Light = SceneObject.Get<Light>();
        if (Light is null) (Light = SceneObject.Add<Light>()).Layers = _cullingMask;
        _registry.Current.ByName[SceneObject.Name] = this;
    }

    protected override void WhenEnabled()
    {
        Light light = Light!;
        (_cullingMask, LightType) = (light.Layers, light.Shape);
        _registry.Current.On.Add(this);
        if (AffectEnvironment) CVLightingManager.BaseLight ??= this;
        if (IsLeftOut) light.Layers = LayerMask.Nothing;
        (Range, Intensity, Color) = (light.Range, light.Intensity, light.Colour);
    }

    protected override void WhenDisabled()
    {
        _registry.Current.On.Remove(this);
        if (Light is { IsAlive: true } light) light.Layers = _cullingMask;
        if (ReferenceEquals(CVLightingManager.BaseLight, this)) CVLightingManager.BaseLight = null;
    }

    protected override void WhenDestroyed() => _registry.Current.ByName.Remove(SceneObject.Name);

    private sealed class Registry
    {
        public readonly List<CVLight> On = [];
        public readonly Dictionary<string, CVLight> ByName = [];
    }
}
