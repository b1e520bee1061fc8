/*
 * Lets scripts read, write and watch a transform, either by single keys or as one FTransform.
 * Reading the whole asks the engine's transform directly, while writing it goes through the keys
 * "position", "euler_angles" and "scale", so that the listeners of those values hear of it. Keys
 * that the table doesn't answer go to an ITransformInspector over this same object. Once the
 * transform is gone, the whole reads as the default and writes to it do nothing.
 */
using System.Numerics;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// A transform as scripts see it, part by part or as one value of position, rotation in degrees and scale. Only rectangles have the parts
/// from "anchored_position" on.
/// </summary>
public sealed class TransformInspector(Transform? transform)
    : Inspector<Transform?>(transform), ITransform, IScoped, IValue<FTransform>, IValue, IGrounded
{
    /// <summary>
    /// "scale" and "local_scale" are the same property, and "lossy_scale" is the world's scale, to
    /// be read only. "rotation" is the engine's own rotation; the degrees are in "euler_angles".
    /// Where the transform is no rectangle, Rectangle is null, Expose gives null, and the exposed
    /// keys from "anchored_position" to "rect" have no value.
    /// </summary>
    private static readonly ScriptMembers<TransformInspector> _members = new ScriptMembers<TransformInspector>()
        .Kept("position", it => it.Value.Expose(t => t.Position, (t, position) => t.Position = position))
        .Kept("local_position", it => it.Value.Expose(t => t.LocalPosition, (t, position) => t.LocalPosition = position))
        .Kept("rotation", it => it.Value.Expose(t => t.Rotation, (t, rotation) => t.Rotation = rotation))
        .Kept("local_rotation", it => it.Value.Expose(t => t.LocalRotation, (t, rotation) => t.LocalRotation = rotation))
        .Kept("euler_angles", it => it.Value.Expose(t => t.EulerAngles, (t, angles) => t.EulerAngles = angles))
        .Kept("local_euler_angles", it => it.Value.Expose(t => t.LocalEulerAngles, (t, angles) => t.LocalEulerAngles = angles))
        .Kept("scale", it => it.Value.Expose(t => t.LocalScale, (t, scale) => t.LocalScale = scale))
        .Kept("local_scale", it => it.Value.Expose(t => t.LocalScale, (t, scale) => t.LocalScale = scale))
        .Kept("lossy_scale", it => it.Value.Expose(t => t.WorldScale, default(Vector3)))
        .Kept("forward", it => it.Value.Expose(t => t.Forward, (t, direction) => t.Forward = direction))
        .Kept("up", it => it.Value.Expose(t => t.Up, (t, direction) => t.Up = direction))
        .Kept("right", it => it.Value.Expose(t => t.Right, (t, direction) => t.Right = direction))
        .Settable("parent", it => it.Value?.Parent, (it, parent) => it.SetParent(parent))
        .Settable("first_sibling", it => it.GetSibling(isLast: false), (it, sibling) => it.SetSibling(sibling, isLast: false))
        .Settable("last_sibling", it => it.GetSibling(isLast: true), (it, sibling) => it.SetSibling(sibling, isLast: true))
        .Kept("sibling_index", it => it.Value.Expose(t => t.SiblingIndex, (t, index) => t.SiblingIndex = index))
        .Kept("children", it => new ChildList(it.Value))
        .Kept("game_object", it => it.Value.Expose(t => t.SceneObject, default(SceneObject)))
        .Kept("anchored_position", it => it.Rectangle.Expose(r => r.AnchoredPosition, (r, position) => r.AnchoredPosition = position))
        .Kept("anchored_position_3d", it => it.Rectangle.Expose(r => r.AnchoredPosition3D, (r, to) => r.AnchoredPosition3D = to))
        .Kept("anchor_min", it => it.Rectangle.Expose(r => r.AnchorMin, (r, anchor) => r.AnchorMin = anchor))
        .Kept("anchor_max", it => it.Rectangle.Expose(r => r.AnchorMax, (r, anchor) => r.AnchorMax = anchor))
        .Kept("offset_min", it => it.Rectangle.Expose(r => r.OffsetMin, (r, offset) => r.OffsetMin = offset))
        .Kept("offset_max", it => it.Rectangle.Expose(r => r.OffsetMax, (r, offset) => r.OffsetMax = offset))
        .Kept("pivot", it => it.Rectangle.Expose(r => r.Pivot, (r, pivot) => r.Pivot = pivot))
        .Kept("size_delta", it => it.Rectangle.Expose(r => r.SizeDelta, (r, size) => r.SizeDelta = size))
        .Kept("rect", it => it.Rectangle.Expose(r => r.Rect, default(Rect)))
        // Presets can't be read back, so that a write never counts as no change.
        .Settable("anchor", _ => AnchorPresets.TopLeft, (it, preset) => it.Rectangle?.SetAnchor(preset), strict: false)
        .Settable("pivot_preset", _ => PivotPresets.TopLeft, (it, preset) => it.Rectangle?.SetPivot(preset), strict: false)
        .Function("screen_rect", it => it.ScreenRect);

    /// <summary>
    /// Null until the first key that the table doesn't answer, then used for all later ones.
    /// </summary>
    private ITransformInspector? _placement;

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// Null for a plain transform. It may be a rectangle that is already gone; Expose and
    /// ScreenRect test for that themselves.
    /// </summary>
    private RectTransform? Rectangle => Value as RectTransform;

    /// <summary>The engine's transform; null once it is gone.</summary>
    internal Transform? Inspected => Value is { IsAlive: true } ? Value : null;

    /// <summary>
    /// Each of these three reads the whole placement and takes one part, so they fall back to the
    /// default together when the transform is gone.
    /// </summary>
    IVector3 ITransform.Position => ToFTransform().Position;

    IVector3 ITransform.Rotation => ToFTransform().Rotation;

    IVector3 ITransform.Scale => ToFTransform().Scale;

    bool IGrounded.Holds => Inspected is not null;

    /// <summary>
    /// The interface asks for a setter, but the scope is fixed: what is written is dropped without
    /// an error.
    /// </summary>
    string? IScoped.Scope
    {
        get => "UX";
        set { }
    }

    /// <summary>
    /// Calls the conversion of the engine's transform, not itself. Inspected is null for a dead
    /// one, which leads to the default.
    /// </summary>
    public FTransform ToFTransform() => Inspected?.ToFTransform() ?? default;

    /// <summary>The element on whole pixels of a canvas, by default that of the user interface.</summary>
    public Rect ScreenRect(Canvas? given = null) =>
        Rectangle is { IsAlive: true } element && (given ?? UIManager.Instance?.UICanvas) is { IsAlive: true } canvas
            ? canvas.Snap(element)
            : default;

    FTransform IGettable<FTransform>.Get() => ToFTransform();

    object? IGettable.Get() => ToFTransform();

    /// <summary>Each part that changes tells its own listeners.</summary>
    public void Set(FTransform value)
    {
        // Going through the keys matters: a write straight to the engine's transform would pass by
        // the values that scripts watch.
        Write("position", value.Position);
        Write("euler_angles", value.Rotation);
        Write("scale", value.Scale);

        // For a transform that is gone the key has no value, the cast gives null and nothing is
        // written. The fixed-point part is turned into the engine's vector first.
        void Write(string key, FVector3 part) => (this.ScriptGet(key) as IValue<Vector3>)?.Set(part.ToVector3());
    }

    void ISettable.Set(object? value)
    {
        // What can't be converted to a placement is ignored, and the transform stays where it is.
        if (ScriptConvert.TryConvert(value, out FTransform placement)) Set(placement);
    }

    /// <summary>Other keys are those of the placement as it was when the first of them was asked for.</summary>
    protected override bool TryGet(object? key, out object? result) =>
        (_placement ??= new ITransformInspector(this)).ScriptTryGet(key, out result);

    /// <summary>Sets a new parent. Scripts can't take an object out of its parent this way.</summary>
    private void SetParent(Transform? parent)
    {
        // A parent that is already gone is ignored just as null is. The "parent" of a
        // SceneObjectInspector differs: it hands null on to the engine.
        if (parent is { IsAlive: true }) Value?.SetParent(parent);
    }

    /// <summary>
    /// The inspected transform counts among its siblings: an only child is both the first and the
    /// last. Of three children the last has index 2. A transform without a parent gives null.
    /// </summary>
    private Transform? GetSibling(bool isLast) =>
        Value?.Parent?.Children is { Count: > 0 } siblings ? siblings[isLast ? siblings.Count - 1 : 0] : null;

    /// <summary>
    /// Moves the transform that is given, not the inspected one: it becomes the first or last child
    /// of the inspected one's parent, even if it had another parent before.
    /// </summary>
    private void SetSibling(Transform? sibling, bool isLast)
    {
        // Without a parent there is no list of siblings to put it in.
        if (sibling is not { IsAlive: true } || Value?.Parent is not { } parent) return;
        sibling.SetParent(parent);
        // The engine may refuse a parent, and then setting the index would shuffle the transform
        // among the children of its old one. int.MaxValue lies beyond any sibling and so stands
        // for the last place.
        if (sibling.Parent == parent) sibling.SiblingIndex = isLast ? int.MaxValue : 0;
    }

    /// <summary>The children as they are at each read.</summary>
    public sealed class ChildList(Transform? transform) : BaseList<Transform?>
    {
        public override int Count => transform?.Children.Count ?? 0;

        /// <summary>
        /// Gives null for a transform that is gone; otherwise the index goes to the engine's list
        /// as it is.
        /// </summary>
        protected override Transform? GetItem(int index) => transform is { IsAlive: true } ? transform.Children[index] : null;
    }
}
