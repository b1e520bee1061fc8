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
    public static Colour HexToColor(string hex_)
    {
        return new Colour(Read(0), Read(2), Read(4));

        float Read(int start) => byte.Parse(hex_.AsSpan(start, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }

    /// <summary>
    /// The rectangle from the upper left corner in the world to the lower right one: the height of an upright one is below zero.
    /// </summary>
    public static Rect WorldRect(RectTransform transform_)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        transform_.GetWorldCorners(corners);
        return new Rect(corners[1].X, corners[1].Y, corners[3].X - corners[1].X, corners[3].Y - corners[1].Y);
    }

    /// <summary>In pixels, as if the camera filled the screen.</summary>
    public static Vector3 WorldToScreenPoint(Camera camera_, Vector3 worldPosition_) =>
        camera_.WorldToViewport(worldPosition_) * new Vector3(Screen.Width, Screen.Height, 0);

    /// <summary>The place at a distance from a point on the screen, in the units of a transform.</summary>
    public static Vector3 PositionOffsetFromWorldPosition(Camera camera_, Vector3 worldPosition_, Transform self_, Vector3 offset_) =>
        WorldToScreenPoint(camera_, worldPosition_) + offset_ * self_.WorldScale;

    /// <inheritdoc cref="PositionOffsetFromWorldPosition"/>
    public static Vector3 PositionOffsetFromGameObject(Camera camera_, SceneObject worldObject_, Transform self_, Vector3 offset_) =>
        PositionOffsetFromWorldPosition(camera_, worldObject_.Transform.Position, self_, offset_);

    /// <summary>Where an object is seen on the screen. In an overlay that is its place in the world.</summary>
    /// <param name="canvas_">By default the nearest one above.</param>
    public static Vector3 ToAbsolutePoint(SceneObject object_, Canvas? canvas_ = null)
    {
        Canvas? canvas = canvas_ is { IsAlive: true } ? canvas_ : object_.GetAbove<Canvas>(includeInactive: true);
        Vector3 position = object_.Transform.Position;
        return canvas is { Mode: not CanvasMode.Overlay, Camera: { IsAlive: true } camera } ? camera.WorldToScreen(position) : position;
    }

    /// <inheritdoc cref="ToAbsolutePoint(SceneObject, Canvas)"/>
    public static Vector3 ToAbsolutePoint(Component component_, Canvas? canvas_ = null) => ToAbsolutePoint(component_.SceneObject, canvas_);

    /// <summary>
    /// The upright rectangle of the screen that an element covers, in pixels. An object of the scene is a point, as the main camera sees it.
    /// </summary>
    public static Rect ScreenRect(Transform object_)
    {
        Canvas? canvas = object_.SceneObject.GetAbove<Canvas>(includeInactive: true);
        Camera? camera = canvas?.SeenBy ?? (canvas is null || canvas.Root.Mode == CanvasMode.World ? Camera.Main : null);
        Span<Vector3> corners = stackalloc Vector3[4];
        if (object_ is RectTransform element) element.GetWorldCorners(corners);
        else corners.Fill(object_.Position);
        (Vector2 min, Vector2 max) = (new(float.MaxValue), new(float.MinValue));
        foreach (Vector3 corner in corners)
        {
            Vector2 point = ScreenPoints.FromWorld(corner, camera);
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        }
        return Rect.FromCorners(min, max);
    }

    /// <summary>Moves an element to a point of the screen, in the plane of the element that it lies in.</summary>
    public static void PlaceOnScreen(Transform element_, Vector2 point_)
    {
        if (element_.Parent is not RectTransform plane) return;
        if (ScreenPoints.TryToLocal(plane, point_, element_.SceneObject.GetAbove<Canvas>(includeInactive: true)?.SeenBy, out Vector2 local))
            element_.LocalPosition = new Vector3(local, 0);
    }

    /// <param name="recursive_">Whether active objects below are coloured too.</param>
    public static void SetParticleSystemColors(SceneObject? object_, Colour color_, bool recursive_ = false)
    {
        if (object_ is not { IsAlive: true }) return;
        var systems = new List<ParticleSystem>();
        object_.GetAll(systems);
        if (recursive_) object_.GetAllBelow(systems);
        foreach (ParticleSystem system in systems) system.StartColour = color_;
    }

    /// <inheritdoc cref="SetParticleSystemColors(SceneObject, Colour, bool)"/>
    public static void SetParticleSystemColors(ParticleSystem? system_, Colour color_, bool recursive_ = false) =>
        SetParticleSystemColors(system_?.SceneObject, color_, recursive_);

    public static void SetImageColors(IEnumerable<Image?>? images_, Colour color_)
    {
        foreach (Image? image in images_ ?? []) image.SetColor(color_);
    }

    /// <inheritdoc cref="HexToColor"/>
    public static void SetImageColors(IEnumerable<Image?>? images_, string hexCode_)
    {
        foreach (Image? image in images_ ?? []) image.SetColor(HexToColor(hexCode_));
    }

    public static bool AnimatiorHasParameter(string paramName_, Animator animator_)
    {
        foreach (AnimatorParameter parameter in animator_.Parameters)
        {
            if (parameter.Name == paramName_) return true;
        }

        return false;
    }

    /// <summary>Thousands from 100,000 on, and millions from 100,000,000 on, rounded down.</summary>
    public static void SetShortFormatInt(MeshText label_, int value_) => label_.Text = value_ switch
    {
        >= 100_000_000 => $"{value_ / 1_000_000}M",
        >= 100_000 => $"{value_ / 1_000}K",
        _ => $"{value_}",
    };
}
