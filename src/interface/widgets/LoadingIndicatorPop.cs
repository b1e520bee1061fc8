using System;
using System.Numerics;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A ring of dots, round which a pulse runs. Offered to stories.</summary>
public class LoadingIndicatorPop : UIElement
{
    private Image[] _dots = [];
    private double _start;

    /// <summary>The template of the dots.</summary>
    [Authored]
    private Image? objectPrefab = null;

    [Authored]
    private int objectsInCircle = 12;

    /// <summary>Seconds from one dot's pulse to that of the next.</summary>
    [Authored]
    private float delay = 0.2f;

    /// <summary>The scale of a dot from one pulse to its next, over times from 0 to 1.</summary>
    [Authored]
    private Curve scaleCurve = new();

    protected override void WhenWoken()
    {
        _start = Time.ExactRealNow;
        if (objectPrefab is not { } dot) return;
        _dots = new Image[Math.Max(objectsInCircle, 0)];
        for (int i = 0; i < _dots.Length; i++) (_dots[i] = dot.Copy(Transform)).SceneObject.SetActive(true);
        WhenResized();
    }

    protected override void WhenResized()
    {
        for (int i = 0; i < _dots.Length; i++)
        {
            (float y, float x) = MathF.SinCos(-MathF.Tau * i / _dots.Length);
            _dots[i].Transform.LocalPosition = new Vector3(RectTransform.Size / 2 * new Vector2(x, y), 0);
        }
    }

    protected override void EachFrame()
    {
        double period = delay * _dots.Length;
        if (period <= 0) return;
        for (int i = 0; i < _dots.Length; i++)
        {
            double passed = (Time.ExactRealNow - _start - delay * i) / period;
            _dots[i].Transform.LocalScale = new Vector3(scaleCurve.Evaluate((float)(passed - Math.Floor(passed))));
        }
    }
}
