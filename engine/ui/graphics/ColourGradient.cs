/*
 * Tints a mesh vertex by vertex, blending the four corner colours by each one's place in the
 * mesh's rectangle.
 */
using System.Numerics;
using Stage.Text;

namespace Stage.UI;

/// <summary>Multiplies the colours of the graphic with others that go from corner to corner of its rectangle.</summary>
public sealed class ColourGradient : MeshModifier
{
    [Authored]
    public CornerGradient Colours { get => Read(field); set => Redraw(ref field, value); } =
        new(Colour.White, Colour.White, Colour.White, Colour.White);

    public override void ModifyMesh(GraphicMesh mesh)
    {
        foreach (ref GraphicVertex vertex in mesh.Vertices)
        {
            Vector2 share = (new Vector2(vertex.Position.X, vertex.Position.Y) - mesh.Rect.Min) / mesh.Rect.Size;
            // Vertices outside the rectangle take the colour of its nearest edge.
            share = Vector2.Clamp(share, Vector2.Zero, Vector2.One);
            Colour lower = Colour.Lerp(Colours.BottomLeft, Colours.BottomRight, share.X);
            Colour upper = Colour.Lerp(Colours.TopLeft, Colours.TopRight, share.X);
            // Blends upwards between the two edges: share.Y of 0.25 takes three quarters of lower.
            // White leaves the vertex's colour unchanged.
            vertex.Colour = (Colour)vertex.Colour * Colour.Lerp(lower, upper, share.Y);
        }
    }
}
