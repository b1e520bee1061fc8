using System;
using System.Numerics;

namespace Stage.UI;

/// <summary>Scales a canvas with the screen, so that a layout made for one size fits others.</summary>
[Requires(typeof(Canvas))]
public sealed class CanvasScaler : Behaviour
{
    /// <summary>The size of the screen at which a unit is a pixel.</summary>
    [Authored]
    public Vector2 ReferenceSize { get => Read(field); set => Refit(ref field, value); } = new(800, 600);

    /// <summary>0 follows the width of the screen, 1 its height; between them it is a bit of both.</summary>
    [Authored]
    public float Match { get => Read(field); set => Refit(ref field, value); }

    internal float FactorFor(Vector2 pixels)
    {
        Vector2 ratio = pixels / ReferenceSize;
        float factor = MathF.Pow(ratio.X, 1 - Match) * MathF.Pow(ratio.Y, Match);
        return float.IsFinite(factor) ? factor : 1;
    }

    private protected override void SwitchOn()
    {
        SceneObject.Get<Canvas>()?.Fit();
        base.SwitchOn();
    }

    private void Refit<T>(ref T field, T value)
    {
        if (Change(ref field, value) && IsOn) SceneObject.Get<Canvas>()?.Fit();
    }
}
