using System;
using System.Numerics;
using Stage.Device;

namespace Stage.Drawing;

/// <summary>Shows the scene from its place, looking along its +z.</summary>
public sealed class Camera : Behaviour
{
    /// <summary>The enabled one that is tagged "MainCamera".</summary>
    public static Camera? Main => Engine.Running?.Scenes.FindTagged("MainCamera")?.Get<Camera>() is { Enabled: true } found ? found : null;

    /// <summary>Cameras with a higher one draw later.</summary>
    [Authored]
    public float Depth { get; set; }

    /// <summary>Which objects it shows.</summary>
    [Authored]
    public LayerMask Layers { get; set; } = LayerMask.Everything;

    /// <summary>From the lower to the upper edge of the picture, in degrees.</summary>
    [Authored]
    public float FieldOfView { get; set; } = 60;

    [Authored]
    public bool IsOrthographic { get; set; }

    /// <summary>Half the height of the picture in an orthographic view.</summary>
    [Authored]
    public float OrthographicSize { get; set; } = 5;

    /// <summary>X and y in pixels of the screen; z is the distance in front of the camera.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        Vector3 seen = Vector3.Transform(point - Transform.Position, Quaternion.Inverse(Transform.Rotation));
        float pixels = Screen.Height / HeightAt(seen.Z);
        return new Vector3(Screen.Width / 2f + seen.X * pixels, Screen.Height / 2f + seen.Y * pixels, seen.Z);
    }

    /// <summary>What lies behind a point of the screen.</summary>
    public Ray ScreenRay(Vector2 point)
    {
        Vector2 aside = (point - new Vector2(Screen.Width, Screen.Height) / 2) * (HeightAt(1) / Screen.Height);
        Vector3 from = IsOrthographic ? new Vector3(aside, 0) : Vector3.Zero, along = IsOrthographic ? Vector3.UnitZ : new Vector3(aside, 1);
        return new Ray(
            Transform.Position + Vector3.Transform(from, Transform.Rotation),
            Vector3.Normalize(Vector3.Transform(along, Transform.Rotation)));
    }

    /// <summary>How much of the world the picture shows from its lower to its upper edge, at a distance.</summary>
    private float HeightAt(float distance) =>
        2 * (IsOrthographic ? OrthographicSize : distance * MathF.Tan(FieldOfView * (MathF.PI / 360)));
}
