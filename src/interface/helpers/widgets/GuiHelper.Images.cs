using System;
using System.Runtime.CompilerServices;
using CV.Engine;
using Stage;
using Stage.Assets;
using Stage.Drawing;
using Stage.UI;

namespace CV.Praxel;

/// <remarks>Assets come by their addresses, maybe before the call returns. An empty address asks for nothing.</remarks>
public static partial class GuiHelper
{
    /// <summary>The sprite that each image was asked to show last: however long an older load takes, its result comes too late.</summary>
    private static readonly ConditionalWeakTable<Image, StrongBox<Operation?>> _latest = new();

    /// <summary>Shows a sprite once it is loaded; none where that fails. It is given back with the episode.</summary>
    /// <param name="callback_">Called in any case, also when the image is gone by then.</param>
    public static void SetSprite(Image? image_, string? spriteName_, Action<Sprite?>? callback_ = null)
    {
        if (image_ is not { IsAlive: true } || string.IsNullOrEmpty(spriteName_)) return;
        // A sprite that is loaded already calls back before there is a handle.
        var load = new StrongBox<Operation?>();
        _latest.AddOrUpdate(image_, load);
        load.Value = AddressablesManager.LoadAssetAsyncForCVML<Sprite>(spriteName_, handle =>
        {
            if (_latest.TryGetValue(image_, out StrongBox<Operation?>? latest) && latest == load) image_.Sprite = handle.Result;
            callback_?.Invoke(handle.Result);
        });
    }

    /// <summary>Shows the same sprite on all images that live then.</summary>
    public static void SetSprite(Image?[]? images_, string? spriteName_, Action<Sprite?>? callback_ = null)
    {
        if (images_ is null) return;
        Load<Sprite>(spriteName_, sprite =>
        {
            foreach (Image? image in images_)
            {
                if (image is not null) image.Sprite = sprite;
            }

            callback_?.Invoke(sprite);
        });
    }

    /// <summary>Without a name the image's object is switched off.</summary>
    public static void SetSpriteOrDisable(Image? image_, string? spriteName_, Action<Sprite?>? callback_ = null)
    {
        if (string.IsNullOrEmpty(spriteName_)) image_.SetGameObjectActive(false);
        else SetSprite(image_, spriteName_, callback_);
    }

    public static void SetSprite(ConstrainedImage? image_, string? spriteName_)
    {
        if (image_ is { IsAlive: true }) image_.UnsafeSetSprite(spriteName_);
    }

    /// <summary>
    /// The image is switched off until the texture is there, and stays so where there is none. The texture is given back with the image.
    /// </summary>
    public static void LoadTexture(RawImage? image_, string? name_, Action<Texture>? callback_ = null)
    {
        if (image_ is not { IsAlive: true }) return;
        image_.Enabled = false;
        AssetRequester requester = image_.SceneObject.GetOrAddComponent<AssetRequester>();
        if (string.IsNullOrEmpty(name_))
        {
            requester.CancelSingleRequest();
            return;
        }

        requester.SingleAssetRequest<Texture>(name_, texture =>
        {
            if (!image_.IsAlive || texture is not { IsAlive: true }) return;
            image_.Texture = texture;
            image_.Enabled = true;
            callback_?.Invoke(texture);
        });
    }

    public static void LoadTexture(ConstrainedImage? image_, string? name_)
    {
        if (image_ is { IsAlive: true }) image_.UnsafeLoadTexture(name_);
    }

    /// <param name="listener_">Changes nothing.</param>
    public static void LoadTexture(string? name_, object? listener_, Action<Texture?>? callback_) => Load(name_, callback_);

    /// <inheritdoc cref="LoadTexture(string, object, Action{Texture})"/>
    public static void LoadSprite(string? name_, object? listener_, Action<Sprite?>? callback_) => Load(name_, callback_);

    /// <summary>Changes nothing: loads don't know their listeners, who hear of each of them.</summary>
    public static void CancelTextureLoad(object? listener_)
    {
    }

    /// <summary>Loads a template.</summary>
    public static void GetPrefab(string? name_, Action<SceneObject?>? callback_)
    {
        if (callback_ is null) Log.Error("Cannot call GetPrefab with a null callback!");
        Load(name_, callback_);
    }

    /// <inheritdoc cref="GetPrefab"/>
    public static void LoadPrefabBinding(string? name_, Action<SceneObject?>? callback_)
    {
        if (callback_ is null) Log.Error("Cannot call LoadPrefabBinding with a null callback");
        AddressablesManager.LoadAssetAsync<SceneObject>(name_, handle => callback_?.Invoke(handle.Result));
    }

    /// <summary>The address for a name as content writes it: from the top of the interface's assets, or below a folder.</summary>
    internal static string? GetAssetName(string? name_, string basePath_, string? default_, string? overrideDefault_)
    {
        if (string.IsNullOrEmpty(name_)) return string.IsNullOrEmpty(overrideDefault_) ? default_ : overrideDefault_;
        return name_.StartsWith("UI/", StringComparison.Ordinal) ? name_ : basePath_ + name_;
    }

    /// <summary>Whether another picture is on its way.</summary>
    internal static bool IsLoading(Graphic image_) => image_ is Image image && _latest.TryGetValue(image, out StrongBox<Operation?>? load)
        ? load.Value is { IsDone: false }
        : image_.SceneObject.Get<AssetRequester>() is { IsLoadingSingle: true };

    private static void Load<T>(string? name, Action<T?>? callback) where T : class
    {
        if (!string.IsNullOrEmpty(name)) AddressablesManager.LoadAssetAsync<T>(name, handle => callback?.Invoke(handle.Result));
    }
}
