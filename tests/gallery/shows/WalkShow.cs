using System.Collections.Generic;
using Stage;
using Stage.Animation;
using Stage.UI;

namespace Gallery;

/// <summary>Lets the ground pass below somebody who walks in place.</summary>
internal sealed class WalkShow : ScriptBehaviour
{
    private const float Step = 12;

    [Authored] private Animator? _walker = null;

    /// <summary>From the nearest to the farthest: each goes half as fast as the one before.</summary>
    [Authored] private List<Transform> _grounds = [];

    [Authored] private Slider? _pace = null;

    private float _way;

    public void SetPace(float pace) => _walker!.SetFloat("pace", pace);

    public void Wave() => _walker!.SetTrigger("wave");

    protected override void WhenStarted() => SetPace(_pace!.Value);

    protected override void EachFrame()
    {
        float pace = _walker!.GetFloat("pace");
        _way += pace > 0.1f ? (1.4f + 4 * (pace - 0.1f)) * Time.Delta : 0;
        for (int i = 0; i < _grounds.Count; i++)
        {
            float passed = _way / (1 << i) % Step;
            _grounds[i].LocalPosition = _grounds[i].LocalPosition with { X = -passed };
        }
    }
}
