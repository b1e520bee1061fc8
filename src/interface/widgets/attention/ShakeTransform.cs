using System;
using System.Numerics;
using Stage;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>Shakes its object now and then. Offered to stories.</summary>
public class ShakeTransform : ScriptBehaviour
{
    private Tween _sequence;

    /// <summary>How many shakes come before they repeat.</summary>
    public int MinSteps = 5, MaxSteps = 20;

    /// <summary>In seconds: between the shakes, and how long one takes.</summary>
    public float MinRest = 0.1f, MaxRest = 1.5f, MinDuration = 0.2f, MaxDuration = 1.5f;

    public bool ShakeRotation = true, ShakeScale;

    /// <summary>In degrees.</summary>
    public Vector3 RotationStrength = new(0, 0, 75);

    public Vector3 ScaleStrength = new(0.2f, 0.2f, 0);
    public int RotationVibration = 50, ScaleVibration = 50;
    public float RotationRandomness = 10, ScaleRandomness = 10;
    public bool RotationFadeout, ScaleFadeout;

    protected override void WhenWoken()
    {
        if (Transform is not RectTransform body) return;
        var random = new Random((int)DateTime.Now.Ticks);
        _sequence = Tween.Sequence();
        double time = 0;
        for (int left = random.Next(MinSteps, MaxSteps + 1); left > 0; left--)
        {
            time += MinRest + random.NextDouble() * (MaxRest - MinRest);
            float duration = (float)(MinDuration + random.NextDouble() * (MaxDuration - MinDuration));
            if (ShakeRotation)
            {
                _sequence.Insert(time, Tween.Shake(
                    body, Properties.LocalRotation, duration, RotationStrength, RotationVibration, RotationRandomness, RotationFadeout));
            }

            if (ShakeScale)
            {
                _sequence.Insert(time, Tween.Shake(
                    body, Properties.LocalScale, duration, ScaleStrength, ScaleVibration, ScaleRandomness, fadeOut: ScaleFadeout));
            }

            time += duration;
        }

        _sequence.Repeat().Pause();
    }

    protected override void WhenEnabled() => _sequence.Play();

    protected override void WhenDisabled() => _sequence.Pause();

    protected override void WhenDestroyed() => _sequence.Kill();
}
