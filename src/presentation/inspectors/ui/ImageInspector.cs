using CV.Core;
using Stage.UI;

namespace CV.Praxel;

/// <summary>An image in a canvas. A sprite is written by its address and read by its name, once it is loaded.</summary>
public sealed class ImageInspector(Image? image_) : Inspector<Image?>(image_)
{
    private static readonly ScriptMembers<ImageInspector> _members = new ScriptMembers<ImageInspector>()
        .Kept("sprite", it => AssetName.Of(it.Value, image => image.Sprite?.Name, (image, address) => GuiHelper.SetSprite(image, address)))
        .Kept("color", it => it.Value.Expose(image => image.Colour, (image, colour) => image.Colour = colour))
        .Kept("fill_amount", it => it.Value.Expose(image => image.FillAmount, (image, amount) => image.FillAmount = amount))
        .Kept("enabled", it => it.Value.Expose(image => image.Enabled, (image, on) => image.Enabled = on));

    protected override ScriptMembers Members => _members;
}
