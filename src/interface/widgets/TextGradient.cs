using System;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Gives the letters of a plain text another colour at their feet. Offered to stories.</summary>
public class TextGradient : MeshModifier
{
    public Colour BottomColor = new(128 / 255f, 128 / 255f, 128 / 255f);

    /// <summary>Each letter begins with its upper corners.</summary>
    public override void ModifyMesh(GraphicMesh mesh)
    {
        Span<GraphicVertex> vertices = mesh.Vertices;
        for (int last = 3; last < vertices.Length; last += 4) vertices[last - 1].Colour = vertices[last].Colour = BottomColor;
    }
}
