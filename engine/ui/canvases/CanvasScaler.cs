using System.Numerics;

namespace Stage.UI;

/// <summary>Scales a canvas with the screen, so that a layout made for one size fits others.</summary>
[Requires(typeof(Canvas))]
public sealed class CanvasScaler : Behaviour
{
    /// <summary>The size of the screen at which a unit is a pixel.</summary>
    [Authored]
    public Vector2 ReferenceSize
    {
        get => Read(field);
        set => Change(ref field, value);
    } = new(800, 600);

    /// <summary>0 follows the width of the screen, 1 its height; between them it is a bit of both.</summary>
    [Authored]
    public float Match
    {
        get => Read(field);
        set => Change(ref field, value);
    }
}
