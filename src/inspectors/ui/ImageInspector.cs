using System;
using CV.Core;
using CV.Ivra;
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

/// <summary>A texture in a canvas. It is written by its address and read by its name, once it is loaded.</summary>
public sealed class RawImageInspector(RawImage? image_) : Inspector<RawImage?>(image_)
{
    private static readonly ScriptMembers<RawImageInspector> _members = new ScriptMembers<RawImageInspector>()
        .Kept("texture", it => AssetName.Of(
            it.Value, image => image.Texture?.Name, (image, address) => GuiHelper.LoadTexture(image, address)))
        .Kept("color", it => it.Value.Expose(image => image.Colour, (image, colour) => image.Colour = colour));

    protected override ScriptMembers Members => _members;
}

/// <summary>
/// The name of the asset that an image shows. While another asset is on its way, or where none came and the image is switched off for that,
/// also the old name can be written.
/// </summary>
internal sealed class AssetName : GetterSetter<string?>
{
    private readonly Graphic _image;
    private readonly Action<string?> _load;

    private AssetName(Graphic image_, Func<string?> get_, Action<string?> load_) : base(get_, load_, "UX", true) =>
        (_image, _load) = (image_, load_);

    public static IValue<string?>? Of<T>(T? image_, Func<T, string?> get_, Action<T, string?> load_) where T : Graphic =>
        image_ is { IsAlive: true }
            ? new CheckedValue<string?>(image_, new AssetName(image_, () => get_(image_), name => load_(image_, name)))
            : null;

    public override void Set(string? value_)
    {
        if (!_image.Enabled || GuiHelper.IsLoading(_image)) _load(value_);
        else base.Set(value_);
    }
}
