using System.Collections.Generic;
using System.Diagnostics;
using System.Numerics;

namespace Stage.Drawing;

internal sealed partial class SceneDrawing
{
    /// <summary>Milliseconds of a frame. What begins in time is finished.</summary>
    private const double LongestPreparation = 2;

    /// <summary>Those that canvases are prepared for. Some drivers finish a program for each: letters have another one than pictures.</summary>
    private readonly HashSet<TextureFormat> _formats = [];

    /// <summary>One of each format, in the ways in which canvases draw.</summary>
    private readonly Queue<Paint> _onCanvases = [];

    /// <summary>
    /// Prepares what was loaded before it is seen, some in each frame: a page or a set would bring all of it at once. Textures are sent to the
    /// graphics card and programs compiled. Drivers finish those when they are first drawn with: so they are, on quads without a size.
    /// </summary>
    public void DrawExpected()
    {
        // The first picture doesn't wait for later ones.
        if (device.Frame == 0) return;
        long start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < LongestPreparation && TakeExpected() is { } paint)
        {
            device.Target = screen;
            _viewpoint.Set(Matrix4x4.Identity);
            _painter.Begin(_viewpoint);
            _painter.Use(paint);
            _painter.AddQuad().Clear();
            _painter.Flush();
        }
    }

    private Paint? TakeExpected()
    {
        switch (world.TakeExpected())
        {
            case Material material: return new Paint(material);
            case Texture texture:
                var paint = new Paint(world.SpriteMaterial, texture);
                if (!_formats.Add(texture.Format)) return paint;
                _onCanvases.Enqueue(paint with { Mask = new PictureMask(), ClipToWorld = Matrix4x4.Identity });
                _onCanvases.Enqueue(paint with { Clip = new Rect(0, 0, 1, 1), ClipToWorld = Matrix4x4.Identity });
                _onCanvases.Enqueue(paint with { IsFlat = true });
                return paint;
            default:
                if (!_onCanvases.TryDequeue(out Paint next)) return null;
                return next.Texture!.IsAlive ? next : next with { Texture = null };
        }
    }
}
