using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Stage.Drawing;

/// <summary>
/// Soft shadows of sprites and characters are kept. To blur one takes longer than to draw its owner, and it looks the same as long as that is as
/// large in the world. So it is drawn once, into a texture with fewer pixels, at the place that its owner has in its own texture.
/// </summary>
internal sealed partial class SceneDrawing
{
    /// <summary>
    /// The difference up to which two sizes share a shadow, as a share of one: what grows doesn't need another one in each frame.
    /// </summary>
    private const float SizeTolerance = 0.1f;

    /// <summary>How far a shadow is blurred at least, in its own pixels. More of them would show nothing more.</summary>
    private const float LeastBlur = 1.2f;

    /// <summary>How far it is drawn beyond the part of the texture that throws it, in its own pixels.</summary>
    private const float Margin = 4;

    private readonly ConditionalWeakTable<Texture, List<ShadowPage>> _shadowPages = [];
    private readonly Viewpoint _shadowView = new();

    /// <summary>The latest frame that brought one: others may still wait.</summary>
    private long _shadowFrame = -1;

    /// <summary>Gives the collected items their shadows. Of those that aren't there yet, one is drawn: a new set brings many.</summary>
    private void FindShadows(CameraPicture picture)
    {
        foreach (ref Item item in CollectionsMarshal.AsSpan(_items))
        {
            if (item.Renderer is not { } renderer || renderer.MaterialOf(item.Part) is not { Shader.Text.Shadow: { } blur } material) continue;
            if ((renderer.Texture ?? material.MainTexture) is not { Cells: not null, Wrap: TextureWrap.Clamp } texture) continue;
            Vector3 scale = Vector3.Abs(renderer.Transform.WorldScale);
            float density = renderer.PixelsPerUnit / MathF.Max(scale.X, scale.Y);
            if (!(density > 0 && float.IsFinite(density)) || material.TilingOf(ShaderProperty.MainTexture) != Material.DefaultTiling) continue;
            Rect part = (renderer as SpriteRenderer)?.Sprite?.Rect ?? new Rect(0, 0, texture.Width, texture.Height);
            ShadowPage? page = FindShadowPage(texture, blur, density);
            if (page?.Parts.Contains(part) != true)
            {
                if (_shadowFrame == device.Frame) continue;
                page ??= AddShadowPage(texture, blur, density);
                DrawShadow(page, texture, part, material);
                _shadowFrame = device.Frame;
                Enter(picture);
                _painter.Begin(_viewpoint);
            }

            item = item with { Shadow = page };
        }
    }

    private ShadowPage? FindShadowPage(Texture texture, float blur, float density)
    {
        if (!_shadowPages.TryGetValue(texture, out List<ShadowPage>? pages)) return null;
        foreach (ShadowPage page in pages)
        {
            if (page.Blur == blur && MathF.Abs(page.Density - density) <= density * SizeTolerance) return page;
        }

        return null;
    }

    private ShadowPage AddShadowPage(Texture texture, float blur, float density)
    {
        int shrink = 1;
        while (shrink < texture.Width && blur * density >= LeastBlur * shrink * 2) shrink *= 2;
        var shadows = new RenderTarget(texture.Width / shrink, texture.Height / shrink, format: TextureFormat.Alpha8) { Name = "Shadows" };
        device.Target = shadows;
        device.Clear(Colour.Clear);
        var page = new ShadowPage(blur, density, shadows);
        _shadowPages.GetOrCreateValue(texture).Add(page);
        return page;
    }

    /// <summary>Draws as if all of the texture stood in the world, as large as its part does.</summary>
    private void DrawShadow(ShadowPage page, Texture texture, Rect part, Material material)
    {
        page.Parts.Add(part);
        device.Target = page.Texture;
        var size = new Vector2(texture.Width, texture.Height);
        _shadowView.Set(Projection.Orthographic(Rect.FromCorners(Vector2.Zero, size / page.Density), -1, 1));
        _painter.Begin(_shadowView);
        _painter.Use(new Paint(material, texture) { IsShadow = true, IsFlat = true });
        Vector2 margin = size / new Vector2(page.Texture.Width, page.Texture.Height) * Margin, min = part.Min - margin, max = part.Max + margin;
        Span<Vertex> corners = _painter.AddQuad();
        for (int i = 0; i < corners.Length; i++)
        {
            var corner = new Vector2(i < 2 ? min.X : max.X, i is 1 or 2 ? max.Y : min.Y);
            corners[i] = new Vertex(new Vector3(corner / page.Density, 0), Colour.White, corner / size);
        }

        _painter.Flush();
    }
}

/// <summary>The shadows of what has its place in a texture, for one size in the world.</summary>
/// <param name="density">How many pixels of that texture are a unit of the world.</param>
internal sealed class ShadowPage(float blur, float density, RenderTarget texture)
{
    public float Blur => blur;

    public float Density => density;

    public RenderTarget Texture => texture;

    /// <summary>The parts of the texture whose shadows are drawn.</summary>
    public HashSet<Rect> Parts { get; } = [];
}
