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

    public void SetColors(CVColor color1, CVColor color2, CVColor color3, CVColor color4 = default, CVColor emissiveColor = default) =>
        SetColors(
            color1.ToEngineColor(), color2.ToEngineColor(), color3.ToEngineColor(), color4.ToEngineColor(), emissiveColor.ToEngineColor());

    public void SetColors(Colour color1, Colour color2, Colour color3, Colour color4 = default, Colour emissiveColor = default)
    {
        InitMaterials();
        ReadOnlySpan<Colour> colors = [color1, color2, color3, color4, emissiveColor];
        foreach (Material material in _materials ?? [])
        {
            for (int i = 0; i < colors.Length; i++) material.SetColour(_colors[i], colors[i]);
            material.SetKeyword(EmissionKeyword, MathF.Max(emissiveColor.R, MathF.Max(emissiveColor.G, emissiveColor.B)) > 0);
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
