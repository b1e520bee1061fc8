/*
 * Checks the places of objects in a tree: world and local values, changes of parent, the order of
 * siblings, directions, and rectangles laid out by anchors. Each test builds its objects through
 * Make or MakeRect, sets values on one side of the relation and reads them on the other, such as a
 * local value after the world one was set. Near compares vectors where rotation leaves rounding
 * errors, while the rectangle tests compare exactly. Read turns the short strings of the theory
 * data into vectors.
 */
using System.Globalization;
using System.Linq;
using System.Numerics;
using Xunit;

namespace Stage.Tests.Scenes;

public class TransformTests : EngineTest
{
    [Fact]
    public void A_move_shows_below_when_it_is_read()
    {
        (Transform top, Transform middle, Transform low) = (Make("top"), Make("middle"), Make("low"));
        middle.SetParent(top);
        low.SetParent(middle);
        low.LocalPosition = new Vector3(0, 0, 2);
        // Building the tree may have set the flags already; clearing them ties what is checked
        // below to the moves of top alone.
        foreach (Transform transform in (Transform[])[top, middle, low]) transform.HasChanged = false;

        top.Position = new Vector3(5, 0, 0);
        top.EulerAngles = new Vector3(0, 90, 0);
        top.LocalScale = new Vector3(1, 1, 3);
        // Low's local z of 2 is scaled by 3 to 6, a quarter turn about Y points it along X, and
        // top's own 5 is added: 11.
        Near(new Vector3(11, 0, 0), low.Position);
        Near(new Vector3(0, 90, 0), low.EulerAngles);
        Near(new Vector3(1, 1, 3), low.WorldScale);
        Near(new Vector3(11, 0, 0), low.ToWorldPoint(Vector3.Zero));
        // The way back: from 11 to 5 is -6 along X, which is -6 along low's z axis, and the scale
        // of 3 divides it to -2.
        Near(new Vector3(0, 0, -2), low.ToLocalPoint(top.Position));
        Near(Vector3.UnitX, low.Forward);
        Assert.True(low.HasChanged && middle.HasChanged);
        low.HasChanged = false;
        // Writing the value that is already there must not count as a change, or everything below
        // would be marked for nothing.
        middle.LocalPosition = middle.LocalPosition;
        Assert.False(low.HasChanged);

        low.Position = new Vector3(1, 2, 3);
        Near(new Vector3(1, 2, 3), low.Position);
        Assert.True(low.HasChanged);
    }

    [Fact]
    public void Parents_are_changed_with_the_world_or_the_local_place_kept()
    {
        (Transform parent, Transform child) = (Make("parent"), Make("child"));
        (parent.Position, parent.LocalScale) = (new Vector3(10, 0, 0), new Vector3(2));
        parent.EulerAngles = new Vector3(0, 0, 90);
        child.Position = Vector3.One;
        // Setting Parent keeps the world place, so the local values are worked out against the
        // parent's move, turn and scale.
        child.Parent = parent;
        Near(Vector3.One, child.Position);
        Near(Vector3.One, child.WorldScale);
        Near(Vector3.Zero, child.EulerAngles);
        child.Parent = null;
        Near(Vector3.One, child.LocalPosition);
        child.SetParent(parent, keepWorld: false);
        // Now the local (1, 1, 1) is kept instead: doubled to (2, 2, 2), turned by 90 degrees
        // about Z to (-2, 2, 2), then moved by 10 along X.
        Near(new Vector3(8, 2, 2), child.Position);

        // A scale of zero has no inverse, so no local position can lead to the wanted world place.
        // What is required is only that no infinity or NaN gets into the child.
        parent.LocalScale = Vector3.Zero;
        child.Position = Vector3.One;
        Assert.True(float.IsFinite(child.LocalPosition.Length()));

        // A loop in the tree is refused with an error in the log, and the parent stays where it
        // was.
        parent.SetParent(child);
        Assert.Null(parent.Parent);
        Assert.Equal(["'parent' can't be put under 'child': that is the object itself or below it."], TakeLog());
    }

    [Theory]
    [InlineData(0, "b a c")]
    [InlineData(99, "a c b")]
    [InlineData(-1, "b a c")]
    [InlineData(1, "a b c")]
    public void Siblings_have_an_order(int index, string names)
    {
        Transform parent = Make("parent");
        foreach (string name in (string[])["a", "b", "c"]) Make(name).SetParent(parent);
        // An index out of range is brought to the nearest end: 99 puts b last and -1 puts it
        // first.
        parent.Find("b")!.SiblingIndex = index;
        Assert.Equal(names, string.Join(' ', parent.Children.Select(child => child.Name)));
        // The names are single letters with a space between, so half the letter's position in the
        // text is its index: in "a c b" it is 4 / 2 = 2.
        Assert.Equal(names.IndexOf('b') / 2, parent.Find("b")!.SiblingIndex);
    }

    [Fact]
    public void Axes_turn_the_object()
    {
        Transform transform = Make("turned");
        // A direction of length 3 only gives the way to point; the axis read back has length 1.
        transform.Right = new Vector3(0, 3, 0);
        Near(Vector3.UnitY, transform.Right);
        transform.Up = -Vector3.UnitZ;
        Near(-Vector3.UnitZ, transform.Up);
        transform.LookAt(new Vector3(0, 0, -4));
        Near(new Vector3(0, 180, 0), transform.EulerAngles);
        // The object already faces 180 degrees about Y, and the turn is added to that: 270 degrees
        // looks along -X.
        transform.Turn(new Vector3(0, 90, 0));
        Near(-Vector3.UnitX, transform.Forward);
        // A zero vector has no direction, so the rotation stays as it was.
        transform.Forward = Vector3.Zero;
        Near(-Vector3.UnitX, transform.Forward);
    }

    /// <summary>Anchors, pivot, anchored position and size delta; then offsets, size and place in a parent of 200 x 100.</summary>
    [Theory]
    [InlineData("0.5 0.5 0.5 0.5", "0 1", "10 0", "60 40", "10 -40 70 0", "60 40", "10 0")]
    [InlineData("0 0 1 1", "0.5 0.5", "0 0", "-20 -10", "10 5 -10 -5", "180 90", "0 0")]
    [InlineData("1 0 1 1", "1 0.5", "-5 0", "50 0", "-55 0 -5 0", "50 100", "95 0")]
    public void A_rectangle_follows_its_anchors(
        string anchors, string pivot, string at, string delta, string offsets, string size, string place)
    {
        RectTransform parent = MakeRect(200, 100), rect = MakeRect(10, 10);
        rect.SetParent(parent, keepWorld: false);
        (rect.AnchorMin, rect.AnchorMax) = (Read(anchors), Read(anchors, 2));
        (rect.Pivot, rect.AnchoredPosition, rect.SizeDelta) = (Read(pivot), Read(at), Read(delta));
        // The offsets are the anchored position less pivot times delta, and plus the rest of
        // delta. In the first case x runs from 10 to 70, and y from 0 - 40 to 0.
        Assert.Equal((Read(offsets), Read(offsets, 2)), (rect.OffsetMin, rect.OffsetMax));
        // The size is delta plus the part of the parent between the anchors: 200 - 20 = 180 in the
        // second case. The place counts from the parent's middle: 100 - 5 = 95 in the third.
        Assert.Equal((Read(size), Read(place)), (rect.Size, new Vector2(rect.LocalPosition.X, rect.LocalPosition.Y)));

        (Vector2 min, Vector2 max) = (rect.OffsetMin, rect.OffsetMax);
        (rect.OffsetMin, rect.OffsetMax) = (min - Vector2.One, max);
        // Moving the lower corner by one leaves the upper corner alone, so the rectangle grows by
        // one each way.
        Assert.Equal((min - Vector2.One, max, Read(size) + Vector2.One), (rect.OffsetMin, rect.OffsetMax, rect.Size));

        rect.HasChanged = false;
        rect.LocalPosition = new Vector3(1, 2, 3);
        Assert.Equal(new Vector3(1, 2, 3), rect.LocalPosition);
        // Setting the local position works back into the anchored one, so the two stay two views
        // of one place.
        Assert.Equal(rect.AnchoredPosition3D, new Vector3(rect.AnchoredPosition, 3));
        parent.SetSize(Axis.Horizontal, 400);
        Assert.True(rect.HasChanged);
    }

    [Fact]
    public void Sizes_and_insets_are_set_whatever_the_anchors()
    {
        RectTransform parent = MakeRect(200, 100), rect = MakeRect(10, 10);
        rect.SetParent(parent, keepWorld: false);
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        rect.SetSize(Axis.Horizontal, 30);
        // The anchors span the parent, so the width of 30 needs a delta of -170 and the anchors
        // stay. The height is still 100 plus the delta of 10.
        Assert.Equal((new Vector2(30, 110), Vector2.One), (rect.Size, rect.AnchorMax));
        rect.SetInset(Edge.Right, 5, 40);
        rect.SetInset(Edge.Bottom, 7, 20);
        var corners = new Vector3[4];
        rect.GetWorldCorners(corners);
        // The parent reaches from -100 to 100 and -50 to 50. Five in from the right gives 95, less
        // 40 gives 55; seven up from the bottom gives -43, plus 20 gives -23. The corners begin at
        // the lower left and go up first.
        Assert.Equal([new Vector3(55, -43, 0), new Vector3(55, -23, 0), new Vector3(95, -23, 0), new Vector3(95, -43, 0)], corners);
    }

    [Fact]
    public void A_plain_place_becomes_a_rectangle_where_one_is_needed()
    {
        (Transform parent, Transform plain, Transform child) = (Make("parent"), Make("plain"), Make("child"));
        plain.SetParent(parent);
        child.SetParent(plain);
        plain.LocalPosition = new Vector3(3, 4, 5);
        // The owner is kept here because the plain transform is dead once the component is added.
        SceneObject owner = plain.SceneObject;
        owner.Add<NeedsRectangle>();
        var rect = Assert.IsType<RectTransform>(owner.Transform);
        Assert.Equal((false, new Vector3(3, 4, 5), new Vector2(3, 4)), (plain.IsAlive, rect.LocalPosition, rect.AnchoredPosition));
        // The new rectangle takes over the old one's links both ways: its parent, its child and
        // its entry among the parent's children. References held to the old transform don't
        // follow.
        Assert.Equal((parent, rect, rect), (rect.Parent, child.Parent, parent.Children[0]));
    }

    private Transform Make(string name) => Engine.Scenes.Create(name).Transform;

    private RectTransform MakeRect(float width, float height)
    {
        var rect = (RectTransform)Engine.Scenes.Create("rect", rectangle: true).Transform;
        rect.SizeDelta = new Vector2(width, height);
        return rect;
    }

    private static Vector2 Read(string numbers, int from = 0)
    {
        float[] read = [.. numbers.Split(' ').Select(number => float.Parse(number, CultureInfo.InvariantCulture))];
        // Theory data can't hold vectors, so four numbers in one string make two of them: from 0
        // gives the first pair, from 2 the second.
        return new Vector2(read[from], read[from + 1]);
    }

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-4f, $"expected {expected}, got {actual}");

    [Requires(typeof(RectTransform))]
    private sealed class NeedsRectangle : ScriptBehaviour;
}
