/*
 * Exposes a camera's lens, drawing order and pixel measures as members, and its conversions
 * between world, viewport and screen space as functions. The functions are the public methods
 * below, which hand the point to the camera unchanged. Create returns null for a camera that is
 * gone, so its callers must expect that.
 */
using System.Numerics;
using CV.Core;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>A camera as scripts see it. Points of the screen are in pixels, their depth is the distance in front of the camera.</summary>
public sealed class CameraInspector(Camera camera) : BehaviourInspector(camera)
{
    /// <summary>
    /// The horizontal angle hfov isn't stored anywhere: it is worked out from the vertical field of
    /// view and the aspect on reading, and turned back into a vertical one on writing. Setting hfov
    /// therefore changes fov too, and a new aspect changes what hfov reads while fov stays.
    /// </summary>
    private static readonly ScriptMembers<CameraInspector> _members = new ScriptMembers<CameraInspector>(CommonMembers)
        .Kept("fov", it => it.Camera.Expose(camera => camera.FieldOfView, (camera, angle) => camera.FieldOfView = angle))
        .Kept("hfov", it => it.Camera.Expose(
            camera => EngineExtensions.VFOVtoHFOV(camera.FieldOfView, camera.Aspect),
            (camera, angle) => camera.FieldOfView = EngineExtensions.HFOVtoVFOV(angle, camera.Aspect)))
        .Kept("depth", it => it.Camera.Expose(camera => camera.Depth, (camera, depth) => camera.Depth = depth))
        .Value("pixel_width", it => it.Camera.PixelWidth)
        .Value("pixel_height", it => it.Camera.PixelHeight)
        .Value("pixel_rect", it => it.Camera.PixelRect)
        .Value("near_clip", it => it.Camera.Near)
        .Value("far_clip", it => it.Camera.Far)
        .Value("aspect_ratio", it => it.Camera.Aspect)
        .Function("world_to_viewport_point", it => it.WorldToViewportPoint)
        .Function("world_to_screen_point", it => it.WorldToScreenPoint)
        .Function("viewport_to_world_point", it => it.ViewportToWorldPoint)
        .Function("viewport_to_screen_point", it => it.ViewportToScreenPoint)
        .Function("screen_to_world_point", it => it.ScreenToWorldPoint)
        .Function("screen_to_viewport_point", it => it.ScreenToViewportPoint);

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// The base class knows the value only as a Behaviour. The constructor accepts nothing but a
    /// Camera, which is what the cast relies on.
    /// </summary>
    private Camera Camera => (Camera)Value!;

    public static CameraInspector? Create(Camera camera) => camera.IsAlive ? new CameraInspector(camera) : null;

    public Vector3 WorldToViewportPoint(Vector3 worldPoint) => Camera.WorldToViewport(worldPoint);

    public Vector3 WorldToScreenPoint(Vector3 worldPoint) => Camera.WorldToScreen(worldPoint);

    public Vector3 ViewportToWorldPoint(Vector3 viewportPoint) => Camera.ViewportToWorld(viewportPoint);

    public Vector3 ViewportToScreenPoint(Vector3 viewportPoint) => Camera.ViewportToScreen(viewportPoint);

    public Vector3 ScreenToWorldPoint(Vector3 screenPoint) => Camera.ScreenToWorld(screenPoint);

    public Vector3 ScreenToViewportPoint(Vector3 screenPoint) => Camera.ScreenToViewport(screenPoint);
}
