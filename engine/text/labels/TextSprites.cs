using System;
using System.Collections.Generic;
using Stage.Assets;
using Stage.Drawing;

namespace Stage.Text;

/// <summary>Finds the pictures that stand in texts: a sheet is an atlas, by its name in the content folder "sprites" or by its whole address.</summary>
internal sealed class TextSprites(Engine engine)
{
    private const string Folder = "sprites/", UsualSheet = "default";

    private readonly Dictionary<string, SpriteAtlas?> _sheets = new(StringComparer.Ordinal);
    private readonly HashSet<TextSprite> _missing = [];

    /// <summary>For the layout; a picture that isn't there takes no room.</summary>
    public static Func<TextSprite, float> Width { get; } = static name =>
        Engine.Running?.UI.Sprites.Find(name)?.Rect is { Height: > 0 } rect ? rect.Width / rect.Height : 0;

    /// <summary>At once; null, with one line in the log, where there is none.</summary>
    public Sprite? Find(TextSprite name)
    {
        Sprite? sprite = FindSheet(name.Sheet.Length > 0 ? name.Sheet : UsualSheet)?.Find(name.Name);
        if (sprite is null && _missing.Add(name)) Log.Warning($"There is no sprite '{name.Name}' in a sheet '{name.Sheet}' for a text.");
        return sprite;
    }

    private SpriteAtlas? FindSheet(string name)
    {
        if (_sheets.TryGetValue(name, out SpriteAtlas? known) && known is { IsAlive: true }) return known;
        string address = engine.Assets.Find(Folder + name) is null ? name : Folder + name;
        if (engine.Assets.Find(address) is null) return null;
        AssetHandle<SpriteAtlas> handle = engine.Assets.Load<SpriteAtlas>(address);
        SpriteAtlas? sheet = handle.Wait();
        if (handle.Error is { } error) Log.Exception(error);
        return _sheets[name] = sheet;
    }
}
