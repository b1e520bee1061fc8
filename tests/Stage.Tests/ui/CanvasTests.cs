/*
 * Checks the geometry of canvases and what groups hand down: scaling with the screen, placement
 * before a camera, snapping to pixels and the news that elements get. Most tests turn local points
 * into pixels of the screen, or back, and compare them with numbers that follow from the scale
 * factor. Some changes are seen at once and others after a frame, so the frames that are run
 * between a change and its check are part of the test. Listener counts the calls that groups
 * cause.
 */
using System;
using System.Numerics;
using Stage.Drawing;
using Stage.UI;
using Xunit;

namespace Stage.Tests.UI;

public class CanvasTests : UITest
{
    [Fact]
    public void A_scaler_follows_the_width_the_height_or_both()
    {
        Platform.Resize(1600, 600);
        CanvasScaler scaler = Canvas.SceneObject.Add<CanvasScaler>();
        // The factors are 2 by the width and 1 by the height. Halfway between lies 1.414, the root
        // of 2 * 1, and not the mean of 1.5.
        foreach ((float match, float factor) in ((float, float)[])[(0, 2), (0.5f, 1.4142135f), (1, 1)])
        {
            scaler.Match = match;
            Assert.Equal(factor, Canvas.ScaleFactor, 0.0001f);
            Assert.Equal(new Vector2(1600, 600) / Canvas.ScaleFactor, Canvas.RectTransform.Size);
        }

        scaler.Match = 0;
        Platform.Resize(800, 800);
        Engine.Run(frames: 1);
        Assert.Equal((1, new Rect(0, 0, 800, 800)), (Canvas.ScaleFactor, PlaceOf(Canvas.RectTransform)));
    }

    [Fact]
    public void A_canvas_fills_the_view_of_its_camera()
    {
        var camera = Engine.Scenes.Create("camera").Add<Camera>();
        (camera.Transform.Position, camera.Transform.EulerAngles) = (new Vector3(3, 4, 5), new Vector3(20, 130, 0));
        (Canvas.Mode, Canvas.Camera, Canvas.Distance, Canvas.ScaleFactor) = (CanvasMode.Camera, camera, 7, 2);
        RectTransform box = Make("box", new Rect(100, 50, 200, 100));
        Engine.Run(frames: 1);
        // Twice this is the whole screen of 1280 by 720, as one unit takes two pixels.
        Assert.Equal(new Vector2(640, 360), Canvas.RectTransform.Size);

        var corners = new Vector3[4];
        box.GetWorldCorners(corners);
        // The box from (100, 50) to (300, 150) covers twice these numbers in pixels. Position,
        // turn and distance of the camera must not matter.
        Near(new Vector2(200, 100), ScreenPoints.FromWorld(corners[0], camera));
        Near(new Vector2(600, 300), ScreenPoints.FromWorld(corners[2], camera));
        Assert.True(ScreenPoints.TryToLocal(box, new Vector2(200, 100), camera, out Vector2 local));
        // Local points are measured from the pivot, here the middle of the box, so its lower left
        // corner is half the size away.
        Near(new Vector2(-100, -50), local);
        Assert.True(ScreenPoints.IsInside(box, new Vector2(205, 105), camera));
        Assert.False(ScreenPoints.IsInside(box, new Vector2(195, 105), camera));

        // The canvas fills the part of the screen that the camera does.
        camera.Viewport = new Rect(0.5f, 0, 0.5f, 0.5f);
        Engine.Run(frames: 1);
        // The view is now 640 by 360 pixels and starts in the middle of the lower edge. At two
        // pixels to a unit that makes 320 by 180, with its corner at pixel (640, 0).
        Assert.Equal(new Vector2(320, 180), Canvas.RectTransform.Size);
        Assert.True(ScreenPoints.TryToLocal(Canvas.RectTransform, new Vector2(640, 0), camera, out Vector2 corner));
        Near(new Vector2(-160, -90), corner);

        Canvas.Mode = CanvasMode.World;
        // In world mode the canvas stays where it is while the camera turns half around. The box
        // is then behind it, and the point on the screen meets nothing.
        camera.Transform.EulerAngles = new Vector3(20, -50, 0);
        Assert.False(ScreenPoints.TryToWorld(box, new Vector2(200, 100), camera, out _));
    }

    [Fact]
    public void A_canvas_may_lie_below_something_that_grows_from_nothing()
    {
        Transform popup = Engine.Scenes.Create("popup").Transform;
        Canvas.Transform.SetParent(popup, keepWorld: false);
        RectTransform box = Make("box", new Rect(10, 20, 30, 40));
        // A scale of 0 can't be undone by dividing, neither along one axis nor along all. The
        // later scales show that the canvas recovers once there is something to divide by.
        foreach (Vector3 scale in (Vector3[])[new(1, 0, 1), Vector3.Zero, new(0.5f), Vector3.One])
        {
            popup.LocalScale = scale;
            Engine.Run(frames: 1);
            // One number that is infinite or undefined makes the whole sum so, which checks all
            // the parts at once.
            Assert.True(float.IsFinite(box.Position.LengthSquared() + Canvas.Transform.LocalScale.LengthSquared()), $"{scale}");
        }

        Assert.Equal(new Rect(10, 20, 30, 40), PlaceOf(box));
    }

    [Fact]
    public void Points_and_rectangles_snap_to_pixels_of_the_screen()
    {
        Canvas.ScaleFactor = 2;
        RectTransform box = Make("box", new Rect(10.1f, 20.1f, 30.3f, 30.3f));
        // In pixels it reaches from (20.2, 40.2) to (80.8, 100.8).
        Rect snapped = Canvas.Snap(box);
        Near(new Vector2(20, 40), To(snapped.Min));
        Near(new Vector2(81, 101), To(snapped.Max));
        // The point lies at (0.6, 0.2) in pixels, goes to (1, 0) and is half a unit from the
        // origin when turned back.
        Near(new Vector2(0.5f, 0), Canvas.Snap(new Vector2(0.3f, 0.1f), Canvas.Transform));

        // An image that has moved is drawn anew on the pixels where it rests.
        var image = box.SceneObject.Add<Image>();
        Canvas.SnapsToPixels = true;
        foreach (float x in (float[])[20, 21, 25])
        {
            Engine.Run(frames: 1);
            Near(new Vector2(x, 40), To(image.Mesh.Rect.Min));
            // From 20.2 pixels 0.4 units lead to 21, and 2 more units to 25: the places that the
            // next rounds expect. The height stays at 40.2 and snaps to 40.
            box.AnchoredPosition += new Vector2(x == 20 ? 0.4f : 2, 0);
        }

        box.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 0.3f);
        // A turned box has no edges along the pixels, so it is given back as it is.
        Assert.Equal(box.Rect, Canvas.Snap(box));
        box.LocalRotation = Quaternion.Identity;

        Canvas.SnapsToPixels = false;
        Engine.Run(frames: 1);
        Assert.Equal(box.Rect, image.Mesh.Rect);

        Vector2 To(Vector2 local) => ScreenPoints.FromWorld(box.ToWorldPoint(new Vector3(local, 0)), null);
    }

    [Fact]
    public void Groups_tell_everything_below_what_changed()
    {
        RectTransform outer = Make("outer", default), inner = Make("inner", default, outer), leaf = Make("leaf", default, inner);
        var listener = leaf.SceneObject.Add<Listener>();
        // An element is told once when it is added, before there is any group.
        Assert.Equal(1, listener.Calls);
        var group = outer.SceneObject.Add<CanvasGroup>();
        group.Interactable = false;
        group.Alpha = 0.5f;
        group.Alpha = 0.5f;
        // Three more calls: for the new group, for its interaction and for its alpha. Setting the
        // same alpha again is no change and tells nobody.
        Assert.Equal(4, listener.Calls);
        Assert.Equal((false, true, 0.5f), Read());

        var shield = inner.SceneObject.Add<CanvasGroup>();
        shield.Alpha = 0.5f;
        // Alphas multiply on the way up: 0.5 * 0.5. With the parents ignored, the inner group
        // alone counts and interaction is allowed again.
        Assert.Equal((false, true, 0.25f), Read());
        shield.IgnoresParents = true;
        Assert.Equal((true, true, 0.5f), Read());
        shield.Enabled = false;
        group.BlocksHits = false;
        // A disabled group counts neither with its values nor as a barrier, so the outer one is in
        // force again.
        Assert.Equal((false, false, 0.5f), Read());

        int calls = listener.Calls;
        inner.SetParent(Canvas.Transform);
        // Moving a parent is told to the leaf too. The only group still above it is disabled, so
        // nothing is held back.
        Assert.Equal((calls + 1, (true, true, 1f)), (listener.Calls, Read()));
        listener.Enabled = false;
        listener.Enabled = true;
        Assert.Equal(calls + 2, listener.Calls);

        (bool, bool, float) Read()
        {
            SceneObject element = leaf.SceneObject;
            return (CanvasGroup.AllowsInteraction(element), CanvasGroup.AllowsHits(element), CanvasGroup.AlphaOf(element));
        }
    }

    /// <summary>
    /// Rounding in the projection makes exact equality too strict; a hundredth of a unit is
    /// allowed. A result that isn't a number fails as well.
    /// </summary>
    private static void Near(Vector2 expected, Vector2 found) =>
        Assert.True(Vector2.Distance(expected, found) < 0.01f, FormattableString.Invariant($"expected {expected}, found {found}"));

    private sealed class Listener : UIElement
    {
        public int Calls { get; private set; }

        protected override void WhenGroupChanged() => Calls++;
    }
}
