using System;
using CV.Core;
using CV.Ivra;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// What an image shows, by name. While another asset is on its way, or where none came and the image is switched off for that, also the
/// old name can be written.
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
