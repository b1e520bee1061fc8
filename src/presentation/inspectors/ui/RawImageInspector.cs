using CV.Core;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A texture in a canvas. It is written by its address and read by its name, once it is loaded.</summary>
public sealed class RawImageInspector(RawImage? image_) : Inspector<RawImage?>(image_)
{
    private static readonly ScriptMembers<RawImageInspector> _members = new ScriptMembers<RawImageInspector>()
        .Kept("texture", it => AssetName.Of(
            it.Value, image => image.Texture?.Name, (image, address) => GuiHelper.LoadTexture(image, address)))
        .Kept("color", it => it.Value.Expose(image => image.Colour, (image, colour) => image.Colour = colour));

    protected override ScriptMembers Members => _members;
}
