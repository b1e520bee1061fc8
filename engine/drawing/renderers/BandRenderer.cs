using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>Draws a band through points of the world. Colour and width change evenly from its start to its end.</summary>
public abstract class BandRenderer : Renderer
{
    private protected BandRenderer() => SharedMaterial = Engine.Running?.Drawn.SpriteMaterial;

    [Authored]
    public Colour StartColour { get => Read(field); set => Change(ref field, value); } = Colour.White;

    [Authored]
    public Colour EndColour { get => Read(field); set => Change(ref field, value); } = Colour.White;

    [Authored]
    public float StartWidth { get => Read(field); set => Change(ref field, value); } = 1;

    [Authored]
    public float EndWidth { get => Read(field); set => Change(ref field, value); } = 1;

    public override Bounds Bounds => IsAlive ? Band.Around(PointsInWorld) : default;

    public override Bounds LocalBounds => IsAlive ? Bounds.Moved(Transform.WorldToLocal) : default;

    private protected abstract ReadOnlySpan<Vector3> PointsInWorld { get; }

    private Band Band => new(StartColour, EndColour, StartWidth, EndWidth);

    internal override void Draw(Painter painter, int part) => Band.Draw(painter, PointsInWorld);
}
