/*
 * Lets scripts read and write the front and back cell index of a texture atlas object, through
 * getter and setter pairs that go straight to the object.
 */
using CV.Core;

namespace CV.Praxel;

/// <summary>An object that shows cells of a texture, as scripts see it.</summary>
public sealed class TextureAtlasIndexInspector(TextureAtlasIndex? atlas) : Inspector<TextureAtlasIndex?>(atlas)
{
    private static readonly ScriptMembers<TextureAtlasIndexInspector> _members = new ScriptMembers<TextureAtlasIndexInspector>()
        .Kept("front_index", it => it.Value.Expose(atlas => atlas.FrontIndex, (atlas, index) => atlas.FrontIndex = index))
        .Kept("back_index", it => it.Value.Expose(atlas => atlas.BackIndex, (atlas, index) => atlas.BackIndex = index));

    protected override ScriptMembers Members => _members;
}
