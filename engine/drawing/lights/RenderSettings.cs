namespace Stage.Drawing;

public enum FogMode
{
    Linear = 1,
    Exponential = 2,
    ExponentialSquared = 3,
}

/// <summary>The source of the light that no light of the scene gives.</summary>
public enum AmbientMode
{
    Skybox = 0,
    /// <summary>From the sky, the horizon and the ground.</summary>
    Trilight = 1,
    Flat = 3,
    Custom = 4,
}

public enum ReflectionMode
{
    Skybox = 0,
    Custom = 1,
}

/// <summary>Fog, the sky, and the light that is everywhere. Scene files have them as their setting "render".</summary>
[Authored]
public sealed class RenderSettings
{
    /// <summary>The settings that the engine draws with: a scene that brings its own replaces them.</summary>
    public static RenderSettings Current
    {
        get => Engine.State.Rendering;
        internal set => Engine.State.Rendering = value;
    }

    public bool Fog;
    public FogMode FogMode = FogMode.Linear;
    public Colour FogColour = new(0.5f, 0.5f, 0.5f);

    /// <summary>For the exponential modes.</summary>
    public float FogDensity = 0.01f;

    /// <summary>For linear fog.</summary>
    public float FogStart;
    public float FogEnd = 300;

    public AmbientMode AmbientMode = AmbientMode.Flat;

    /// <summary>The one colour of flat light.</summary>
    public Colour AmbientLight = new(0.2f, 0.2f, 0.2f);

    // The three colours of the others.
    public Colour AmbientSky = new(0.2f, 0.2f, 0.2f);
    public Colour AmbientEquator = new(0.1f, 0.1f, 0.1f);
    public Colour AmbientGround = new(0.05f, 0.05f, 0.05f);
    public float AmbientIntensity = 1;

    public Material? Sky;

    // Stored only: none of these is drawn.
    public ReflectionMode ReflectionMode;
    public Texture? Reflection;
    public int ReflectionBounces = 1;
    public float ReflectionIntensity = 1;
    public float FlareStrength = 1;
    public float FlareFadeSpeed = 3;
    public float HaloStrength = 0.5f;
    public Colour SubtractiveShadow = new(0.5f, 0.5f, 0.5f);
}
