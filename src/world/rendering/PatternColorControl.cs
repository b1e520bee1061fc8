using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Gives the materials of its renderer the colours of a pattern.</summary>
public class PatternColorControl : ScriptBehaviour
{
    private const string EmissionKeyword = "_EMISSION";

    private static readonly ShaderProperty[] _colors = ["_Color1", "_Color2", "_Color3", "_Color4", "_EmissionColor"];

    /// <summary>The set that the object belongs to. All objects of one set get the same colours.</summary>
    [Authored]
    private string? setId;

    /// <summary>The places of the materials that have the pattern; all of them where none is named.</summary>
    [Authored]
    private List<int> materialIds = [];

    [Authored]
    private Renderer? renderer;

    private Material[]? _materials;

    public string? SetId => setId;

    public void SetColors(CVColor color1_, CVColor color2_, CVColor color3_, CVColor color4_ = default, CVColor emissiveColor_ = default) =>
        SetColors(
            color1_.ToEngineColor(), color2_.ToEngineColor(), color3_.ToEngineColor(), color4_.ToEngineColor(), emissiveColor_.ToEngineColor());

    public void SetColors(Colour color1_, Colour color2_, Colour color3_, Colour color4_ = default, Colour emissiveColor_ = default)
    {
        InitMaterials();
        ReadOnlySpan<Colour> colors = [color1_, color2_, color3_, color4_, emissiveColor_];
        foreach (Material material in _materials ?? [])
        {
            for (int i = 0; i < colors.Length; i++) material.SetColour(_colors[i], colors[i]);
            material.SetKeyword(EmissionKeyword, MathF.Max(emissiveColor_.R, MathF.Max(emissiveColor_.G, emissiveColor_.B)) > 0);
        }
    }

    /// <summary>Makes copies of the materials, once.</summary>
    public void InitMaterials()
    {
        if (_materials is not null || (renderer ??= SceneObject.Get<Renderer>()) is not { IsAlive: true } drawn) return;
        if (materialIds.Count == 0)
        {
            _materials = [.. drawn.Materials.OfType<Material>()];
            return;
        }

        Material[] shared = [.. drawn.SharedMaterials!];
        _materials = [.. materialIds.ConvertAll(place => shared[place] = new Material(shared[place]))];
        drawn.SharedMaterials = shared;
    }

    protected override void WhenWoken() => InitMaterials();
}
