/*
 * Lets scripts read and write how a camera brain blends, and read whether it is blending, on top
 * of CommonMembers.
 */
using CV.Core;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>What scripts see of whatever takes a camera from one view to the next.</summary>
public sealed class CameraRigBrainInspector(CameraBrain? brain_) : BehaviourInspector(brain_)
{
    /// <summary>
    /// A missing or destroyed brain reads as not blending.
    /// </summary>
    private static readonly ScriptMembers<CameraRigBrainInspector> _members = new ScriptMembers<CameraRigBrainInspector>(CommonMembers)
        .Value("blend_style", it => it.Brain.Expose(brain => brain.BlendStyle, (brain, style) => brain.BlendStyle = style))
        .Value("blend_time", it => it.Brain.Expose(brain => brain.BlendTime, (brain, time) => brain.BlendTime = time))
        .Value("is_blending", it => it.Brain is { IsAlive: true, IsBlending: true });

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// The cast holds because the constructor takes nothing but a CameraBrain or null.
    /// </summary>
    private CameraBrain? Brain => (CameraBrain?)Value;
}
