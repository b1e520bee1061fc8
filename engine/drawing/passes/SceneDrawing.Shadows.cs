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

    /// <summary>Gives the collected items their shadows, and draws those that aren't there yet.</summary>
    private void FindShadows(Camera camera)
    {
        bool hasDrawn = false;
        foreach (ref Item item in CollectionsMarshal.AsSpan(_items))
        {
            if (item.Renderer is not { } renderer || renderer.MaterialOf(item.Part) is not { Shader: { Text.Shadow: not null } shader } material) continue;
            if ((renderer.Texture ?? material.MainTexture) is not { Cells: not null, Wrap: TextureWrap.Clamp } texture) continue;
            Vector3 scale = Vector3.Abs(renderer.Transform.WorldScale);
            float density = renderer.PixelsPerUnit / MathF.Max(scale.X, scale.Y);
            if (!(density > 0 && float.IsFinite(density)) || material.TilingOf(ShaderProperty.MainTexture) != Material.DefaultTiling) continue;
            ShadowPage page = FindShadowPage(texture, shader, density);
            Rect part = (renderer as SpriteRenderer)?.Sprite?.Rect ?? new Rect(0, 0, texture.Width, texture.Height);
            if (page.Parts.Add(part))
            {
                DrawShadow(page, texture, part, material);
                hasDrawn = true;
            }

            item = item with { Shadow = page };
        }

        if (!hasDrawn) return;
        device.Target = camera.Target ?? screen;
        device.SetArea(camera.PixelRect);
        _painter.Begin(_viewpoint);
    }

    private ShadowPage FindShadowPage(Texture texture, Shader shader, float density)
    {
        List<ShadowPage> pages = _shadowPages.GetOrCreateValue(texture);
        foreach (ShadowPage page in pages)
        {
            if (page.Shader == shader && MathF.Abs(page.Density - density) <= density * SizeTolerance) return page;
        }

        int shrink = 1;
        while (shrink < texture.Width && shader.Text.Shadow * density >= LeastBlur * shrink * 2) shrink *= 2;
        var shadows = new RenderTarget(texture.Width / shrink, texture.Height / shrink, format: TextureFormat.Alpha8) { Name = "Shadows" };
        device.Target = shadows;
        device.Clear(Colour.Clear);
        pages.Add(new ShadowPage(shader, density, shadows));
        return pages[^1];
    }

    /// <summary>Draws as if all of the texture stood in the world, as large as its part does.</summary>
    private void DrawShadow(ShadowPage page, Texture texture, Rect part, Material material)
    {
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
internal sealed class ShadowPage(Shader shader, float density, RenderTarget texture)
{
    public Shader Shader => shader;

    public float Density => density;

    public RenderTarget Texture => texture;

    /// <summary>The parts of the texture whose shadows are drawn.</summary>
    public HashSet<Rect> Parts { get; } = [];
}
