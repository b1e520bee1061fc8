using System;
using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>
/// Keeps the box that an object has moved in, by where it was at chosen moments of each frame. Offered to developers' scenes.
/// </summary>
public class DebugPositionBounds : ScriptBehaviour
{
    public bool SampleOnFrame, SampleAfterFrame, SampleOnPhysicsStep;

    /// <summary>Whether the place counts when animations have placed the bones of the object, or the object itself.</summary>
    public bool SampleOnAnimationIK, SampleOnAnimationMove;

    public bool SampleBeforeRender, SampleAfterRender;

    private readonly List<IDisposable> _steps = [];
    private Bounds _bounds;

    /// <summary>In the world.</summary>
    public Bounds Bounds => _bounds;

    /// <summary>Begins anew where the object is.</summary>
    public void ResetBounds() => _bounds = new Bounds(Transform.Position, default);

    public void Sample(bool condition)
    {
        if (condition) _bounds = _bounds.Including(Transform.Position);
    }

    protected override void WhenEnabled()
    {
        ResetBounds();
        FrameSteps steps = Stage.Engine.Current.Steps;
        _steps.Add(steps.Add(FrameSlot.Animation, int.MaxValue, () => Sample(SampleOnAnimationIK || SampleOnAnimationMove)));
        _steps.Add(steps.Add(FrameSlot.Sound, int.MaxValue, () => Sample(SampleBeforeRender)));
        _steps.Add(steps.Add(FrameSlot.End, int.MinValue, () => Sample(SampleAfterRender)));
    }

    protected override void WhenDisabled()
    {
        foreach (IDisposable step in _steps) step.Dispose();
        _steps.Clear();
    }

    protected override void EachFrame() => Sample(SampleOnFrame);

    protected override void AfterFrame() => Sample(SampleAfterFrame);

    protected override void EachFixedStep() => Sample(SampleOnPhysicsStep);
}
