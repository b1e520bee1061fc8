/*
 * Finds sprites by name in one dictionary, which is filled either from the sprites given to the
 * public constructor or, for an atlas read from data, by WhenRead, which makes one sprite of the
 * shared texture from each authored part. Until WhenRead has run, such an atlas finds nothing.
 */
using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>Sprites by their names.</summary>
public sealed class SpriteAtlas : EngineObject, IReadFromData
{
    /// <summary>
    /// Ordinal, so names that differ only in case are different sprites.
    /// </summary>
    private readonly Dictionary<string, Sprite> _sprites = new(StringComparer.Ordinal);

    [Authored] private Texture? _texture = null;
    [Authored] private Dictionary<string, AtlasPart> _parts = [];

    public SpriteAtlas(IEnumerable<Sprite> sprites)
    {
        // Of sprites with the same name, the last one wins.
        foreach (Sprite sprite in sprites) _sprites[sprite.Name] = sprite;
    }

    private SpriteAtlas()
    {
    }

    public IReadOnlyCollection<Sprite> Sprites => _sprites.Values;

    /// <summary>Null where there is none of that name.</summary>
    public Sprite? Find(string? name) => IsAlive && name is not null ? _sprites.GetValueOrDefault(name) : null;

    void IReadFromData.WhenRead()
    {
        foreach ((string name, AtlasPart part) in _parts)
        {
            _sprites[name] = new Sprite
            {
                Name = name, Texture = _texture, Rect = part.Rect, Pivot = part.Pivot, Border = part.Border, PixelsPerUnit = part.PixelsPerUnit,
            };
        }
    }
}

/// <summary>A sprite in the file of its atlas.</summary>
[Authored]
public sealed class AtlasPart
{
    /// <summary>
    /// Left at its default, its width is 0 and the sprite covers the whole texture.
    /// </summary>
    public Rect Rect;
    public Vector2 Pivot = new(0.5f, 0.5f);
    public Vector4 Border;
    /// <summary>
    /// At 100, a rectangle 200 pixels wide covers 2 units of the scene.
    /// </summary>
    public float PixelsPerUnit = 100;
}
