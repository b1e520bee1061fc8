using System;
using System.Collections.Generic;

namespace Stage.Drawing;

/// <summary>Sprites by their names.</summary>
public sealed class SpriteAtlas : EngineObject
{
    private readonly Dictionary<string, Sprite> _sprites = new(StringComparer.Ordinal);

    public SpriteAtlas(IEnumerable<Sprite> sprites)
    {
        foreach (Sprite sprite in sprites) _sprites[sprite.Name] = sprite;
    }

    public IReadOnlyCollection<Sprite> Sprites => _sprites.Values;

    /// <summary>Null where there is none of that name.</summary>
    public Sprite? Find(string? name) => IsAlive && name is not null ? _sprites.GetValueOrDefault(name) : null;
}
