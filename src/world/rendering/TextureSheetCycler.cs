using System;
using System.Numerics;
using CV.Core;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>
/// Shows one tile of a texture. Tiles are counted from left to right, then upwards; how large they are, the material says. Offered to
/// stories.
/// </summary>
public class TextureSheetCycler : ScriptBehaviour, IScriptInspectable
{
    private static readonly ScriptMembers<TextureSheetCycler> _members = new ScriptMembers<TextureSheetCycler>()
        .Function("set_tile", it => it.SetTile);

    [Authored]
    public Renderer? SheetRenderer;

    /// <summary>The place of the sheet's material among those of the renderer.</summary>
    public int MaterialId;

    public int TileCountX = 4;
    public int TileCountY = 1;
    public int DefaultTile;

    private Material? _material;
    private object?[]? _kept;
    private BehaviourInspector? _inspector;

    /// <summary>The tile behind the last one is the first again.</summary>
    public void SetTile(int tile)
    {
        if (_material is not { IsAlive: true } material) return;
        tile = Math.Clamp(tile, 0, TileCountX * TileCountY);
        var offset = new Vector2(tile % TileCountX / (float)TileCountX, tile / TileCountX / (float)TileCountY);
        material.SetTextureOffset(ShaderProperty.MainTexture, offset);
    }

    public bool ScriptTryGet(object? key, out object? result) =>
        _members.TryGet(this, ref _kept, key, out result) || (_inspector ??= new BehaviourInspector(this)).ScriptTryGet(key, out result);

    protected override void WhenWoken()
    {
        if (SheetRenderer is not { IsAlive: true } renderer) return;
        _material = renderer.Materials[MaterialId];
        SetTile(DefaultTile);
    }
}
