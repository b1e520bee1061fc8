using System.Collections.Generic;
using Stage;
using Stage.Drawing;
using Stage.Particles;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Fades what its canvas group shows, as a share of the alpha that the scene gave it, and the particles below along with it.</summary>
public sealed class CanvasGroupAlphaController : ScriptBehaviour
{
    private static readonly ShaderProperty _tint = "_TintColor";

    [Authored] private bool DriveParticleSystems = true;

    private readonly List<(Renderer Particles, float Alpha)> _particles = [];
    private CanvasGroup? _group;
    private float _groupAlpha;
    private float _alpha = 1;

    public float alpha { get => _alpha; set => SetAlphaPercentage(value); }

    public void SetAlphaPercentage(float alpha)
    {
        _alpha = alpha;
        if (_group is not null) _group.Alpha = _groupAlpha * alpha;
        foreach ((Renderer particles, float full) in _particles)
        {
            if (particles.Material is { } material) material.SetColour(_tint, material.GetColour(_tint) with { A = full * alpha });
        }
    }

    protected override void WhenWoken()
    {
        _group = SceneObject.Get<CanvasGroup>();
        _groupAlpha = _group?.Alpha ?? 0;
        if (DriveParticleSystems)
        {
            List<ParticleSystem> systems = [];
            SceneObject.GetAllBelow(systems);
            foreach (ParticleSystem system in systems)
            {
                if (system.SceneObject.Get<ParticleRenderer>() is { SharedMaterial: { } material } renderer && material.Has(_tint))
                    _particles.Add((renderer, system.StartColour.Colour.A));
            }
        }

        // A script may have faded it before it was first shown.
        if (_alpha != 1) SetAlphaPercentage(_alpha);
    }
}
