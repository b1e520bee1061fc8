using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>The mood of a scene: fog, light that is everywhere, the sky, and what lies behind everything.</summary>
public class CVRenderSettings : ScriptBehaviour
{
    public bool fog;
    public Colour fogColor = new(0.5f, 0.5f, 0.5f);
    public FogMode fogMode = FogMode.Linear;
    public float fogDensity = 0.5f;
    public float linearFogStart;
    public float linearFogEnd = 100;
    public Colour ambientLight = Colour.Black;
    public Material? skyboxMaterial;
    public Texture? reflectionCubemap;
    public Colour mainBackgroundColor = Colour.Black;

    /// <summary>Whether the scene stays as it is when these settings are switched on.</summary>
    public bool useCurrentRenderSettings = true;

    private Camera? _camera;

    /// <summary>Applies the settings, with the background for the camera that was the main one at the first time.</summary>
    public void Apply() => Apply(_camera is { IsAlive: true } ? _camera : _camera = Camera.Main);

    public void Apply(Camera? camera)
    {
        RenderSettings scene = RenderSettings.Current;
        (scene.Fog, scene.FogColour, scene.FogMode, scene.FogDensity) = (fog, fogColor, fogMode, fogDensity);
        (scene.FogStart, scene.FogEnd, scene.AmbientLight) = (linearFogStart, linearFogEnd, ambientLight);
        (scene.Sky, scene.Reflection) = (skyboxMaterial, reflectionCubemap);
        scene.ReflectionMode = reflectionCubemap is { IsAlive: true } ? ReflectionMode.Custom : ReflectionMode.Skybox;
        if (camera is not null) camera.Background = mainBackgroundColor;
    }

    protected override void WhenEnabled()
    {
        if (!useCurrentRenderSettings) Apply();
    }
}
