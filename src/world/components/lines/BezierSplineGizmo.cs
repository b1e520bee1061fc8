using System.Numerics;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Bends the line of its object between two places. Offered to stories.</summary>
public class BezierSplineGizmo : ScriptBehaviour
{
    public Transform? startPoint, endPoint, controlPointStart, controlPointEnd;

    /// <summary>How many points the line has; fewer than two draw nothing.</summary>
    public int LineRendererSubdivisions = 10;

    private Vector3[] _points = [];

    // The curve that was drawn last: its start, the point that it leaves towards, the point that it arrives from, and its end.
    public Vector3 A { get; private set; }
    public Vector3 B { get; private set; }
    public Vector3 C { get; private set; }
    public Vector3 D { get; private set; }

    protected override void EachFrame()
    {
        if (startPoint is not { IsAlive: true } || endPoint is not { IsAlive: true } || controlPointStart is not { IsAlive: true }
            || controlPointEnd is not { IsAlive: true } || SceneObject.Get<LineRenderer>() is not { } line || LineRendererSubdivisions < 2) return;
        (Vector3, Vector3, Vector3, Vector3) corners = (startPoint.Position, controlPointStart.Position, controlPointEnd.Position, endPoint.Position);
        if (_points.Length == LineRendererSubdivisions && corners == (A, B, C, D)) return;
        (A, B, C, D) = corners;
        if (_points.Length != LineRendererSubdivisions) _points = new Vector3[LineRendererSubdivisions];
        for (int i = 0; i < _points.Length; i++)
        {
            float t = i / (_points.Length - 1f), u = 1 - t;
            _points[i] = u * u * u * A + 3 * u * u * t * B + 3 * u * t * t * C + t * t * t * D;
        }

        line.Points = _points;
    }
}
