using System;
using System.Collections.Generic;
using System.Numerics;
using Stage;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>Moves its object about its place.</summary>
public class TweenTransform : ScriptBehaviour
{
    private Tween _sequence;
    private Vector2 _initialPosition;

    [Authored]
    private List<Entry> _transitions = [];

    [Authored]
    private bool _loop = true;

    /// <summary>The movement begins anew around another place.</summary>
    public Vector2 localPosition
    {
        get => new(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        set
        {
            _sequence.Kill();
            Transform.LocalPosition = new Vector3(value, 0);
            _Setup();
        }
    }

    public void Setup()
    {
        _sequence.Kill();
        _Setup();
    }

    public void _Setup()
    {
        _sequence = Tween.Sequence();
        _initialPosition = localPosition;
        float time = 0;
        foreach (Entry entry in _transitions)
        {
            _sequence.Insert(
                time + entry.Wait,
                Tween.To(Transform, Properties.LocalPosition, new Vector3(_initialPosition + entry.Offset, 0), entry.Duration).With(entry.Ease));
            time += entry.Wait + entry.Duration;
        }

        if (_loop) _sequence.Repeat(int.MaxValue);
    }

    protected override void WhenEnabled() => Setup();

    protected override void WhenDisabled()
    {
        _sequence.Kill();
        Transform.LocalPosition = new Vector3(_initialPosition, 0);
    }

    protected override void WhenDestroyed() => _sequence.Kill();

    /// <summary>A move that begins where the last one ended.</summary>
    [Authored]
    public class Entry
    {
        /// <summary>From the object's own place.</summary>
        public Vector2 Offset;

        /// <summary>In seconds.</summary>
        public float Wait, Duration;

        public Ease Ease = Ease.InOutQuad;
    }
}
