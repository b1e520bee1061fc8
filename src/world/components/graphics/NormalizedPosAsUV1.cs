using System;
using System.Numerics;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Tells the material of a graphic where in it each vertex lies, from (0, 0) at the lower left to (1, 1): as its second UV. Offered to
/// stories.
/// </summary>
public class NormalizedPosAsUV1 : MeshModifier
{
    public override void ModifyMesh(GraphicMesh mesh)
    {
        Rect area = mesh.Rect;
        foreach (ref GraphicVertex vertex in mesh.Vertices)
            vertex.UV2 = new Vector2(Share(vertex.Position.X - area.X, area.Width), Share(vertex.Position.Y - area.Y, area.Height));

        static float Share(float part, float whole) => whole == 0 ? 0 : Math.Clamp(part / whole, 0, 1);
    }
}
