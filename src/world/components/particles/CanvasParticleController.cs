using System;
using System.Collections.Generic;
using Stage;
using Stage.Drawing;
using Stage.Particles;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Fades the particles of its object along with the canvas groups that it lies in. Offered to stories.</summary>
public class CanvasParticleController : ScriptBehaviour
{
    private static readonly ShaderProperty _tint = "_TintColor";

    private readonly List<CanvasGroup> _groups = [];
    private readonly List<(Renderer Particles, float Alpha)> _particles = [];
    private float _baseAlpha = 1;
    private float _alpha = 1;

    /// <summary>The alpha that the canvas groups leave.</summary>
    public float GetAlpha()
    {
        float alpha = 1;
        foreach (CanvasGroup group in _groups)
        {
            if (group.IsAlive) alpha *= group.Alpha;
        }

        return alpha;
    }

    protected override void WhenWoken()
    {
        SceneObject.GetAllAbove(_groups, includeInactive: true);
        // A group that begins hidden has no share of its own to start from.
        _baseAlpha = _alpha = GetAlpha() is var alpha && alpha == 0 ? 1 : alpha;
        List<ParticleRenderer> renderers = [];
        SceneObject.GetAllBelow(renderers, includeInactive: true);
        foreach (ParticleRenderer renderer in renderers)
        {
            if (renderer.SharedMaterial is { } material && material.Has(_tint)) _particles.Add((renderer, material.GetColour(_tint).A));
        }
    }

    protected override void EachFrame()
    {
        float alpha = GetAlpha();
        if (alpha == _alpha) return;
        _alpha = alpha;
        float share = Math.Clamp(alpha, 0, _baseAlpha) / _baseAlpha;
        foreach ((Renderer particles, float full) in _particles)
        {
            if (particles.Material is { } material) material.SetColour(_tint, material.GetColour(_tint) with { A = full * share });
        }
    }
}
