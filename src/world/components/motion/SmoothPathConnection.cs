using Stage;
using Stage.Animation;

namespace Source.Kelvar.UX;

/// <summary>
/// Says how a camera gets from one path to the next: where both are joined, and how fast it goes there. Offered to stories.
/// </summary>
public class SmoothPathConnection : ScriptBehaviour
{
    /// <summary>The path on the same object, unless another one is given.</summary>
    public SmoothPath? Spline;
    public SmoothPath? BeforeSpline;
    public SmoothPath? AfterSpline;

    /// <summary>The names of the parts that are joined.</summary>
    public string? StartSegment;
    public string? EndSegment;

    public float Speed = 3.85f;
    public float TimeToGetUpToSpeed = 0.5f;
    public float DistanceToGetUpToSpeed = 0.5f;
    public float TimeToSlowDown = 0.5f;
    public float DistanceToSlowDown = 0.5f;

    protected override void WhenWoken() => Spline ??= SceneObject.Get<SmoothPath>();
}
