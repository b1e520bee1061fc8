using CV.Core;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>A virtual camera as scripts see it: a view that cameras can take.</summary>
public sealed class VirtualCameraInspector(VirtualCamera? camera) : Inspector<VirtualCamera?>(camera)
{
    private static readonly ScriptMembers<VirtualCameraInspector> _members = new ScriptMembers<VirtualCameraInspector>()
        .Value("is_live", it => it.Value is { IsAlive: true, IsLive: true })
        .Value("priority", it => it.Value.Expose(camera => camera.Priority, (camera, priority) => camera.Priority = priority));

    protected override ScriptMembers Members => _members;
}

/// <summary>The brain that takes a camera from one view to the next, as scripts see it.</summary>
public sealed class CameraRigBrainInspector(CameraBrain? brain) : BehaviourInspector(brain)
{
    private static readonly ScriptMembers<CameraRigBrainInspector> _members = new ScriptMembers<CameraRigBrainInspector>(CommonMembers)
        .Value("blend_style", it => it.Brain.Expose(brain => brain.BlendStyle, (brain, style) => brain.BlendStyle = style))
        .Value("blend_time", it => it.Brain.Expose(brain => brain.BlendTime, (brain, time) => brain.BlendTime = time))
        .Value("is_blending", it => it.Brain is { IsAlive: true, IsBlending: true });

    protected override ScriptMembers Members => _members;

    private CameraBrain? Brain => (CameraBrain?)Value;
}

/// <summary>A path for cameras as scripts see it. Distances are measured along it.</summary>
public sealed class SmoothPathInspector(SmoothPath? path) : Inspector<SmoothPath?>(path)
{
    private static readonly ScriptMembers<SmoothPathInspector> _members = new ScriptMembers<SmoothPathInspector>()
        .Function("evaluate_position", it => it.EvaluatePosition)
        .Function("evaluate_tangent", it => it.EvaluateTangent)
        .Value("path_length", it => it.Live?.Length ?? 0);

    protected override ScriptMembers Members => _members;

    private SmoothPath? Live => Value is { IsAlive: true } ? Value : null;

    public FVector3 EvaluatePosition(float distance) => (Live?.PositionAt(distance) ?? default).ToFVector3();

    public FVector3 EvaluateTangent(float distance) => (Live?.TangentAt(distance) ?? default).ToFVector3();
}
