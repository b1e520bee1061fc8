using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Stage.Drawing;

/// <summary>
/// Where the processor draws, each pixel takes its time. So cameras may draw smaller pictures, which are enlarged on the screen. What lies above the
/// scene, such as texts and buttons, keeps all its pixels.
/// </summary>
internal sealed partial class SceneDrawing
{
    /// <summary>Enlarging takes time, too: a picture that is hardly smaller spares none.</summary>
    private const float LargestShare = 0.9f;

    private readonly ConditionalWeakTable<Camera, RenderTarget> _smallerPictures = [];

    /// <summary>The smaller pictures of this frame.</summary>
    private readonly Dictionary<Camera, RenderTarget> _drawnSmaller = [];

    /// <summary>See <see cref="Display.MostScenePixels"/>.</summary>
    public float MostScenePixels { get; set; } = float.PositiveInfinity;

    /// <summary>The target to draw into in place of the screen; null where the camera draws all pixels.</summary>
    private RenderTarget? FindSmaller(Camera camera)
    {
        Vector2 size = camera.PixelRect.Size;
        float share = MathF.Sqrt(MostScenePixels / (size.X * size.Y));
        if (!(share < LargestShare) || !CanBeEnlarged(camera)) return null;
        size *= share;
        RenderTarget smaller = _smallerPictures.GetValue(camera, static _ => new RenderTarget(1, 1, depth: 24) { Name = "Scene" });
        smaller.Resize((int)size.X, (int)size.Y);
        return smaller;
    }

    /// <summary>
    /// Whoever works on a camera's picture counts in its pixels. And what lies on the picture of another camera, or shares its depth, finds that on the
    /// screen alone.
    /// </summary>
    private bool CanBeEnlarged(Camera camera)
    {
        if (camera.Target is not null || camera.Clear is not (CameraClear.Sky or CameraClear.Colour) || !camera.SeesAnything) return false;
        if (world.Features.Count > 0 || camera.Commands.Count > 0 || HasHooks(camera)) return false;
        for (int i = 0; i < world.Cameras.Count; i++)
        {
            if (world.Cameras[i].Clear == CameraClear.Nothing) return false;
        }

        return true;
    }

    /// <summary>
    /// Draws the smaller pictures, before that of the screen begins: to leave one in the middle makes drivers that draw with the processor write and read
    /// all of it once more.
    /// </summary>
    public void DrawSmaller()
    {
        _drawnSmaller.Clear();
        IReadOnlyList<Camera> cameras = world.Cameras;
        for (int i = 0; i < cameras.Count; i++)
        {
            if (FindSmaller(cameras[i]) is not { } smaller) continue;
            _drawnSmaller.Add(cameras[i], smaller);
            CameraPicture picture = new(smaller);
            Rect place = cameras[i].PixelRect;
            Vector2 share = picture.Area.Size / place.Size;
            smaller.Changed = screen.Changed is { } changed
                ? Rect.FromCorners((changed.Min - place.Min) * share, (changed.Max - place.Min) * share)
                : null;
            Draw(cameras[i], null, picture);
        }
    }
}
