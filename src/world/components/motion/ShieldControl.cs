/*
 * Springs a shield from a smaller scale to full size at the start, and on a hit makes its material
 * jump to a flash look that eases back. The start also stores the material and its resting colour
 * and rim power, which each pulse returns to. Until then, or without a material, a pulse does
 * nothing.
 */
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>Lets a shield spring up, and flash where it is hit. Offered to stories.</summary>
public class ShieldControl : InspectableBehaviour
{
    private static readonly ScriptMembers<ShieldControl> _members = new ScriptMembers<ShieldControl>()
        .Function("damage_pulse", it => it.DamagePulse);

    private static readonly Property<Material, float> _rimPower = new(m => m.GetFloat("_RimPower"), (m, power) => m.SetFloat("_RimPower", power));

    public SceneObject? shield;
    public float startScale = 0.5f;

    /// <summary>In seconds.</summary>
    public float fadeInTime = 0.5f;

    public Colour damagePulseColor = Colour.White;

    /// <summary>The lower, the wider the rim that glows.</summary>
    public float damagePulseRimPower = 0.5f;

    /// <summary>In seconds.</summary>
    public float damagePulseOutTime = 0.8f;

    private Material? _mat;
    private Colour _defaultColor;
    private float _defaultRimPower = 2;

    protected override ScriptMembers Members => _members;

    public void DamagePulse()
    {
        if (_mat is not { IsAlive: true } material) return;
        // The flash before may not be over.
        Tween.Of(material).Kill();
        material.Colour = damagePulseColor;
        material.SetFloat("_RimPower", damagePulseRimPower);
        // InQuad begins slowly, so the flash lingers: with a resting rim power of 2, half-way
        // through the 0.8 s it has only gone from 0.5 to 0.875.
        Tween.To(material, Properties.MaterialColour, _defaultColor, damagePulseOutTime).With(Ease.InQuad);
        Tween.To(material, _rimPower, _defaultRimPower, damagePulseOutTime).With(Ease.InQuad);
    }

    protected override void WhenStarted()
    {
        if (shield is not { IsAlive: true }) return;
        // Read before a pulse can change them; values taken during a flash would become the
        // resting look.
        if (shield.GetBelow<Renderer>(includeInactive: true)?.Material is { } material)
            (_mat, _defaultColor, _defaultRimPower) = (material, material.Colour, material.GetFloat("_RimPower"));
        shield.Transform.LocalScale = new Vector3(startScale);
        // OutElastic swings past full size before it settles at one.
        Tween.To(shield.Transform, Properties.LocalScale, Vector3.One, fadeInTime).With(Ease.OutElastic);
    }
}
