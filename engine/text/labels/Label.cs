using Stage.UI;

namespace Stage.Text;

/// <summary>Plain text in a canvas.</summary>
public class Label() : TextGraphic(fontSize: 14)
{
    protected internal override void BuildMesh(GraphicMesh mesh) =>
        Drawing.Build(mesh, Block.Arrange(Format, mesh.Rect.Size), new TextLook(DrawnColour) { StartsAtTop = true });
}
