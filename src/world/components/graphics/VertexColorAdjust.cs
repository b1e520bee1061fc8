using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Gives each corner of the picture on its object a colour of its own. Offered to stories.</summary>
public class VertexColorAdjust : MeshModifier
{
    /// <summary>In the order of the corners: lower left, upper left, upper right, lower right.</summary>
    [Authored]
    public Colour[] vertexColors
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    } = [Colour.White, Colour.White, Colour.White, Colour.White];

    public override void ModifyMesh(GraphicMesh mesh)
    {
        Span<GraphicVertex> vertices = mesh.Vertices;
        for (int i = 0; i < Math.Min(Math.Min(vertices.Length, vertexColors.Length), 4); i++) vertices[i].Colour = vertexColors[i];
    }
}
