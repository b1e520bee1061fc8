using System;
using System.Collections.Generic;

namespace Stage.Drawing;

/// <summary>Tells beforehand whether a picture would be the same as the last one.</summary>
internal sealed partial class SceneDrawing
{
    private readonly Fingerprint _fingerprint = new();

    /// <summary>
    /// Goes through all that the next picture shows, as for drawing. Gives the same number as long as it would look the same; null where only
    /// drawing can tell.
    /// </summary>
    public ulong? Foresee()
    {
        if (world.Features.Count > 0 || _shadowFrame == device.Frame - 1) return null;
        // The light of a new sky is measured by drawing it.
        AmbientLight(RenderSettings.Current);
        _fingerprint.Begin();
        _fingerprint.Add((long)ShaderGlobals.KeywordList.GetHashCode() << 32 | (uint)ShaderGlobals.Values.Version);
        _painter.Fingerprint = _fingerprint;
        try
        {
            IReadOnlyList<Camera> cameras = world.Cameras;
            for (int i = 0; i < cameras.Count; i++) Foresee(cameras[i]);
            DrawOverlayMeshes();
        }
        catch (Exception)
        {
            // The same error comes again when the picture is drawn, and is logged there.
            return null;
        }
        finally
        {
            _painter.Fingerprint = null;
        }

        return _fingerprint.IsIncomplete ? null : _fingerprint.Value;
    }

    private void Foresee(Camera camera)
    {
        if (camera.Target is not null || camera.Commands.Count > 0 || HasHooks(camera)) _fingerprint.MarkIncomplete();
        if (_fingerprint.IsIncomplete) return;
        _fingerprint.Add(camera.PixelRect);
        _fingerprint.Add((long)camera.Clear);
        _fingerprint.Add(camera.Background);
        if (camera.SeesAnything) DrawSeen(camera, null);
    }
}
