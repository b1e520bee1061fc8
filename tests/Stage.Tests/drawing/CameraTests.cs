/*
 * Checks the arithmetic of a Camera: places on the screen and back, aspect, order by depth and
 * what is in view. Each test gets one fresh camera at the origin, looking along Z, and changes its
 * properties. No test runs a frame, so the answers must follow from the current properties at the
 * moment of asking.
 */
using System;
using System.Numerics;
using Stage.Device;
using Stage.Drawing;
using Xunit;

namespace Stage.Tests;

public class CameraTests : EngineTest
{
    private readonly Camera _camera;

    public CameraTests() => _camera = new SceneObject("Camera").Add<Camera>();

    [Fact]
    public void Points_of_the_world_have_a_place_on_the_screen_and_back()
    {
        // The pixel numbers in these tests rest on this screen size.
        Assert.Equal(new Vector2(1280, 720), new Vector2(Screen.Width, Screen.Height));
        // The point lies 360 / (10 * tan 30°) = 62.35 pixels right of the middle at 640, which is
        // a vertical field of view of 60 degrees. Z is the depth.
        Assert.Equal(new Vector3(702.3538f, 360, 10), _camera.WorldToScreen(new Vector3(1, 0, 10)), Near);

        _camera.Transform.Position = new Vector3(3, 4, 5);
        _camera.Transform.EulerAngles = new Vector3(20, 130, 0);
        _camera.Viewport = new Rect(0.5f, 0, 0.5f, 1);
        // Seven forward and one up leaves the point in the middle column: the right half of the
        // screen spans 640 to 1280, so X is 960, and the depth is 7.
        Vector3 point = _camera.Transform.Position + _camera.Transform.Forward * 7 + _camera.Transform.Up;
        foreach (bool isOrthographic in (bool[])[false, true])
        {
            _camera.IsOrthographic = isOrthographic;
            Vector3 onScreen = _camera.WorldToScreen(point);
            Assert.Equal(new Vector3(960, onScreen.Y, 7), onScreen, Near);
            Assert.Equal(point, _camera.ScreenToWorld(onScreen), Near);
            Assert.Equal(_camera.WorldToViewport(point), _camera.ScreenToViewport(onScreen), Near);
            Ray ray = _camera.ScreenRay(new Vector2(onScreen.X, onScreen.Y));
            // The cross product is zero when the point lies on the line of the ray.
            Assert.Equal(0, Vector3.Cross(point - ray.Origin, ray.Direction).Length(), 1e-3f);

            // The matrices that things are drawn with say the same.
            Vector4 drawn = Vector4.Transform(new Vector4(point, 1), _camera.View * _camera.Projection);
            Vector3 viewport = _camera.WorldToViewport(point);
            // Dividing by W gives -1 to 1, which is moved to the 0 to 1 of the viewport before
            // comparing.
            Assert.Equal(new Vector2(viewport.X, viewport.Y), (new Vector2(drawn.X, drawn.Y) / drawn.W + Vector2.One) / 2, (a, b) => a.NearlyEquals(b));
            Assert.InRange(drawn.Z / drawn.W, -1, 1);
        }
    }

    [Fact]
    public void What_lies_beside_a_camera_or_has_no_picture_gets_no_endless_numbers()
    {
        // At depth 0 a perspective division would be by zero, so the middle of the screen is the
        // answer.
        Assert.Equal(new Vector3(640, 360, 0), _camera.WorldToScreen(new Vector3(3, 0, 0)));
        _camera.Viewport = new Rect(0, 0, 0, 1);
        // A viewport without width gives the middle too, but the depth of 2 is kept.
        Assert.Equal(new Vector3(0.5f, 0.5f, 2), _camera.WorldToViewport(new Vector3(1, 0, 2)));
    }

    [Fact]
    public void The_aspect_follows_the_picture_until_it_is_set()
    {
        Assert.Equal(16 / 9f, _camera.Aspect, 1e-5f);
        _camera.Target = new RenderTarget(300, 100);
        Assert.Equal((3, 300), (_camera.Aspect, _camera.PixelWidth));
        _camera.Aspect = 1;
        _camera.Target.DestroyNow();
        Assert.Equal(1, _camera.Aspect);
        _camera.ResetAspect();
        // Target still refers to the destroyed one, yet the aspect is that of the screen again.
        Assert.Equal(16 / 9f, _camera.Aspect, 1e-5f);
    }

    [Fact]
    public void Only_enabled_cameras_count_by_their_depth()
    {
        Camera second = new SceneObject("Second").Add<Camera>();
        (_camera.Depth, second.Depth) = (1, -1);
        // Lower depth comes first, so the camera at -1 leads although it was made later.
        Assert.Equal([second, _camera], Camera.All);
        Assert.Null(Camera.Main);
        _camera.SceneObject.Tag = second.SceneObject.Tag = "MainCamera";
        // Both have the tag and this one leads by depth, so only being off keeps it from being
        // Main.
        second.Enabled = false;
        Assert.Same(_camera, Camera.Main);
        Assert.Equal([_camera], Camera.All);
    }

    [Fact]
    public void A_renderer_is_visible_while_an_enabled_camera_has_it_in_view()
    {
        var renderer = new SceneObject("Cube").Add<MeshRenderer>();
        renderer.SceneObject.Add<MeshFilter>().Shape = MeshShape.Cube;
        // The last two places show that the extent counts, not the centre: a cube of size 1 at
        // 1000.4 begins at 999.9, before a far plane of 1000, and one at 1001 begins at 1000.5,
        // behind it.
        foreach ((Vector3 position, bool isVisible) in (ValueTuple<Vector3, bool>[])
        [
            (new Vector3(0, 0, 5), true), (new Vector3(0, 0, -5), false), (new Vector3(50, 0, 5), false), (new Vector3(0, 0, 1000.4f), true),
            (new Vector3(0, 0, 1001), false),
        ])
        {
            renderer.Transform.Position = position;
            Assert.Equal(isVisible, renderer.IsVisible);
        }

        renderer.Transform.Position = new Vector3(0, 0, 5);
        // Layers is a mask of bits: 2 leaves out the cube's layer, while 1 includes it, so that in
        // the last check only Enabled hides the cube.
        _camera.Layers = 2;
        Assert.False(renderer.IsVisible);
        (_camera.Layers, _camera.Enabled) = (1, false);
        Assert.False(renderer.IsVisible);
    }

    private static bool Near(Vector3 a, Vector3 b) => Vector3.Distance(a, b) < 0.005f;
}
