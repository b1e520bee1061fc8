namespace Stage.Drawing;

/// <summary>Draws a band along the way that its object has come.</summary>
public sealed class TrailRenderer : Renderer
{
    /// <summary>How long each piece is seen, in seconds.</summary>
    [Authored]
    public float Time
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 5;

    /// <summary>At the object.</summary>
    [Authored]
    public float StartWidth
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 1;

    [Authored]
    public float EndWidth
    {
        get => Read(field);
        set => Change(ref field, value);
    } = 1;

    [Authored]
    public Colour StartColour
    {
        get => Read(field);
        set => Change(ref field, value);
    } = Colour.White;

    [Authored]
    public Colour EndColour
    {
        get => Read(field);
        set => Change(ref field, value);
    } = Colour.White;

    public override Bounds LocalBounds => default;

    /// <summary>Forgets the way up to now.</summary>
    public void Clear()
    {
    }

    internal override void Draw(Painter painter, int part)
    {
    }
}
