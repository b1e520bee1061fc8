using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Paints the graphic on its object from one colour to another, from its upper edge downwards or from left to right. Offered to stories.
/// </summary>
public class CVGradient : MeshModifier
{
    public enum Type
    {
        Vertical = 0,
        Horizontal = 1,
    }

    [Authored] public Type GradientType { get; set => Set(out field, value); }

    /// <summary>Moves the colours: at 1, only one of them is left.</summary>
    [Authored] public float Offset { get; set => Set(out field, value); }

    [Authored] public Colour32 StartColor { get; set => Set(out field, value); } = new(255, 255, 255);

    [Authored] public Colour32 EndColor { get; set => Set(out field, value); } = new(0, 0, 0);

    public override void ModifyMesh(GraphicMesh mesh)
    {
        bool isVertical = GradientType == Type.Vertical;
        (float min, float max) = (float.PositiveInfinity, float.NegativeInfinity);
        foreach (ref GraphicVertex vertex in mesh.Vertices)
        {
            float place = isVertical ? vertex.Position.Y : vertex.Position.X;
            (min, max) = (MathF.Min(min, place), MathF.Max(max, place));
        }

        // Without an extent there is no way from one colour to the other.
        if (!(max > min)) return;
        (Colour32 from, Colour32 to) = isVertical ? (EndColor, StartColor) : (StartColor, EndColor);
        foreach (ref GraphicVertex vertex in mesh.Vertices)
        {
            float share = Math.Clamp(((isVertical ? vertex.Position.Y : vertex.Position.X) - min) / (max - min) - Offset, 0, 1);
            vertex.Colour = new Colour32(Mix(from.R, to.R), Mix(from.G, to.G), Mix(from.B, to.B), Mix(from.A, to.A));

            byte Mix(byte a, byte b) => (byte)(a + (b - a) * share);
        }
    }

    private void Set<T>(out T stored, T value)
    {
        stored = value;
        MarkChanged();
    }
}
