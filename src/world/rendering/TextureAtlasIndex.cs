using System.Numerics;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Shows one cell of a texture on each side of its object: on the first material of its renderer, which is the front, and on the second.
/// Cells are counted from left to right, then from top to bottom.
/// </summary>
public sealed class TextureAtlasIndex : ScriptBehaviour
{
    [Authored] private int colCount = 4;
    [Authored] private int rowCount = 4;

    /// <summary>How much wider and higher a cell is drawn than its share of the texture.</summary>
    [Authored] private float uStretch = 0;
    [Authored] private float vStretch = 0;

    /// <summary>The cell from which the others are counted.</summary>
    [Authored] private int rowNumber = 0;
    [Authored] private int colNumber = 0;

    [Authored] private int _frontIndex = 0;
    [Authored] private int _backIndex = 0;

    private Material? _frontMaterial, _backMaterial;

    public int FrontIndex
    {
        get => _frontIndex;
        set => SetSpriteIndex(_frontMaterial, _frontIndex = value);
    }

    public int BackIndex
    {
        get => _backIndex;
        set => SetSpriteIndex(_backMaterial, _backIndex = value);
    }

    public void SetSpriteIndex(Material? material, int index)
    {
        if (material is not { IsAlive: true } || colCount <= 0 || rowCount <= 0) return;
        float width = uStretch + 1f / colCount, height = vStretch + 1f / rowCount;
        int column = colNumber + index % colCount, row = rowNumber + index / colCount;
        material.SetTextureOffset(ShaderProperty.MainTexture, new Vector2(column * width, 1 - height - row * height));
        material.SetTextureScale(ShaderProperty.MainTexture, new Vector2(width, height));
    }

    protected override void WhenStarted()
    {
        Material?[] materials = SceneObject.Get<Renderer>()?.Materials ?? [];
        _frontMaterial = materials.Length > 0 ? materials[0] : null;
        _backMaterial = materials.Length > 1 ? materials[1] : null;
        (FrontIndex, BackIndex) = (_frontIndex, _backIndex);
    }
}
