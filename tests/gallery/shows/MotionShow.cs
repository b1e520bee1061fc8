using System.Collections.Generic;
using CV.Praxel;
using Stage;

namespace Gallery;

/// <summary>Lets all panels below it come, make room for another dialog, return and close.</summary>
internal sealed class MotionShow : ScriptBehaviour
{
    private const float Pause = 1.6f;

    private readonly List<TransitionManager> _panels = [];
    private int _step;
    private float _wait;

    [Authored] private TapFXManager? _taps = null;

    protected override void WhenStarted()
    {
        SceneObject.GetAllBelow(_panels);
        CallAfter(nameof(ShowTaps), 0.2f);
    }

    protected override void EachFrame()
    {
        if ((_wait -= Time.RealDelta) > 0) return;
        _wait = Pause;
        foreach (TransitionManager panel in _panels)
        {
            _ = (_step % 4) switch { 1 => panel.StackHide(null), 3 => panel.Close(null), _ => panel.Reveal(null) };
        }

        _step++;
    }

    private void ShowTaps() => _taps!.FillQualityMap(new() { [TapFXManager.TapQuality.Default] = "gallery/parts/ripple" });
}
