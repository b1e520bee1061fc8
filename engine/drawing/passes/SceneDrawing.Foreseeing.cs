using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>Tells beforehand where a picture would be the same as the last one.</summary>
internal sealed partial class SceneDrawing
{
    private readonly PictureChanges _changes = new();

    /// <summary>
    /// Goes through all that the next picture shows, as for drawing. Gives the part of the screen that doesn't look as it did, in pixels: an empty one
    /// where all of it does, and null where only drawing can tell.
    /// </summary>
    public Rect? Foresee()
    {
        _changes.Begin();
        if (world.Features.Count > 0 || _shadowFrame == device.Frame - 1) _changes.GiveUp();
        if (!_changes.IsKnown) return null;
        // The light of a new sky is measured by drawing it.
        AmbientLight(RenderSettings.Current);
        _changes.Surroundings.Add((long)ShaderGlobals.KeywordList.GetHashCode() << 32 | (uint)ShaderGlobals.Values.Version);
        _painter.Changes = _changes;
        try
        {
            IReadOnlyList<Camera> cameras = world.Cameras;
            for (int i = 0; i < cameras.Count && _changes.IsKnown; i++) Foresee(cameras[i]);
            _changes.Enter(new CameraPicture(screen).Area, Vector2.One);
            DrawOverlayMeshes();
        }
        catch (Exception)
        {
            // The same error comes again when the picture is drawn, and is logged there.
            _changes.GiveUp();
        }
        finally
        {
            _painter.Changes = null;
        }

        return _changes.Find();
    }

    /// <summary>Nobody knows what the last picture looks like by now: the next one is drawn whole.</summary>
    public void ForgetPicture() => _changes.GiveUp();

    private void Foresee(Camera camera)
    {
        if (camera.Target is not null || camera.Commands.Count > 0 || HasHooks(camera))
        {
            _changes.GiveUp();
            return;
        }

        Rect place = camera.PixelRect;
        CameraPicture picture = FindSmaller(camera) is { } smaller ? new(smaller) : new(screen, place);
        _changes.Enter(place, place.Size / picture.Area.Size);
        _changes.Surroundings.Add((long)camera.Clear);
        _changes.Surroundings.Add(camera.Background);
        if (camera.SeesAnything) DrawSeen(camera, null, picture);
    }
}
