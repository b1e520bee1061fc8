namespace Stage.Drawing;

/// <summary>Lights what has a lit material. Spots and directional ones shine along their +z.</summary>
public sealed class Light : Behaviour
{
    [Authored]
    public LightShape Shape
    {
        get => Read(field);
        set => Change(ref field, value);
    } = LightShape.Point;

    [Authored]
    public Colour Colour
    {
        get => Read(field);
        set => Change(ref field, value);
    } = Colour.White;

    [Authored]
    public float Intensity
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 1;

    /// <summary>How far a point or a spot reaches.</summary>
    [Authored]
    public float Range
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 10;

    /// <summary>The whole cone of a spot, in degrees.</summary>
    [Authored]
    public float SpotAngle
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 30;

    /// <summary>What it shines on.</summary>
    [Authored]
    public LayerMask Layers
    {
        get => Read(field);
        set => Change(ref field, value);
    } = LayerMask.Everything;

    /// <summary>Kept for whoever asks: shadows aren't drawn.</summary>
    [Authored]
    public float ShadowStrength
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 1;

    private protected override void SwitchOn()
    {
        Engine.Current.Drawn.Add(this);
        base.SwitchOn();
    }

    private protected override void SwitchOff()
    {
        Engine.Current.Drawn.Remove(this);
        base.SwitchOff();
    }
}

public enum LightShape
{
    Spot = 0,
    Directional = 1,
    Point = 2,
}
