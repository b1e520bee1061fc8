using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Device;
using Stage.Drawing;

namespace Stage.UI;

/// <summary>
/// Shows the graphics below it. Overlays lie above every camera; then the sorting order counts, then the hierarchy, with later
/// siblings on top.
/// </summary>
[Requires(typeof(RectTransform))]
public sealed class Canvas : Behaviour
{
    private const float SmallestScale = 1e-6f;

    private static readonly List<Graphic> _below = [];

    /// <summary>How much had moved in all when the graphics were brought to whole pixels.</summary>
    private long _snappedMoves = -1;

    /// <summary>Only counts for a canvas that lies in no other, as the camera and the scale do.</summary>
    [Authored]
    public CanvasMode Mode { get => Read(field); set => Refit(ref field, value); }

    /// <summary>The camera whose view the canvas fills, or whose pointers reach a canvas in the world.</summary>
    [Authored]
    public Camera? Camera { get => Read(field); set => Refit(ref field, value); }

    /// <summary>How far in front of its camera the canvas lies.</summary>
    [Authored]
    public float Distance { get => Read(field); set => Refit(ref field, value); } = 100;

    /// <summary>Pixels to a unit of the canvas. A scaler on the object sets it.</summary>
    [Authored]
    public float ScaleFactor { get => Read(field); set => Refit(ref field, value); } = 1;

    /// <summary>Whether a canvas inside of another one has a sorting order of its own.</summary>
    [Authored]
    public bool OverridesSorting { get => Read(field); set => Change(ref field, value); }

    /// <summary>Higher ones lie above lower ones.</summary>
    [Authored]
    public int SortingOrder { get => Read(field); set => Change(ref field, value); }

    /// <summary>Draws graphics with their edges on whole pixels.</summary>
    [Authored]
    public bool SnapsToPixels
    {
        get => Read(field);
        set
        {
            if (!Change(ref field, value)) return;
            _snappedMoves = -1;
            if (IsOn) SnapGraphics();
        }
    }

    /// <summary>The outermost canvas above; itself where it lies in no other.</summary>
    public Canvas Root
    {
        get
        {
            Canvas root = this;
            for (Transform? at = Transform.Parent; at is not null; at = at.Parent) root = at.SceneObject.Get<Canvas>() ?? root;
            return root;
        }
    }

    public bool IsRoot => Root == this;

    public RectTransform RectTransform => Transform as RectTransform ?? (RectTransform)SceneObject.Dead.Transform;

    /// <summary>The camera that sees the canvas. None stands for an overlay, which a canvas without its camera is too.</summary>
    public Camera? SeenBy => Root is { Mode: not CanvasMode.Overlay, Camera: { IsAlive: true } camera } ? camera : null;

    /// <summary>The area that the canvas fills, in pixels: the screen, or the picture of its camera.</summary>
    internal Rect Area => SeenBy?.PixelRect ?? new Rect(0, 0, Screen.Width, Screen.Height);

    /// <summary>Brings all canvases up to date now: their sizes, the layout in them, texts and meshes.</summary>
    public static void UpdateAll() => Engine.Running?.UI.Update();

    /// <summary>The nearest point on a whole pixel of the screen. Points are in the space of the element.</summary>
    public Vector2 Snap(Vector2 point, Transform element)
    {
        Canvas root = Root;
        if (root.Mode == CanvasMode.World || !(root.ScaleFactor > 0)) return point;
        Vector2 centre = root.Area.Centre;
        Vector3 inCanvas = root.Transform.ToLocalPoint(element.ToWorldPoint(new Vector3(point, 0)));
        Vector2 pixel = centre + new Vector2(inCanvas.X, inCanvas.Y) * root.ScaleFactor;
        var nearest = new Vector2(MathF.Round(pixel.X), MathF.Round(pixel.Y));
        Vector3 snapped = element.ToLocalPoint(root.Transform.ToWorldPoint(new Vector3((nearest - centre) / root.ScaleFactor, inCanvas.Z)));
        return new Vector2(snapped.X, snapped.Y);
    }

    /// <summary>
    /// The element's rectangle with its corners on whole pixels, in its own space. One that is turned stays as it is: it would tremble
    /// while it turns.
    /// </summary>
    public Rect Snap(RectTransform element)
    {
        Rect rect = element.Rect;
        Vector3 bottom = Root.Transform.ToLocalPoint(element.ToWorldPoint(new Vector3(rect.Max.X, rect.Min.Y, 0)))
            - Root.Transform.ToLocalPoint(element.ToWorldPoint(new Vector3(rect.Min, 0)));
        return Math.Min(MathF.Abs(bottom.X), MathF.Abs(bottom.Y)) > 0.01f ? rect : Rect.FromCorners(Snap(rect.Min, element), Snap(rect.Max, element));
    }

    /// <summary>Has those graphics built again that don't end where they should, since they have moved.</summary>
    internal void SnapGraphics()
    {
        if (SnapsToPixels && _snappedMoves == Transform.Moves) return;
        _snappedMoves = Transform.Moves;
        _below.Clear();
        SceneObject.GetAllBelow(_below);
        foreach (Graphic graphic in _below)
        {
            Rect wanted = SnapsToPixels ? Snap(graphic.RectTransform) : graphic.RectTransform.Rect;
            if (graphic.Mesh.Rect != wanted && graphic.Canvas == this) graphic.MarkChanged();
        }
    }

    /// <summary>Gives the canvas the size and the place that the screen and its camera ask for.</summary>
    internal void Fit()
    {
        if (!IsOn || Mode == CanvasMode.World || !IsRoot || Transform is not RectTransform own) return;
        Rect area = Area;
        Vector2 pixels = area.Size;
        if (SceneObject.Get<CanvasScaler>() is { Enabled: true } scaler) ScaleFactor = scaler.FactorFor(pixels);
        if (!(ScaleFactor > 0)) return;

        (Vector3 centre, Quaternion rotation, float unitsToPixel) = (new Vector3(area.Centre, 0), Quaternion.Identity, 1f);
        if (SeenBy is { } camera)
        {
            (Vector3 forward, Vector3 up) = (camera.Transform.Forward, camera.Transform.Up);
            (centre, rotation) = (camera.Transform.Position + forward * Distance, camera.Transform.Rotation);
            unitsToPixel = 1 / (camera.WorldToScreen(centre + up).Y - camera.WorldToScreen(centre).Y);
            if (!(unitsToPixel > 0) || !float.IsFinite(unitsToPixel)) return;
        }

        own.AnchorMin = own.AnchorMax = Vector2.Zero;
        own.Pivot = new Vector2(0.5f, 0.5f);
        own.SizeDelta = pixels / ScaleFactor;
        // Below something that has no size yet, like a popup that grows from nothing, no scale would fit.
        Vector3 scaleAbove = own.Parent?.WorldScale ?? Vector3.One, size = Vector3.Abs(scaleAbove);
        if (!(Math.Min(size.X, Math.Min(size.Y, size.Z)) >= SmallestScale)) return;
        (own.Position, own.Rotation) = (centre, rotation);
        own.LocalScale = new Vector3(ScaleFactor * unitsToPixel) / scaleAbove;
    }

    private protected override void SwitchOn()
    {
        Engine.Current.UI.Add(this);
        Fit();
        base.SwitchOn();
    }

    private protected override void SwitchOff()
    {
        Engine.Current.UI.Remove(this);
        base.SwitchOff();
    }

    private void Refit<T>(ref T field, T value)
    {
        if (Change(ref field, value)) Fit();
    }
}

/// <summary>The place of a canvas.</summary>
public enum CanvasMode
{
    /// <summary>Above everything that cameras see. A unit of the world is a pixel there.</summary>
    Overlay = 0,
    /// <summary>The canvas fills the view of its camera, at a distance.</summary>
    Camera = 1,
    /// <summary>Somewhere in the scene.</summary>
    World = 2,
}
