/*
 * Checks the script view of a transform: placement, axes, rectangles with their anchors, the order
 * among siblings, and the transform as one value. Most tests write through script members and
 * compare the engine's Transform or RectTransform; the others look at conversion, change events
 * and pixel snapping. Check prefixes its rows with "transform." and starts from the scene object,
 * so that the path through the object is tested along with the member. Rows and writes build on
 * those before them, and many tests end by using a member whose object has been destroyed.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Tests;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Script;

public class TransformInspectorTests : EngineTest
{
    /// <summary>Events hold those who listen only weakly.</summary>
    private readonly List<Delegate> _listeners = [];

    [Fact]
    public void Every_part_is_read_written_and_dies_with_the_object()
    {
        SceneObject above = new("above"), it = new("it");
        above.Transform.Position = new Vector3(10, 0, 0);
        it.Transform.SetParent(above.Transform);
        Transform place = it.Transform;
        Quaternion turned = new(0, 0, 1, 0);
        // The order of rows matters. Writing scale 2 and then local_scale.x 3 gives the
        // lossy_scale (3, 2, 2), as the parent is not scaled. An angle of -90 reads back as 270.
        // Sibling index 99 ends as 0 because there is no other child, and anchor_min is null
        // because this is no rectangle.
        Check(
            it,
            new("position", new FVector3(new Vector3(11, 0, 0)), () => place.Position, new Vector3(11, 0, 0), Vector3.Zero),
            new("local_position.y", 2L, () => place.LocalPosition.Y, 2f, 0f),
            new("rotation", turned, () => place.Rotation, turned, default(Quaternion)),
            new("local_rotation", new FVector3(Vector3.Zero), () => place.LocalRotation, Quaternion.Identity, default(Quaternion)),
            new("euler_angles.z", -90L, () => MathF.Round(place.EulerAngles.Z), 270f, 0f),
            new("local_euler_angles", new FVector3(Vector3.Zero), () => place.LocalEulerAngles, Vector3.Zero, Vector3.Zero),
            new("scale", new FVector3(new Vector3(2)), () => place.LocalScale, new Vector3(2), Vector3.Zero),
            new("local_scale.x", 3L, () => place.LocalScale.X, 3f, 0f),
            new("lossy_scale", null, () => place.WorldScale, new Vector3(3, 2, 2), Vector3.Zero),
            new("sibling_index", 99L, () => place.SiblingIndex, 0, 0),
            new("game_object", null, () => it, it, null),
            new("anchor_min", null, () => null, null, null));
    }

    [Theory]
    [InlineData("right")]
    [InlineData("up")]
    [InlineData("forward")]
    public void An_axis_written_turns_the_object_and_no_direction_does_nothing(string key)
    {
        SceneObject it = new("it");
        object axis = it.Transform.ScriptGet(key)!;
        // An axis has length 1, so (1, 1, 1) must be read back normalized. The zero vector written
        // after it has no direction and must leave the rotation as it was.
        var diagonal = Vector3.Normalize(Vector3.One);
        ((ISettable)axis).Set(new FVector3(Vector3.One));
        ((ISettable)axis).Set(new FVector3(Vector3.Zero));
        Assert.True(((Vector3)axis.UnwrapGettable()!).NearlyEquals(diagonal));
        it.DestroyNow();
        // A living axis can't be zero, so zero marks that the object is gone.
        Assert.Equal(Vector3.Zero, axis.UnwrapGettable());
    }

    [Fact]
    public void Rectangles_have_more_of_them()
    {
        SceneObject above = new("above", rectangle: true), it = new("it", rectangle: true);
        it.Transform.SetParent(above.Transform);
        var area = (RectTransform)it.Transform;
        // The rect follows from the rows before it: the pivot at zero puts its corner at the
        // origin, and size_delta adds 20 and 10 to the 100 and 50 between the anchors. The offsets
        // come after it because they change the size again.
        Check(
            it,
            new("anchored_position", new FVector2(new Vector2(5, 6)), () => area.AnchoredPosition, new Vector2(5, 6), Vector2.Zero),
            new("anchored_position_3d.z", 7L, () => area.LocalPosition.Z, 7f, 0f),
            new("anchor_min", new FVector2(Vector2.Zero), () => area.AnchorMin, Vector2.Zero, Vector2.Zero),
            new("anchor_max.x", 1L, () => area.AnchorMax.X, 1f, 0f),
            new("pivot", new FVector2(Vector2.Zero), () => area.Pivot, Vector2.Zero, Vector2.Zero),
            new("size_delta", new FVector2(new Vector2(20, 10)), () => area.SizeDelta, new Vector2(20, 10), Vector2.Zero),
            new("rect", null, () => area.Rect, new Rect(0, 0, 120, 60), default(Rect)),
            new("offset_min", new FVector2(new Vector2(1, 1)), () => area.OffsetMin, new Vector2(1, 1), Vector2.Zero),
            new("offset_max", new FVector2(new Vector2(3, 4)), () => area.OffsetMax, new Vector2(3, 4), Vector2.Zero));
    }

    [Fact]
    public void Presets_apply_at_each_write()
    {
        SceneObject it = new("it", rectangle: true);
        var area = (RectTransform)it.Transform;
        IScriptInspectable view = area.AsScriptInspectable()!;
        // Both members are held for the whole test, and each write has to act on the rectangle at
        // once.
        ISettable anchor = (ISettable)view.ScriptGet("anchor")!, pivot = (ISettable)view.ScriptGet("pivot_preset")!;
        (string Anchor, Vector2 Min, Vector2 Max)[] rows =
        [
            ("top_left", new(0, 1), new(0, 1)), ("middle_right", new(1, 0.5f), new(1, 0.5f)), ("bottom_center", new(0.5f, 0), new(0.5f, 0)),
            ("bottom_stretch", new(0.5f, 0), new(0.5f, 0)), ("vert_stretch_center", new(0.5f, 0), new(0.5f, 1)),
            ("hor_stretch_top", new(0, 1), new(1, 1)), ("stretch_all", new(0, 0), new(1, 1)),
        ];
        foreach ((string preset, Vector2 min, Vector2 max) in rows)
        {
            // Moved away from zero first, so the comparison shows that a preset also resets the
            // anchored position.
            area.AnchoredPosition = Vector2.One;
            anchor.Set(preset);
            Assert.Equal((preset, min, max, Vector2.Zero), (preset, area.AnchorMin, area.AnchorMax, area.AnchoredPosition));
        }

        pivot.Set("top_left");
        // The pivot preset uses the same names but moves the pivot. The anchor reads as TopLeft
        // although stretch_all was applied last, so its value is no record of the preset in force.
        Assert.Equal((new Vector2(0, 1), AnchorPresets.TopLeft), (area.Pivot, anchor.UnwrapGettable()));
        it.DestroyNow();
        // Nothing is compared here: the write to a destroyed rectangle just must not throw.
        anchor.Set("stretch_all");
    }

    [Fact]
    public void Places_among_others()
    {
        SceneObject room = new("room");
        Transform[] children = [.. new[] { "a", "b", "c" }.Select(name => new SceneObject(name).Transform)];
        foreach (Transform child in children) child.SetParent(room.Transform);
        Transform a = children[0], b = children[1];
        IScriptInspectable view = a.AsScriptInspectable()!;
        ISettable parent = (ISettable)view.ScriptGet("parent")!;

        ((ISettable)view.ScriptGet("sibling_index")!).Set(99L);
        // An index beyond the end puts the child last.
        Assert.Equal("b c a", Names());
        ((ISettable)view.ScriptGet("first_sibling")!).Set(a.AsScriptInspectable());
        Assert.Equal("a b c", Names());
        ((ISettable)view.ScriptGet("last_sibling")!).Set(new SceneObject("d"));
        // The new object was not in the room; writing it as last sibling moves it there as well.
        Assert.Equal("a b c d", Names());
        object? inRoom = room.Transform.ScriptGet("children");
        // Index 1 is b, the second child. With four children, index 4 is one past the end and is
        // not found.
        Rows.AreEqual((b, inRoom.ScriptGet(1)), (4, inRoom.ScriptGet("count").UnwrapGettable()), (false, inRoom.ScriptTryGet(4, out _)));

        // On the view of a transform, null as parent is ignored and a stays in the room. The
        // parent of a scene object behaves differently: at the end of this test null takes b out.
        parent.Set(null);
        Assert.Same(room.Transform, a.Parent);
        parent.Set(b);
        Assert.Equal("b c d", Names());
        // The log has to be empty up to here, so that the two refusals below are known to come
        // from the writes before them.
        Assert.Empty(TakeLog());

        ((ISettable)b.ScriptGet("parent")!).Set(a);
        ((ISettable)b.SceneObject.ScriptGet("parent")!).Set(a.SceneObject);
        // By now a is below b, so putting b under a would close a circle. Both ways of writing the
        // parent must refuse, log it and leave b where it is.
        Assert.Same(room.Transform, b.Parent);
        string refusal = "'b' can't be put under 'a': that is the object itself or below it.";
        Assert.Equal([refusal, refusal], TakeLog());

        // At the top of the scene there are no siblings to be first among.
        Assert.Null(room.Transform.ScriptGet("first_sibling").UnwrapGettable());
        ((ISettable)b.SceneObject.ScriptGet("parent")!).Set(null);
        Assert.Null(b.Parent);

        string Names() => string.Join(' ', room.Transform.Children.Select(child => child.Name));
    }

    [Fact]
    public void The_whole_placement_is_a_value_too()
    {
        Transform place = new SceneObject("it").Transform;
        var view = new TransformInspector(place);
        var heard = new List<string>();
        Hear("position");
        Hear("scale");
        // The scale is the one the object already has, so just "position" is heard, and once. The
        // string written next is no placement and is ignored without an error.
        var moved = new FTransform(new FVector3(1, 2, 3), new FVector3(0, 90, 0), FVector3.One);
        ((ISettable)view).Set(moved);
        ((ISettable)view).Set("nonsense");
        Assert.Equal((new Vector3(1, 2, 3), 90f, "position"), (place.Position, MathF.Round(place.EulerAngles.Y), string.Join(' ', heard)));
        Assert.Equal(new FVector3(1, 2, 3), ((IGettable<FTransform>)view).Get().Position);

        // Others start from the place that was asked about first.
        var further = (FTransform)view.ScriptInvoke("with_origin", new FVector3(1, 0, 0))!;
        place.Position = Vector3.Zero;
        Assert.Equal((new FVector3(2, 2, 3), further), (further.Position, view.ScriptInvoke("with_origin", new FVector3(1, 0, 0))));
        Rows.AreEqual((false, view.ScriptTryGet("Position", out _)), (false, view.ScriptTryGet(5, out _)), ("UX", ((IScoped)view).Scope));

        place.SceneObject.DestroyNow();
        // Writing after destruction has no effect, and the placement reads as the default.
        view.Set(moved);
        Assert.Equal(default, view.ToFTransform());

        void Hear(string key)
        {
            Action<object?> note = _ => heard.Add(key);
            // The event alone would not keep the delegate alive; without this reference it could
            // be collected and the change go unheard.
            _listeners.Add(note);
            ((IBindable)view.ScriptGet(key)!).OnChange!.Add(note);
        }
    }

    [Fact]
    public void An_inspected_transform_stands_for_the_engines()
    {
        Transform plain = new SceneObject("plain").Transform, area = new SceneObject("area", rectangle: true).Transform;
        TransformInspector one = new(plain), other = new(area);
        // The inspector converts to the transform it wraps, also when a base type is asked for. A
        // plain transform gives no RectTransform, and a Canvas is refused because the inspector
        // does not stand for other components.
        Rows.AreEqual(
            (plain, ScriptConvert.Convert<Transform>(one)), (plain, ScriptConvert.Convert<Component>(one)),
            (plain, ScriptConvert.Convert<EngineObject>(one)), (null, ScriptConvert.Convert<RectTransform>(one)),
            (area, ScriptConvert.Convert<RectTransform>(other)), (false, ScriptConvert.TryConvert(one, out Canvas? _)),
            (plain.ToFTransform(), ScriptConvert.Convert<FTransform>(one)));
        plain.SceneObject.DestroyNow();
        // A destroyed transform is not handed out: the conversion gives null.
        Assert.Null(ScriptConvert.Convert<Transform>(one));
    }

    [Fact]
    public void Elements_lie_on_whole_pixels_of_a_canvas()
    {
        SceneObject screen = new("screen", rectangle: true), it = new("it", rectangle: true);
        Canvas canvas = screen.Add<Canvas>();
        it.Transform.SetParent(screen.Transform, keepWorld: false);
        ((RectTransform)it.Transform).SizeDelta = new Vector2(10.4f, 20.4f);
        IScriptInspectable view = it.Transform.AsScriptInspectable()!;
        // No canvas is passed and no UIManager offers one, so the result is an empty rect.
        Assert.Equal(default(Rect), view.ScriptInvoke("screen_rect"));
        Rect expected = canvas.Snap((RectTransform)it.Transform);
        // The size of 10.4 by 20.4 is snapped to whole pixels, 10 by 20.
        Assert.Equal(new Vector2(10, 20), expected.Size);
        Assert.Equal(expected, view.ScriptInvoke("screen_rect", canvas));
        // Once a UIManager holds the canvas, the call without an argument uses it and must agree
        // with the call that names the canvas.
        new SceneObject("root").Add<UIManager>().UICanvas = canvas;
        Assert.Equal(expected, view.ScriptInvoke("screen_rect"));
    }

    /// <summary>The object dies, and its transform with it.</summary>
    private static void Check(SceneObject it, params EngineMember[] members) =>
        EngineMember.Check(it, [.. members.Select(member => member with { Key = "transform." + member.Key })]);
}
