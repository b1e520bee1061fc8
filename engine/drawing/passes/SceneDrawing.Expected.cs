using System;
using System.Collections.Generic;
using System.Diagnostics;
using System.Numerics;

namespace Stage.Drawing;

internal sealed partial class SceneDrawing
{
    /// <summary>Milliseconds of a frame, and of one behind a loading screen. What begins in time is finished.</summary>
    private const double LongestPreparation = 2, LongestHurriedPreparation = 12;

    /// <summary>
    /// The texture formats that canvases are prepared for. Some drivers finish a program for each: letters have another one than pictures.
    /// </summary>
    private readonly HashSet<TextureFormat> _formats = [];

    private readonly HashSet<Shader> _shaders = [];

    /// <summary>Drivers finish programs for textures with smaller copies or without them: sprites have them.</summary>
    private readonly Texture _anyPicture = Texture.WithCopies(new Picture(2, 2));

    /// <summary>One of each format, in the ways in which canvases draw, and one of each shader that has several ways.</summary>
    private readonly Queue<Paint> _otherWays = [];

    /// <summary>How many loaded things are left from the frames before. A frame that loads much is long enough by that, and so is the first one.</summary>
    private int _waiting;

    /// <summary>
    /// Prepares what was loaded before it is seen, some in each frame: a page or a set would bring all of it at once. Textures are sent to the
    /// graphics card and programs compiled. Drivers finish those when they are first drawn with: so they are, on quads without a size.
    /// </summary>
    /// <param name="hurries">A single program can take a driver 100 ms: that is better done behind a loading screen than in a scene.</param>
    public void DrawExpected(bool hurries)
    {
        double longest = hurries ? LongestHurriedPreparation : LongestPreparation;
        long start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < longest && TakeExpected() is { } paint)
        {
            device.Target = screen;
            _viewpoint.Set(Matrix4x4.Identity);
            _painter.Begin(_viewpoint);
            _painter.Use(paint);
            _painter.AddQuad().Clear();
            _painter.Flush();
        }

        _waiting = world.ExpectedCount;
    }

    private Paint? TakeExpected()
    {
        switch (_waiting-- > 0 ? world.TakeExpected() : null)
        {
            case Material material:
                if (material.Shader is not { Text.Outline: not null } shader) return new Paint(material);
                var picture = new Paint(material, _anyPicture);
                if (!_shaders.Add(shader)) return picture;
                // Any texture will do.
                ShadowPage? shadow = shader.Text.Shadow is { } blur ? new ShadowPage(blur, 1, _skySamples) : null;
                if (shadow is not null) _otherWays.Enqueue(picture with { IsShadow = true });
                foreach (int lights in (ReadOnlySpan<int>)[0, 1])
                {
                    _otherWays.Enqueue(picture with { IsInside = true, Lights = lights });
                    _otherWays.Enqueue(picture with { Shadow = shadow, Lights = lights });
                }

                return picture;
            case Texture texture:
                var paint = new Paint(world.SpriteMaterial, texture);
                // Letters, and pictures as files have them: canvases show hardly any others.
                bool isPicture = texture.Filter == TextureFilter.Mipmapped;
                if (!isPicture && texture.Format != TextureFormat.Alpha8 || !_formats.Add(texture.Format)) return paint;
                foreach (Texture shown in isPicture ? (ReadOnlySpan<Texture>)[texture, Texture.White] : [texture])
                {
                    Paint way = paint with { Texture = shown };
                    _otherWays.Enqueue(way with { Mask = new PictureMask { Texture = texture }, ClipToWorld = Matrix4x4.Identity });
                    _otherWays.Enqueue(way with { Clip = new Rect(0, 0, 1, 1), ClipToWorld = Matrix4x4.Identity });
                    _otherWays.Enqueue(way with { IsFlat = true });
                }

                return paint;
            default:
                if (!_otherWays.TryDequeue(out Paint next)) return null;
                return next.Texture is null or { IsAlive: true } ? next : next with { Texture = null };
        }
    }
}
