namespace Stage.Drawing;

/// <summary>Lights what has a lit material. Spots and directional ones shine along their +z.</summary>
public sealed class Light : Behaviour
{
    [Authored]
    public LightShape Shape { get => Read(field); set => Change(ref field, value); } = LightShape.Point;

    [Authored]
    public Colour Colour { get => Read(field); set => Change(ref field, value); } = Colour.White;

    [Authored]
    public float Intensity { get => Read(field); set => Change(ref field, value); } = 1;

    /// <summary>How far a point or a spot reaches.</summary>
    [Authored]
    public float Range { get => Read(field); set => Change(ref field, value); } = 10;

    /// <summary>The whole cone of a spot, in degrees.</summary>
    [Authored]
    public float SpotAngle { get => Read(field); set => Change(ref field, value); } = 30;

    /// <summary>The layers that the light shines on.</summary>
    [Authored]
    public LayerMask Layers { get => Read(field); set => Change(ref field, value); } = LayerMask.Everything;

    /// <summary>Stored only: shadows aren't drawn.</summary>
    [Authored]
    public float ShadowStrength { get => Read(field); set => Change(ref field, value); } = 1;

    protected override void WhenEnabled() => Engine.Current.Drawn.Add(this);

    protected override void WhenDisabled() => Engine.Current.Drawn.Remove(this);
}

public enum LightShape
{
    Spot = 0,
    Directional = 1,
    Point = 2,
}
