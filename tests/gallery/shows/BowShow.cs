using System.Collections;
using System.Numerics;
using CV.Praxel;
using Stage;
using Stage.Tweens;

namespace Gallery;

/// <summary>Draws a bow and lets go, again and again. What it hits is a shield.</summary>
internal sealed class BowShow : ScriptBehaviour
{
    [Authored] private BowstringControl? _bow = null;
    [Authored] private ShieldControl? _shield = null;

    protected override void WhenStarted() => StartRoutine(Shoot());

    private IEnumerator Shoot()
    {
        while (true)
        {
            Tween.To(_bow!.center, Properties.LocalPosition, _bow.defaultCenter - new Vector3(0.7f, 0, 0), 0.8f).With(Ease.OutQuad);
            yield return Wait.Seconds(1);
            _bow.ReleaseString();
            yield return Wait.Seconds(0.15f);
            _shield!.DamagePulse();
            yield return Wait.Seconds(1);
        }
    }
}
