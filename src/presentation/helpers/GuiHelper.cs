using System;
using System.Runtime.CompilerServices;
using CV.Core;
using Stage;
using Stage.Assets;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Fills images with assets, and converts colours for them.</summary>
public static class GuiHelper
{
    /// <summary>What each image was asked to show last: however long an older load takes, its result comes too late.</summary>
    private static readonly ConditionalWeakTable<Graphic, Operation> _latest = new();

    /// <summary>Shows a sprite once it is loaded; none where that fails. An empty name changes nothing.</summary>
    public static void SetSprite(Image? image_, string? spriteName_, Action<Sprite?>? callback_ = null)
    {
        if (image_ is not { IsAlive: true } || string.IsNullOrEmpty(spriteName_)) return;
        Load<Sprite>(image_, spriteName_, (sprite, isLatest) =>
        {
            if (isLatest) image_.Sprite = sprite;
            callback_?.Invoke(sprite);
        });
    }

    /// <summary>The image is switched off until the texture is there, and stays so where there is none.</summary>
    public static void LoadTexture(RawImage? image_, string? name_, Action<Texture>? callback_ = null)
    {
        if (image_ is not { IsAlive: true }) return;
        image_.Enabled = false;
        _latest.Remove(image_);
        if (string.IsNullOrEmpty(name_)) return;
        Load<Texture>(image_, name_, (texture, isLatest) =>
        {
            if (texture is null || !isLatest || !image_.IsAlive) return;
            image_.Texture = texture;
            image_.Enabled = true;
            callback_?.Invoke(texture);
        });
    }

    /// <summary>Rounds to the nearest byte. Channels beyond 0 to 1 wrap around.</summary>
    public static Colour32 ToColor32(CVColor color_)
    {
        return new Colour32(ToByte(color_.r), ToByte(color_.g), ToByte(color_.b), ToByte(color_.a));

        static byte ToByte(FixedPointNumber channel) => unchecked((byte)(long)Math.Round(channel.ToDouble() * 255));
    }

    internal static bool IsLoading(Graphic image_) => _latest.TryGetValue(image_, out Operation? load) && !load.IsDone;

    private static void Load<T>(Graphic image, string name, Action<T?, bool> take) where T : class
    {
        AssetHandle<T> load = Stage.Engine.Current.Assets.Load<T>(name);
        _latest.AddOrUpdate(image, load);
        load.Completed += _ =>
        {
            if (load.Error is { } error) Log.Warning(error.Message);
            take(load.Result, _latest.TryGetValue(image, out Operation? latest) && latest == load);
        };
    }
}
