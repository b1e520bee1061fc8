/*
 * Draws a bowstring as a line of three points, which is set anew after each frame from where the
 * top, centre and bottom are. Moving the centre is therefore enough to bend the string. The
 * centre's local position at waking becomes its place of rest, to which it can jump or swing back.
 * Scripts reach these actions by name.
 */
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>Draws the string of a bow, from its top by way of the archer's hand to its bottom. Offered to stories.</summary>
public class BowstringControl : InspectableBehaviour
{
    private const float SwingTime = 0.3f, Swing = 1.2f;

    /// <summary>
    /// One table serves all instances, so each entry is handed its own as "it"; a centre that is
    /// gone reads as null.
    /// </summary>
    private static readonly ScriptMembers<BowstringControl> _members = new ScriptMembers<BowstringControl>()
        .Value("center", it => it.center is { IsAlive: true } hand ? hand.SceneObject : null)
        .Value("default_center", it => it.defaultCenter.ToFVector3())
        .Function("release", it => it.ReleaseString)
        .Function("reset_center", it => it.ResetCenter)
        .Function("update_line", it => it.UpdateLine);

    public LineRenderer? lineRenderer;
    public Transform? top;
    public Transform? bottom;
    public Transform? center;

    /// <summary>Where the centre rests, in the space of its parent.</summary>
    public Vector3 defaultCenter;

    protected override ScriptMembers Members => _members;

    public void UpdateLine()
    {
        if (lineRenderer is not { IsAlive: true } line) return;
        if (top is not { IsAlive: true } || bottom is not { IsAlive: true } || center is not { IsAlive: true }) return;
        // Makes room for indices 0 to 2 before they are set.
        line.PointCount = 3;
        line.SetPoint(0, top.Position);
        line.SetPoint(1, center.Position);
        line.SetPoint(2, bottom.Position);
    }

    public void ResetCenter()
    {
        if (center is { IsAlive: true }) center.LocalPosition = defaultCenter;
    }

    /// <summary>The string swings back from where it is.</summary>
    public void ReleaseString()
    {
        // Ends an earlier swing, so that two don't move the centre at once.
        Tween.Of(center).Kill();
        Tween.To(center, Properties.LocalPosition, defaultCenter, SwingTime).With(Ease.OutElastic, Swing);
    }

    protected override void WhenWoken()
    {
        // Replaces any value set beforehand; without a living centre, that value stays.
        if (center is { IsAlive: true }) defaultCenter = center.LocalPosition;
    }

    protected override void WhenStarted()
    {
        if (lineRenderer is { IsAlive: true })
        {
            UpdateLine();
            return;
        }

        Log.Warning($"BowstringControl on {Name} has no LineRenderer set!");
        Enabled = false;
    }

    protected override void AfterFrame() => UpdateLine();
}
