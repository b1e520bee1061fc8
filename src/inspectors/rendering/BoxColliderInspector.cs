/*
 * Gives scripts the enabled state, centre and size of a box collider, on top of the common members
 * for the scene object that owns it. Create is the guarded way in: it yields null for a box that
 * is no longer alive.
 */
using CV.Core;
using Stage.Physics;

namespace CV.Praxel;

/// <summary>A box that rays hit, as scripts see it: its object, without the objects below that.</summary>
public sealed class BoxColliderInspector(BoxCollider box) : SceneObjectInspector(box.SceneObject)
{
    private static readonly ScriptMembers<BoxColliderInspector> _members = new ScriptMembers<BoxColliderInspector>(CommonMembers)
        .Kept("enabled", it => it._box.Expose(box => box.Enabled, (box, on) => box.Enabled = on))
        .Kept("center", it => it._box.Expose(box => box.Centre, (box, centre) => box.Centre = centre))
        .Kept("size", it => it._box.Expose(box => box.Size, (box, size) => box.Size = size));

    /// <summary>
    /// The base class is given the box's scene object, so the collider itself has to be held here
    /// for the member lambdas.
    /// </summary>
    private readonly BoxCollider _box = box;

    protected override ScriptMembers Members => _members;

    public static BoxColliderInspector? Create(BoxCollider box) => box.IsAlive ? new BoxColliderInspector(box) : null;

    protected override bool TryGet(object? key, out object? result)
    {
        result = null;
        return false;
    }
}
