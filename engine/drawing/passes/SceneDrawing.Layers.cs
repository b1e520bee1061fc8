using System;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>
/// Sprites lie over each other in many layers. So what is opaque of them is drawn first, from front to back: nothing is drawn behind it any more.
/// Only where a camera sees nothing solid: then the depth of the picture is free to hold the order of its layers.
/// </summary>
internal sealed partial class SceneDrawing
{
    /// <summary>In pixels around the picture of a sprite. Very small ones would show more than that of their surroundings, and aren't worth it.</summary>
    private const float WidestOutline = 64;

    /// <summary>Draws the insides, and gives how many sprites have some.</summary>
    private int DrawInsides(ReadOnlySpan<Item> items, ReadOnlySpan<(ulong Rank, int Item)> order)
    {
        int count = 0;
        foreach ((_, int index) in order)
        {
            Item item = items[index];
            Material material = item.Renderer is null ? world.Meshes[item.Part].Material : item.Renderer.MaterialOf(item.Part)!;
            if (material.Queue < RenderQueue.FarToNear || material.Shader?.Text.Depth is not null) return 0;
            if (item.Renderer is null && world.Meshes[item.Part].MaskStep != MaskStep.None) return 0;
            if (HasInsides(item)) count++;
        }

        for (int i = order.Length - 1, before = count; before > 0; i--)
        {
            Item item = items[order[i].Item];
            if (!HasInsides(item)) continue;
            var sprite = (SpriteRenderer)item.Renderer!;
            var paint = new Paint(sprite.MaterialOf(0)!, sprite.Texture) { IsInside = true, Depth = DepthOf(2 * before--, count) };
            _painter.Use(paint, _light, sprite.SceneObject.Layer, sprite);
            sprite.Draw(_painter, sprite.Sprite!.Insides);
        }

        return count;
    }

    /// <summary>
    /// Draws the rest of a sprite once its insides are there. A sprite that is turned is drawn whole: its pieces could leave gaps between
    /// them.
    /// </summary>
    private void DrawOutlines(SpriteRenderer sprite)
    {
        Matrix4x4 toPicture = sprite.Transform.LocalToWorld * _viewpoint.ViewProjection;
        if (toPicture is { M12: 0, M14: 0, M21: 0, M24: 0 } && sprite.MaterialOf(0)!.Shader!.Text.Outline is { } outline)
        {
            Vector3 scale = Vector3.Abs(sprite.Transform.WorldScale);
            outline *= sprite.Sprite!.PixelsPerUnit / MathF.Min(scale.X, scale.Y);
            if (outline <= WidestOutline)
            {
                sprite.Draw(_painter, sprite.Sprite.FindOutlines(outline));
                return;
            }
        }

        sprite.Draw(_painter, 0);
    }

    /// <summary>The depth of a layer. Even layers are the insides of sprites, odd ones all that is drawn between two of them.</summary>
    private static float DepthOf(int layer, int insides) => 1 - layer / (2f * insides + 2);

    private static bool HasInsides(in Item item) => IsLayer(item) && ((SpriteRenderer)item.Renderer!).Sprite!.Insides.Length > 0;

    /// <summary>Whether it is a sprite that doesn't fade, and whose shader tells insides from outlines.</summary>
    private static bool IsLayer(in Item item) => item.Renderer is SpriteRenderer { Colour.A: >= 1, Sprite.Texture.Cells: not null } sprite
        && sprite.MaterialOf(0) is { Colour.A: >= 1, Shader.Text.Outline: not null } material
        && material.TilingOf(ShaderProperty.MainTexture) == Material.DefaultTiling;

    /// <summary>Fog needs the distance of what it lies before, and so does a camera that draws into the picture of another one.</summary>
    private bool CanOrderByDepth(Camera camera, Shader? replacement)
    {
        if (replacement is not null || _painter.Changes is not null || _projectors.Count > 0 || RenderSettings.Current.Fog) return false;
        if (camera.Clear == CameraClear.Nothing || (camera.Target ?? screen).Depth == 0) return false;
        for (int i = 0; i < world.Cameras.Count; i++)
        {
            if (world.Cameras[i].Clear == CameraClear.Nothing) return false;
        }

        return true;
    }
}
