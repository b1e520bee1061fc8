using System;
using System.Collections.Generic;
using System.Globalization;
using System.Numerics;
using Stage;
using Stage.Animation;
using Stage.Device;
using Stage.Drawing;
using Stage.Particles;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Colours by their codes, places on the screen, and short numbers.</summary>
public static partial class UIHelpers
{
    /// <summary>Reads "FF8000", for red, green and blue. The colour is opaque, whatever follows.</summary>
    /// <exception cref="ArgumentOutOfRangeException">The code is too short.</exception>
    /// <exception cref="FormatException">It has something else than hexadecimal digits.</exception>
    public static Colour HexToColor(string hex)
    {
        return new Colour(Read(0), Read(2), Read(4));

        float Read(int start) => byte.Parse(hex.AsSpan(start, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }

    /// <summary>
    /// The rectangle from the upper left corner in the world to the lower right one: the height of an upright one is below zero.
    /// </summary>
    public static Rect WorldRect(RectTransform transform)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        transform.GetWorldCorners(corners);
        return new Rect(corners[1].X, corners[1].Y, corners[3].X - corners[1].X, corners[3].Y - corners[1].Y);
    }

    /// <summary>In pixels, as if the camera filled the screen.</summary>
    public static Vector3 WorldToScreenPoint(Camera camera, Vector3 worldPosition) =>
        camera.WorldToViewport(worldPosition) * new Vector3(Screen.Width, Screen.Height, 0);

    /// <summary>The place at a distance from a point on the screen, in the units of a transform.</summary>
    public static Vector3 PositionOffsetFromWorldPosition(Camera camera, Vector3 worldPosition, Transform self, Vector3 offset) =>
        WorldToScreenPoint(camera, worldPosition) + offset * self.WorldScale;

    /// <inheritdoc cref="PositionOffsetFromWorldPosition"/>
    public static Vector3 PositionOffsetFromGameObject(Camera camera, SceneObject worldObject, Transform self, Vector3 offset) =>
        PositionOffsetFromWorldPosition(camera, worldObject.Transform.Position, self, offset);

    /// <summary>Where an object is seen on the screen. In an overlay that is its place in the world.</summary>
    /// <param name="given">By default the nearest one above.</param>
    public static Vector3 ToAbsolutePoint(SceneObject sceneObject, Canvas? given = null)
    {
        Canvas? canvas = given is { IsAlive: true } ? given : sceneObject.GetAbove<Canvas>(includeInactive: true);
        Vector3 position = sceneObject.Transform.Position;
        return canvas is { Mode: not CanvasMode.Overlay, Camera: { IsAlive: true } camera } ? camera.WorldToScreen(position) : position;
    }

    /// <inheritdoc cref="ToAbsolutePoint(SceneObject, Canvas)"/>
    public static Vector3 ToAbsolutePoint(Component component, Canvas? given = null) => ToAbsolutePoint(component.SceneObject, given);

    /// <summary>
    /// The upright rectangle of the screen that an element covers, in pixels. An object of the scene is a point, as the main camera sees it.
    /// </summary>
    public static Rect ScreenRect(Transform transform)
    {
        Canvas? canvas = transform.SceneObject.GetAbove<Canvas>(includeInactive: true);
        Camera? camera = canvas?.SeenBy ?? (canvas is null || canvas.Root.Mode == CanvasMode.World ? Camera.Main : null);
        Span<Vector3> corners = stackalloc Vector3[4];
        if (transform is RectTransform element) element.GetWorldCorners(corners);
        else corners.Fill(transform.Position);
        (Vector2 min, Vector2 max) = (new(float.MaxValue), new(float.MinValue));
        foreach (Vector3 corner in corners)
        {
            Vector2 point = ScreenPoints.FromWorld(corner, camera);
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        }
        return Rect.FromCorners(min, max);
    }

    /// <summary>Moves an element to a point of the screen, in the plane of the element that it lies in.</summary>
    public static void PlaceOnScreen(Transform element, Vector2 point)
    {
        if (element.Parent is not RectTransform plane) return;
        if (ScreenPoints.TryToLocal(plane, point, element.SceneObject.GetAbove<Canvas>(includeInactive: true)?.SeenBy, out Vector2 local))
            element.LocalPosition = new Vector3(local, 0);
    }

    /// <param name="recursive">Whether active objects below are coloured too.</param>
    public static void SetParticleSystemColors(SceneObject? sceneObject, Colour color, bool recursive = false)
    {
        if (sceneObject is not { IsAlive: true }) return;
        var systems = new List<ParticleSystem>();
        sceneObject.GetAll(systems);
        if (recursive) sceneObject.GetAllBelow(systems);
        foreach (ParticleSystem system in systems) system.StartColour = color;
    }

    /// <inheritdoc cref="SetParticleSystemColors(SceneObject, Colour, bool)"/>
    public static void SetParticleSystemColors(ParticleSystem? system, Colour color, bool recursive = false) =>
        SetParticleSystemColors(system?.SceneObject, color, recursive);

    public static void SetImageColors(IEnumerable<Image?>? images, Colour color)
    {
        foreach (Image? image in images ?? []) image.SetColor(color);
    }

    /// <inheritdoc cref="HexToColor"/>
    public static void SetImageColors(IEnumerable<Image?>? images, string hexCode)
    {
        foreach (Image? image in images ?? []) image.SetColor(HexToColor(hexCode));
    }

    public static bool AnimatiorHasParameter(string paramName, Animator animator)
    {
        foreach (AnimatorParameter parameter in animator.Parameters)
        {
            if (parameter.Name == paramName) return true;
        }

        return false;
    }

    /// <summary>Thousands from 100,000 on, and millions from 100,000,000 on, rounded down.</summary>
    public static void SetShortFormatInt(MeshText label, int value) => label.Text = value switch
    {
        >= 100_000_000 => $"{value / 1_000_000}M",
        >= 100_000 => $"{value / 1_000}K",
        _ => $"{value}",
    };
}
