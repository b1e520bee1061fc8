using CV.Core;
using Stage.Physics;

namespace CV.Praxel;

/// <summary>A box that rays hit, as scripts see it: its object, without the objects below that.</summary>
public sealed class BoxColliderInspector(BoxCollider box_) : SceneObjectInspector(box_.SceneObject)
{
    private static readonly ScriptMembers<BoxColliderInspector> _members = new ScriptMembers<BoxColliderInspector>(CommonMembers)
        .Kept("enabled", it => it._box.Expose(box => box.Enabled, (box, on) => box.Enabled = on))
        .Kept("center", it => it._box.Expose(box => box.Centre, (box, centre) => box.Centre = centre))
        .Kept("size", it => it._box.Expose(box => box.Size, (box, size) => box.Size = size));

    private readonly BoxCollider _box = box_;

    protected override ScriptMembers Members => _members;

    public static BoxColliderInspector? Create(BoxCollider object_) => object_.IsAlive ? new BoxColliderInspector(object_) : null;

    protected override bool TryGet(object? key_, out object? result_)
    {
        result_ = null;
        return false;
    }
}
