using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Device;

namespace Stage.Drawing;

/// <summary>Shows the scene from its place, looking along its +z.</summary>
public sealed class Camera : Behaviour
{
    private readonly List<CommandBuffer> _commands = [];
    private float? _aspect;

    /// <summary>The enabled one that is tagged "MainCamera".</summary>
    public static Camera? Main => Engine.Running?.Drawn.MainCamera;

    /// <summary>The enabled ones in the order of drawing.</summary>
    public static IReadOnlyList<Camera> All => Engine.Running?.Drawn.Cameras ?? [];

    [Authored]
    public CameraKind Purpose { get => Read(field); set => Change(ref field, value); }

    /// <summary>Cameras with a higher one draw later.</summary>
    [Authored]
    public float Depth { get => Read(field); set => Change(ref field, value); }

    /// <summary>Which objects it shows.</summary>
    [Authored]
    public LayerMask Layers { get => Read(field); set => Change(ref field, value); } = LayerMask.Everything;

    [Authored]
    public CameraClear Clear { get => Read(field); set => Change(ref field, value); } = CameraClear.Sky;

    [Authored]
    public Colour Background { get => Read(field); set => Change(ref field, value); } = Colour.Black;

    /// <summary>The part of the picture that it fills, from (0, 0) to (1, 1).</summary>
    [Authored]
    public Rect Viewport { get => Read(field); set => Change(ref field, value); } = new(0, 0, 1, 1);

    /// <summary>The target that the camera draws into; none for the screen.</summary>
    [Authored]
    public RenderTarget? Target { get => Read(field) is { IsAlive: true } target ? target : null; set => Change(ref field, value); }

    /// <summary>From the lower to the upper edge of the picture, in degrees.</summary>
    [Authored]
    public float FieldOfView { get => Read(field); set => Change(ref field, value); } = 60;

    [Authored]
    public bool IsOrthographic { get => Read(field); set => Change(ref field, value); }

    /// <summary>Half the height of the picture in an orthographic view.</summary>
    [Authored]
    public float OrthographicSize { get => Read(field); set => Change(ref field, value); } = 5;

    /// <summary>The distance from which on things are shown.</summary>
    [Authored]
    public float Near { get => Read(field); set => Change(ref field, value); } = 0.3f;

    /// <summary>The distance up to which things are shown. Where that leaves nothing, the picture is only cleared.</summary>
    [Authored]
    public float Far { get => Read(field); set => Change(ref field, value); } = 1000;

    /// <summary>Width by height. It follows the viewport until it is set.</summary>
    public float Aspect
    {
        get
        {
            if (!IsAlive) return 0;
            if (_aspect is { } own) return own;
            return PixelRect is { Height: > 0 } pixels ? pixels.Width / pixels.Height : 1;
        }
        set => _aspect = value;
    }

    /// <summary>The viewport in pixels.</summary>
    public Rect PixelRect
    {
        get => new(Viewport.X * Picture.X, Viewport.Y * Picture.Y, Viewport.Width * Picture.X, Viewport.Height * Picture.Y);
        set => Viewport = new Rect(value.X / Picture.X, value.Y / Picture.Y, value.Width / Picture.X, value.Height / Picture.Y);
    }

    public int PixelWidth => (int)PixelRect.Width;

    public int PixelHeight => (int)PixelRect.Height;

    /// <summary>From the world to its own space, where +z lies in front.</summary>
    public Matrix4x4 View
    {
        get
        {
            (Vector3 position, Quaternion rotation) = (Transform.Position, Quaternion.Inverse(Transform.Rotation));
            return Matrix4x4.CreateTranslation(-position) * Matrix4x4.CreateFromQuaternion(rotation);
        }
    }

    /// <summary>From its own space to OpenGL's cube.</summary>
    public Matrix4x4 Projection => IsOrthographic
        ? Drawing.Projection.Orthographic(Rect.FromCorners(-HalfSize(1), HalfSize(1)), Near, Far)
        : Drawing.Projection.Perspective(HalfSize(1), Near, Far);

    /// <summary>Whether anything can lie between its limits.</summary>
    internal bool SeesAnything => PixelRect is { Width: > 0, Height: > 0 } && Far > Near
        && (IsOrthographic ? OrthographicSize > 0 : Near > 0 && FieldOfView is > 0 and < 180);

    /// <summary>The size of what it draws into.</summary>
    private Vector2 Picture => !IsAlive ? default
        : Target is { } target ? new(target.Width, target.Height)
        : new(Screen.Width, Screen.Height);

    /// <summary>The commands that run at the end of each of the camera's pictures, in this order.</summary>
    public IReadOnlyList<CommandBuffer> Commands => _commands;

    /// <summary>Has commands drawn at the end of each of its pictures, after everything else.</summary>
    public void Add(CommandBuffer commands) => _commands.Add(commands);

    public void Remove(CommandBuffer commands)
    {
        if (_commands.Remove(commands)) commands.LetGo();
    }

    public void ResetAspect() => _aspect = null;

    /// <summary>Takes over everything but the place and the switch.</summary>
    public void CopyFrom(Camera other)
    {
        (Depth, Layers, Clear, Background, Viewport, Target) = (other.Depth, other.Layers, other.Clear, other.Background, other.Viewport, other.Target);
        (FieldOfView, IsOrthographic, OrthographicSize) = (other.FieldOfView, other.IsOrthographic, other.OrthographicSize);
        (Near, Far, _aspect) = (other.Near, other.Far, other._aspect);
    }

    /// <summary>Draws now, switched on or not. With another shader, everything is drawn with that, and the values of its materials.</summary>
    public void Draw(Shader? replacement = null) => Engine.Running?.Drawn.Drawing?.Draw(this, replacement);

    /// <summary>X and y from (0, 0) to (1, 1) across the viewport; z is the distance in front of the camera.</summary>
    public Vector3 WorldToViewport(Vector3 point)
    {
        if (!IsAlive) return default;
        Vector3 seen = Vector3.Transform(point, View);
        Vector2 half = HalfSize(seen.Z);
        return new Vector3(0.5f + Share(seen.X, half.X) / 2, 0.5f + Share(seen.Y, half.Y) / 2, seen.Z);

        // Beside the camera there is no picture: what lies there counts as in its middle, which keeps the numbers finite.
        static float Share(float offset, float half) => half == 0 ? 0 : offset / half;
    }

    public Vector3 ViewportToWorld(Vector3 point)
    {
        if (!IsAlive) return default;
        Vector2 half = HalfSize(point.Z);
        var seen = new Vector3((point.X * 2 - 1) * half.X, (point.Y * 2 - 1) * half.Y, point.Z);
        return Transform.Position + Vector3.Transform(seen, Transform.Rotation);
    }

    /// <summary>X and y in pixels.</summary>
    public Vector3 ViewportToScreen(Vector3 point) => PixelRect is var pixels && IsAlive
        ? new Vector3(pixels.X + point.X * pixels.Width, pixels.Y + point.Y * pixels.Height, point.Z)
        : default;

    public Vector3 ScreenToViewport(Vector3 point) => PixelRect is { Width: > 0, Height: > 0 } pixels
        ? new Vector3((point.X - pixels.X) / pixels.Width, (point.Y - pixels.Y) / pixels.Height, point.Z)
        : default;

    /// <summary>X and y in pixels of the screen; z is the distance in front of the camera.</summary>
    public Vector3 WorldToScreen(Vector3 point) => ViewportToScreen(WorldToViewport(point));

    public Vector3 ScreenToWorld(Vector3 point) => ViewportToWorld(ScreenToViewport(point));

    /// <summary>The ray from the camera through a point of the screen.</summary>
    public Ray ScreenRay(Vector2 point)
    {
        Vector3 near = ScreenToWorld(new Vector3(point, 0)), far = ScreenToWorld(new Vector3(point, 1));
        return new Ray(near, Vector3.Normalize(far - near));
    }

    protected override void WhenEnabled() => Engine.Current.Drawn.Add(this);

    protected override void WhenDisabled() => Engine.Current.Drawn.Remove(this);

    /// <summary>Half of what the picture shows of the world at a distance.</summary>
    private Vector2 HalfSize(float distance)
    {
        float height = IsOrthographic ? OrthographicSize : distance * MathF.Tan(FieldOfView * (MathF.PI / 360));
        return new Vector2(height * Aspect, height);
    }
}

/// <summary>The background that a camera begins its picture with.</summary>
public enum CameraClear
{
    /// <summary>The sky, or the background colour where there is none.</summary>
    Sky = 1,
    Colour = 2,
    /// <summary>The picture stays, and everything lies in front of it.</summary>
    Depth = 3,
    Nothing = 4,
}

/// <summary>The purpose of a camera's pictures.</summary>
public enum CameraKind
{
    /// <summary>For the player.</summary>
    Game,
    Preview,
    Reflection,
}
