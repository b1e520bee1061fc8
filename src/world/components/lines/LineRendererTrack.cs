using System;
using System.Numerics;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Draws a straight line of evenly spaced points from one object to another. Offered to stories.</summary>
public class LineRendererTrack : ScriptBehaviour
{
    public LineRenderer? lineRenderer;
    public SceneObject? start;
    public SceneObject? end;
    public int numPoints = 5;

    protected override void AfterFrame()
    {
        if (lineRenderer is not { IsAlive: true } line || start is not { IsAlive: true } || end is not { IsAlive: true }) return;
        (Vector3 from, Vector3 to) = (start.Transform.Position, end.Transform.Position);
        int last = Math.Max(numPoints, 0) - 1;
        (line.PointCount, line.UsesWorldSpace) = (last + 1, true);
        // A single point has no place on the way.
        if (last == 0) line.SetPoint(0, Vector3.Zero);
        for (int i = 0; i <= last && last > 0; i++) line.SetPoint(i, i == last ? to : from + (to - from) * i / last);
    }

    protected override void WhenDisabled()
    {
        if (lineRenderer is { IsAlive: true }) lineRenderer.PointCount = 0;
    }
}
