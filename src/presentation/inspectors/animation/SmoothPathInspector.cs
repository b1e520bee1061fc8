/*
 * Lets scripts sample a camera path by distance, with each answer going through Live so that a
 * missing or destroyed path still gives a value.
 */
using CV.Core;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>What scripts see of a path for cameras. Distances are measured along it.</summary>
public sealed class SmoothPathInspector(SmoothPath? path_) : Inspector<SmoothPath?>(path_)
{
    /// <summary>
    /// Without a living path the length is 0.
    /// </summary>
    private static readonly ScriptMembers<SmoothPathInspector> _members = new ScriptMembers<SmoothPathInspector>()
        .Function("evaluate_position", it => it.EvaluatePosition)
        .Function("evaluate_tangent", it => it.EvaluateTangent)
        .Value("path_length", it => it.Live?.Length ?? 0);

    protected override ScriptMembers Members => _members;

    private SmoothPath? Live => Value is { IsAlive: true } ? Value : null;

    /// <summary>
    /// Without a living path this is the default vector, all zeros, converted to fixed point.
    /// </summary>
    public FVector3 EvaluatePosition(float distance) => (Live?.PositionAt(distance) ?? default).ToFVector3();

    public FVector3 EvaluateTangent(float distance) => (Live?.TangentAt(distance) ?? default).ToFVector3();
}
