using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Animation;
using Stage.UI;

namespace Gallery;

/// <summary>Lets the ground pass below a walker who stays in place.</summary>
internal sealed class WalkShow : ScriptBehaviour
{
    private const float Step = 12;

    [Authored] private Animator? _walker = null;

    /// <summary>From the nearest to the farthest: each goes half as fast as the one before.</summary>
    [Authored] private List<Transform> _grounds = [];

    [Authored] private Slider? _pace = null;

    private Transform[] _feet = [];
    private Vector3[] _steps = [];
    private float _way;

    public void SetPace(float pace) => _walker!.SetFloat("pace", pace);

    public void Wave() => _walker!.SetTrigger("wave");

    protected override void WhenStarted()
    {
        SetPace(_pace!.Value);
        _feet = [_walker!.Transform.Find("Body/Near leg/Shin/Foot")!, _walker.Transform.Find("Body/Far leg/Shin/Foot")!];
        _steps = Array.ConvertAll(_feet, foot => foot.Position);
    }

    /// <summary>The clips say how fast the lower foot goes back. The ground goes with it, so that it never slides.</summary>
    protected override void AfterFrame()
    {
        int planted = _feet[0].Position.Y < _feet[1].Position.Y ? 0 : 1;
        _way += MathF.Max(0, _steps[planted].X - _feet[planted].Position.X);
        for (int i = 0; i < _feet.Length; i++) _steps[i] = _feet[i].Position;
        for (int i = 0; i < _grounds.Count; i++)
        {
            float passed = _way / (1 << i) % Step;
            _grounds[i].LocalPosition = _grounds[i].LocalPosition with { X = -passed };
        }
    }
}
