using System;
using System.Numerics;
using Stage;

namespace CV.Praxel;

/// <summary>Lines figures up one behind the other, and lets them hop one after the other. Offered to stories.</summary>
public class LegionnaireGroup : ScriptBehaviour
{
    public Transform? legionnairesRoot;

    /// <summary>The distance from each figure to the next.</summary>
    public float rowOffset = 1.3f;

    public Curve bounceCurve = Curve.Straight(0, 0, 0.167f, 0.1f);
    public float bounceHeight = 0.1f;

    // In seconds.
    public float bounceDuration = 0.2f;
    public float timeOffset = 0.033f;
    public float bounceTime;

    protected override void WhenStarted()
    {
        int row = 0;
        if (legionnairesRoot is not { IsAlive: true } root) return;
        foreach (Transform figure in root.Children) figure.LocalPosition = new Vector3(0, 0, -rowOffset * row++);
    }

    protected override void AfterFrame()
    {
        if (legionnairesRoot is not { IsAlive: true } root || bounceCurve.Count == 0 || !(bounceDuration > 0)) return;
        float time = bounceTime;
        foreach (Transform figure in root.Children)
        {
            figure.LocalPosition = figure.LocalPosition with { Y = bounceCurve.Evaluate(time / bounceDuration) * bounceHeight };
            time = Repeat(time + timeOffset);
        }

        bounceTime = Repeat(bounceTime + Time.Delta);
    }

    private float Repeat(float time) => Math.Clamp(time - bounceDuration * MathF.Floor(time / bounceDuration), 0, bounceDuration);
}
