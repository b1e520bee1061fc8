using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Particles;

namespace CV.Praxel;

/// <summary>
/// Gathers the light around a model, once for all of it, and gives it to the model's materials as spherical harmonics. As long as the probe
/// is on, they have a shader that is lit by these alone. Offered to stories.
/// </summary>
public class CVLightProbe : ScriptBehaviour
{
    private const string DefaultShader = "Corvane/VertexLitCVSH";
    private const int Bases = 9;

    private const float k2SqrtPI = 3.5449077f;
    private const float kInv2SqrtPI = 0.28209479f;
    private const float kSqrt3Div2SqrtPI = 0.48860251f;
    private const float kSqrt15Div2SqrtPI = 1.0925484f;
    private const float k3Sqrt5Div4SqrtPI = 0.94617470f;
    private const float kSqrt15Div4SqrtPI = 0.54627422f;
    private const float kOneThird = 1 / 3f;
    private const float kNormalization = 2.9567931f;
    private const float kSqrt3Div3SqrtPI = 0.32573501f;
    private const float kSqrt15Div8SqrtPI = 0.27313711f;
    private const float kSqrt5Div16SqrtPI = 0.078847891f;
    private const float k3Sqrt5Div16SqrtPI = 0.23654367f;
    private const float kHalfSqrt8Div15SqrtPI = 0.13656855f;
    private const float kIntensityThreshold = 0.05f;

    // For red, green and blue.
    private static readonly ShaderProperty[] _linear = ["_SHAr", "_SHAg", "_SHAb"];
    private static readonly ShaderProperty[] _quadratic = ["_SHBr", "_SHBg", "_SHBb"];
    private static readonly ShaderProperty _last = "_SHC";

    private static readonly PerEngine<Dictionary<Material, MaterialInfo>> _sharedMaterials = new(static () => []);

    /// <summary>Whether the renderers below it get probes like this one.</summary>
    public bool FindChildRenderers;

    /// <summary>Whether the model has materials of its own. Else all who share a material have the light of one of them.</summary>
    public bool InstantiateMaterial;

    /// <summary>The shader that draws the model while the probe is on; without it the one for spherical harmonics.</summary>
    public Shader? RuntimeShader;

    /// <summary>The bone that tells where the model is; without it the middle of what is seen.</summary>
    public string AttachToBone = "";

    private readonly List<CVLightProbe> _children = [];

    /// <summary>By basis; each has red, green and blue.</summary>
    private readonly Vector3[] _coeffs = new Vector3[Bases];

    private MaterialInfo[]? _materials;
    private Renderer? _renderer;
    private Transform? _transform;
    private int _layer;

    /// <summary>The materials that the probe lights; null as long as it is off.</summary>
    public Material?[]? Materials => _materials is null ? null : Array.ConvertAll(_materials, static info => info.material);

    /// <summary>Gives probes to the renderers below an object, with the settings of another probe.</summary>
    public static void SetupChildren(Transform parent, CVLightProbe parentProbe)
    {
        foreach (Transform child in parent.Children)
        {
            SceneObject owner = child.SceneObject;
            if (owner.Get<CVLightProbe>() is not null || owner.Get<ParticleSystem>() is not null || owner.Get<LineRenderer>() is not null
                || owner.Get<TrailRenderer>() is not null) continue;
            if (owner.Get<Renderer>() is null)
            {
                SetupChildren(child, parentProbe);
                continue;
            }

            var probe = owner.Add<CVLightProbe>();
            parentProbe._children.Add(probe);
            probe.Enabled = false;
            (probe.FindChildRenderers, probe.InstantiateMaterial) = (parentProbe.FindChildRenderers, parentProbe.InstantiateMaterial);
            (probe.RuntimeShader, probe.AttachToBone) = (parentProbe.RuntimeShader, parentProbe.AttachToBone);
            probe.Enabled = true;
        }
    }

    public void Initialize()
    {
        if (_materials is not null) return;
        Renderer? renderer = SceneObject.Get<Renderer>();
        if (renderer is MeshRenderer or SkinnedMeshRenderer && renderer.SharedMaterial is not null)
        {
            _renderer = renderer;
            _layer = SceneObject.Layer;
            _materials = InstantiateMaterial ? TakeOwn(renderer) : Share(renderer);
            if (!string.IsNullOrEmpty(AttachToBone)) _transform = SceneObject.GetBelow<SkinnedMeshRenderer>()?.FindBone(AttachToBone);
            RuntimeShader = CVShaderUtility.FindShader(RuntimeShader is { IsAlive: true } shader ? shader.Name : DefaultShader);
            if (RuntimeShader is not null)
            {
                foreach (MaterialInfo info in _materials) info.material?.Shader = RuntimeShader;
            }
        }

        if (FindChildRenderers) SetupChildren(Transform, this);
    }

    /// <summary>Takes over settings that were changed while the probe is on.</summary>
    public void RefreshSettings()
    {
        if (!Enabled) return;
        Enabled = false;
        Enabled = true;
    }

    public void UpdateLighting()
    {
        if (_materials is null) return;
        Array.Clear(_coeffs);
        AddAmbientLight(RenderSettings.Current.AmbientLight);
        Vector3 centre = FindCentre();
        IReadOnlyList<CVLight> lights = CVLight.Lights;
        for (int i = 0; i < lights.Count; i++)
        {
            if (!lights[i].CullingMask.Contains(_layer) || lights[i].Light is not { Enabled: true } light) continue;
            if (light.Shape == LightShape.Directional) AddDirectionalLight(light.Colour, -light.Transform.Forward, light.Intensity);
            else if (light.Shape == LightShape.Point) AddNearLight(light.Colour, light.Transform.Position - centre, light.Range, light.Intensity);
        }

        foreach (MaterialInfo info in _materials) UpdateMaterial(info);
    }

    public void AddAmbientLight(Colour color) => _coeffs[0] += ToVector(color) * k2SqrtPI;

    public void AddPointLight(Colour color, Vector3 position, float range, float intensity) =>
        AddNearLight(color, position - FindCentre(), range, intensity);

    /// <param name="direction">Towards the light.</param>
    public void AddDirectionalLight(Colour color, Vector3 direction, float intensity)
    {
        if (MathF.Abs(intensity) < kIntensityThreshold) return;
        (float x, float y, float z) = (direction.X, direction.Y, direction.Z);
        Vector3 light = ToVector(color) * (intensity * kNormalization);
        Vector3[] coeffs = _coeffs;
        coeffs[0] += light * kInv2SqrtPI;
        coeffs[1] += light * (-y * kSqrt3Div2SqrtPI);
        coeffs[2] += light * (z * kSqrt3Div2SqrtPI);
        coeffs[3] += light * (-x * kSqrt3Div2SqrtPI);
        coeffs[4] += light * (x * y * kSqrt15Div2SqrtPI);
        coeffs[5] += light * (-y * z * kSqrt15Div2SqrtPI);
        coeffs[6] += light * ((z * z - kOneThird) * k3Sqrt5Div4SqrtPI);
        coeffs[7] += light * (-x * z * kSqrt15Div2SqrtPI);
        coeffs[8] += light * ((x * x - y * y) * kSqrt15Div4SqrtPI);
    }

    public void UpdateMaterial(MaterialInfo info)
    {
        info.updated = true;
        if (info.material is not { IsAlive: true } material) return;
        Vector3[] c = _coeffs;
        for (int i = 0; i < 3; i++)
        {
            material.SetVector(_linear[i], new Vector4(
                -kSqrt3Div3SqrtPI * c[3][i], -kSqrt3Div3SqrtPI * c[1][i], kSqrt3Div3SqrtPI * c[2][i],
                kInv2SqrtPI * c[0][i] - kSqrt5Div16SqrtPI * c[6][i]));
            material.SetVector(_quadratic[i], new Vector4(
                kSqrt15Div8SqrtPI * c[4][i], -kSqrt15Div8SqrtPI * c[5][i], k3Sqrt5Div16SqrtPI * c[6][i], -kSqrt15Div8SqrtPI * c[7][i]));
        }

        material.SetVector(_last, new Vector4(kHalfSqrt8Div15SqrtPI * c[8], 1));
    }

    protected override void WhenEnabled()
    {
        if (CVLight.EnableFastLighting) Initialize();
    }

    protected override void EachFrame()
    {
        if (_materials is null) return;
        foreach (MaterialInfo info in _materials) info.updated = false;
    }

    /// <summary>The first probe that comes to a shared material lights it for all.</summary>
    protected override void AfterFrame()
    {
        if (_materials is null) return;
        foreach (MaterialInfo info in _materials)
        {
            if (info.updated) continue;
            UpdateLighting();
            return;
        }
    }

    protected override void WhenDisabled()
    {
        if (_materials is not null)
        {
            // Shared ones were never replaced: setting them again would take away copies that others have made meanwhile.
            bool hasOwn = Array.Exists(_materials, static info => info.originalMaterial is not null);
            Material?[] before = Array.ConvertAll(_materials, GiveBack);
            if (hasOwn && _renderer is { IsAlive: true } renderer) renderer.SharedMaterials = before;
        }

        // At once: an object that still has a probe would get no new one when this one goes on again.
        foreach (CVLightProbe child in _children) child.DestroyNow();
        _children.Clear();
        (_materials, _renderer, _transform) = (null, null, null);
    }

    /// <param name="way">From the model to the light.</param>
    private void AddNearLight(Colour color, Vector3 way, float range, float intensity)
    {
        float squared = way.LengthSquared(), rangeSquared = range * range;
        if (!(rangeSquared > squared)) return;
        float distance = MathF.Sqrt(squared);
        Vector3 direction = distance > 0.00001f ? way / distance : Vector3.Zero;
        AddDirectionalLight(color, direction, intensity / (1 + 25 * squared / rangeSquared));
    }

    private Vector3 FindCentre() => _transform is { IsAlive: true } bone ? bone.Position : _renderer?.Bounds.Centre ?? Transform.Position;

    private static Vector3 ToVector(Colour color) => new(color.R, color.G, color.B);

    private static MaterialInfo[] TakeOwn(Renderer renderer)
    {
        Material?[] shared = renderer.SharedMaterials, own = renderer.Materials;
        var infos = new MaterialInfo[own.Length];
        for (int i = 0; i < infos.Length; i++) infos[i] = new MaterialInfo { material = own[i], originalMaterial = shared[i] };
        return infos;
    }

    private static MaterialInfo[] Share(Renderer renderer) => Array.ConvertAll(renderer.SharedMaterials, static material =>
    {
        if (material is null) return new MaterialInfo();
        Dictionary<Material, MaterialInfo> known = _sharedMaterials.Current;
        if (!known.TryGetValue(material, out MaterialInfo? info))
            known[material] = info = new MaterialInfo { material = material, originalShader = material.Shader };
        info.refCount++;
        return info;
    });

    /// <summary>Ends a material's light. Returns the material that the renderer had in this place before.</summary>
    private static Material? GiveBack(MaterialInfo info)
    {
        if (info.originalMaterial is { } original)
        {
            if (!ReferenceEquals(original, info.material)) info.material?.DestroyNow();
            return original;
        }

        if (info.material is { } shared && --info.refCount <= 0)
        {
            shared.Shader = info.originalShader;
            _sharedMaterials.Current.Remove(shared);
        }

        return info.material;
    }

    /// <summary>A material that probes light, and what it was before.</summary>
    public sealed class MaterialInfo
    {
        internal int refCount;
        internal bool updated;
        internal Material? material;
        internal Material? originalMaterial;
        internal Shader? originalShader;
    }
}
