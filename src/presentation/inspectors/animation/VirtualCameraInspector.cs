/*
 * Tells scripts whether a virtual camera is live, and lets them read and change its priority.
 */
using CV.Core;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>What scripts see of a view that cameras can take.</summary>
public sealed class VirtualCameraInspector(VirtualCamera? camera_) : Inspector<VirtualCamera?>(camera_)
{
    /// <summary>
    /// A missing or destroyed camera reads as not live, which scripts can't write.
    /// </summary>
    private static readonly ScriptMembers<VirtualCameraInspector> _members = new ScriptMembers<VirtualCameraInspector>()
        .Value("is_live", it => it.Value is { IsAlive: true, IsLive: true })
        .Value("priority", it => it.Value.Expose(camera => camera.Priority, (camera, priority) => camera.Priority = priority));

    protected override ScriptMembers Members => _members;
}
