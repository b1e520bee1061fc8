using System;
using CV.Core;
using CV.Ivra;
using Stage.UI;

namespace CV.Praxel;

/// <summary>An image in a canvas. A sprite is written by its address and read by its name, once it is loaded.</summary>
public sealed class ImageInspector(Image? image) : Inspector<Image?>(image)
{
    private static readonly ScriptMembers<ImageInspector> _members = new ScriptMembers<ImageInspector>()
        .Kept("sprite", it => AssetName.Of(it.Value, image => image.Sprite?.Name, (image, address) => GuiHelper.SetSprite(image, address)))
        .Kept("color", it => it.Value.Expose(image => image.Colour, (image, colour) => image.Colour = colour))
        .Kept("fill_amount", it => it.Value.Expose(image => image.FillAmount, (image, amount) => image.FillAmount = amount))
        .Kept("enabled", it => it.Value.Expose(image => image.Enabled, (image, on) => image.Enabled = on));

    protected override ScriptMembers Members => _members;
}

/// <summary>A texture in a canvas. It is written by its address and read by its name, once it is loaded.</summary>
public sealed class RawImageInspector(RawImage? image) : Inspector<RawImage?>(image)
{
    private static readonly ScriptMembers<RawImageInspector> _members = new ScriptMembers<RawImageInspector>()
        .Kept("texture", it => AssetName.Of(
            it.Value, image => image.Texture?.Name, (image, address) => GuiHelper.LoadTexture(image, address)))
        .Kept("color", it => it.Value.Expose(image => image.Colour, (image, colour) => image.Colour = colour));

    protected override ScriptMembers Members => _members;
}

/// <summary>
/// The name of the asset that an image shows. While another asset is on its way, or where no texture came and the image is switched off for
/// that, also the old name can be written.
/// </summary>
internal sealed class AssetName : GetterSetter<string?>
{
    private readonly Graphic _image;
    private readonly Action<string?> _load;

    private AssetName(Graphic image, Func<string?> get, Action<string?> load) : base(get, load, "UX", true) =>
        (_image, _load) = (image, load);

    public static IValue<string?>? Of<T>(T? image, Func<T, string?> get, Action<T, string?> load) where T : Graphic =>
        image is { IsAlive: true }
            ? new CheckedValue<string?>(image, new AssetName(image, () => get(image), name => load(image, name)))
            : null;

    public override void Set(string? value)
    {
        if (_image is RawImage { Enabled: false } || GuiHelper.IsLoading(_image)) _load(value);
        else base.Set(value);
    }
}
