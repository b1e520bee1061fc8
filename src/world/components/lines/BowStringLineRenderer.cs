using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Ties the second point of the line on its object to the right hand of the character that holds it. Offered to stories.</summary>
public class BowStringLineRenderer : ScriptBehaviour
{
    public Transform? drawPoint;
    public LineRenderer? line;

    protected override void WhenWoken() => line = SceneObject.Get<LineRenderer>();

    protected override void WhenEnabled()
    {
        if (line is not { IsAlive: true }) return;
        Transform character = Transform;
        while (character.Name != "origin" && character.Parent is { } parent) character = parent;
        if (character.GetNamedChild("right_weapon") is not { } hand) return;
        drawPoint = hand.Transform;
        line.SetPoint(1, drawPoint.LocalPosition);
    }

    protected override void EachFrame()
    {
        if (drawPoint is not { IsAlive: true }) return;
        if (line is { IsAlive: true }) line.SetPoint(1, Transform.ToLocalPoint(drawPoint.Position));
        else line = SceneObject.Get<LineRenderer>();
    }
}
