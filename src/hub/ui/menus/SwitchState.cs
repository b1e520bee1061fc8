using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Tweens;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>A switch that is on, or off. Each of the two has its own picture, and the one comes out of the other.</summary>
public class SwitchState : ScriptBehaviour
{
    private const float Duration = 0.12f;

    [Authored] public Graphic? ground, knob;

    private Colour _ground, _knob;
    private Vector3 _place;

    public void ComeFrom(SwitchState before)
    {
        if (knob is not { IsAlive: true } || before.knob is not { IsAlive: true }) return;
        _place = knob.Transform.LocalPosition;
        knob.Transform.LocalPosition = before.knob.Transform.LocalPosition;
        Tween.To(knob.Transform, Properties.LocalPosition, _place, Duration).InRealTime();
        Fade(ground, before._ground, _ground);
        Fade(knob, before._knob, _knob);
    }

    protected override void WhenWoken() => (_ground, _knob) = (ground?.Colour ?? default, knob?.Colour ?? default);

    /// <summary>Turned back on its way, it is where it belongs the next time.</summary>
    protected override void WhenDisabled()
    {
        if (knob is not { IsAlive: true } || _place == default) return;
        Tween.Of(knob.Transform).Kill();
        knob.Transform.LocalPosition = _place;
    }

    private static void Fade(Graphic? part, Colour from, Colour to)
    {
        if (part is not { IsAlive: true }) return;
        Tween.Of(part).Kill();
        part.Colour = from;
        Tween.To(part, Properties.GraphicColour, to, Duration).InRealTime();
    }
}
