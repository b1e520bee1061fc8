using System;
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Skeletons;

namespace CV.Praxel;

/// <summary>Draws a skeletal character a second time, a bit behind it, so that it hides what is farther away.</summary>
public sealed class SpineDepthRenderer
{
    private static readonly PerEngine<Shader?[]> _depthShader = new(static () => [Shader.Find("Corvane/Spine/Sprite/CVUnlitDepthOnly")]);

    private readonly SkeletonView _skeletonRenderer;
    private readonly MeshRenderer? _colorRenderer;
    private readonly MeshFilter? _colorFilter;
    private readonly SceneObject _goColor;
    private readonly SceneObject _goDepth;
    private readonly MeshRenderer _depthRenderer;
    private readonly MeshFilter _depthFilter;

    /// <summary>
    /// The materials that the depth materials were made for. Textures are remembered beside them, since materials get others.
    /// </summary>
    private Material?[] _colorMaterials = [];
    private Texture?[] _colorTextures = [];
    private Material?[] _depthMaterials = [];

    public SpineDepthRenderer(SkeletonView skeletonRenderer, float offset)
    {
        _skeletonRenderer = skeletonRenderer;
        _goColor = skeletonRenderer.SceneObject;
        (_colorRenderer, _colorFilter) = (_goColor.Get<MeshRenderer>(), _goColor.Get<MeshFilter>());
        // On the layer of the character: pictures that leave it out would have a hole otherwise.
        _goDepth = new SceneObject("Depth Renderer (Runtime)") { Layer = _goColor.Layer };
        _depthFilter = _goDepth.Add<MeshFilter>();
        _depthRenderer = _goDepth.Add<MeshRenderer>();
        _depthRenderer.SortingOrder = _colorRenderer?.SortingOrder ?? 0;
        GenerateDepthMaterials();
        SetSharedMesh();
        _goDepth.Transform.SetParent(_goColor.Transform, keepWorld: false);
        _goDepth.Transform.LocalPosition = new Vector3(0, 0, offset);
        _skeletonRenderer.Rebuilt += UpdateOnCallback;
    }

    public void UpdateOnCallback(SkeletonView renderer)
    {
        if (!CheckMaterials()) GenerateDepthMaterials();
        SetSharedMesh();
    }

    /// <summary>Whether the depth materials are those of the present pages.</summary>
    public bool CheckMaterials()
    {
        if (_colorRenderer is null) return true;
        int count = _colorFilter?.Mesh?.PartCount ?? 0;
        if (count != _colorMaterials.Length) return false;
        for (int i = 0; i < count; i++)
        {
            if (_colorRenderer.MaterialOf(i) is not { } material) continue;
            if (_colorMaterials[i] is null || material.MainTexture != _colorTextures[i]) return false;
            // A character that fades hides less and less.
            if (_depthMaterials[i] is { } depth && depth.Colour != material.Colour) depth.Colour = material.Colour;
        }
        return true;
    }

    public void GenerateDepthMaterials()
    {
        DestroyMaterials();
        int count = _colorFilter?.Mesh?.PartCount ?? 0;
        (_colorMaterials, _colorTextures, _depthMaterials) = (new Material?[count], new Texture?[count], new Material?[count]);
        for (int i = 0; i < count; i++)
        {
            if (_colorRenderer?.MaterialOf(i) is not { } material) continue;
            (_colorMaterials[i], _colorTextures[i]) = (material, material.MainTexture);
            _depthMaterials[i] = new Material(material) { Shader = _depthShader.Current[0] };
        }
        _depthRenderer.Adopt(_depthMaterials);
    }

    public void SetSharedMesh()
    {
        if (_depthFilter.Mesh != _colorFilter?.Mesh) _depthFilter.Mesh = _colorFilter?.Mesh;
    }

    /// <summary>Called by its owner, when that goes.</summary>
    public void OnDestroy()
    {
        _skeletonRenderer.Rebuilt -= UpdateOnCallback;
        DestroyMaterials();
        _goDepth.Destroy();
    }

    private void DestroyMaterials()
    {
        foreach (Material? material in _depthMaterials) material?.DestroyNow();
    }
}
