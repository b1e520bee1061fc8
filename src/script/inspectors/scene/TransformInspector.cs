using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>What scripts see of a transform.</summary>
public sealed class TransformInspector(Transform? transform_) : Inspector<Transform?>(transform_)
{
    private static readonly ScriptMembers<TransformInspector> _members = new ScriptMembers<TransformInspector>()
        .Kept("position", it => it.Value.Expose(t => t.Position, (t, place) => t.Position = place))
        .Kept("euler_angles", it => it.Value.Expose(t => t.EulerAngles, (t, angles) => t.EulerAngles = angles))
        .Kept("scale", it => it.Value.Expose(t => t.LocalScale, (t, scale) => t.LocalScale = scale));

    protected override ScriptMembers Members => _members;
}
