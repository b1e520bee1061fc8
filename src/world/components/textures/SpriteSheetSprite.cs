using CV.Core;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Shows a sprite of an atlas by its name. Offered to stories.</summary>
[Requires(typeof(SpriteRenderer))]
public class SpriteSheetSprite : InspectableBehaviour
{
    private static readonly ScriptMembers<SpriteSheetSprite> _members = new ScriptMembers<SpriteSheetSprite>()
        .Settable("sprite_name", it => it.ScriptSpriteName, (it, name) => it.ScriptSpriteName = name);

    public SpriteAtlas? Atlas;
    public string? SpriteName;

    private SpriteRenderer? _renderer;

    public string? ScriptSpriteName
    {
        get => SpriteName;
        set
        {
            SpriteName = value;
            Apply();
        }
    }

    protected override ScriptMembers Members => _members;

    /// <summary>A name that the atlas doesn't have shows nothing.</summary>
    public void Apply()
    {
        if (_renderer is { IsAlive: true }) _renderer.Sprite = Atlas?.Find(SpriteName);
    }

    protected override void WhenWoken()
    {
        _renderer = SceneObject.Get<SpriteRenderer>();
        Apply();
    }
}
