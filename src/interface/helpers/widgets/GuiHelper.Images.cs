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
    /// <param name="callback">Called in any case, also when the image is gone by then.</param>
    public static void SetSprite(Image? image, string? spriteName, Action<Sprite?>? callback = null)
    {
        if (image is not { IsAlive: true } || string.IsNullOrEmpty(spriteName)) return;
        // A sprite that is loaded already calls back before there is a handle.
        var load = new StrongBox<Operation?>();
        _latest.AddOrUpdate(image, load);
        load.Value = AddressablesManager.LoadAssetAsyncForCVML<Sprite>(spriteName, handle =>
        {
            if (_latest.TryGetValue(image, out StrongBox<Operation?>? latest) && latest == load) image.Sprite = handle.Result;
            callback?.Invoke(handle.Result);
        });
    }

    /// <summary>Shows the same sprite on all images that live then.</summary>
    public static void SetSprite(Image?[]? images, string? spriteName, Action<Sprite?>? callback = null)
    {
        if (images is null) return;
        Load<Sprite>(spriteName, sprite =>
        {
            foreach (Image? image in images)
            {
                if (image is not null) image.Sprite = sprite;
            }

            callback?.Invoke(sprite);
        });
    }

    /// <summary>Without a name the image's object is switched off.</summary>
    public static void SetSpriteOrDisable(Image? image, string? spriteName, Action<Sprite?>? callback = null)
    {
        if (string.IsNullOrEmpty(spriteName)) image.SetGameObjectActive(false);
        else SetSprite(image, spriteName, callback);
    }

    public static void SetSprite(ConstrainedImage? image, string? spriteName)
    {
        if (image is { IsAlive: true }) image.UnsafeSetSprite(spriteName);
    }

    /// <summary>
    /// The image is switched off until the texture is there, and stays so where there is none. The texture is given back with the image.
    /// </summary>
    public static void LoadTexture(RawImage? image, string? name, Action<Texture>? callback = null)
    {
        if (image is not { IsAlive: true }) return;
        image.Enabled = false;
        AssetRequester requester = image.SceneObject.GetOrAddComponent<AssetRequester>();
        if (string.IsNullOrEmpty(name))
        {
            requester.CancelSingleRequest();
            return;
        }

        requester.SingleAssetRequest<Texture>(name, texture =>
        {
            if (!image.IsAlive || texture is not { IsAlive: true }) return;
            image.Texture = texture;
            image.Enabled = true;
            callback?.Invoke(texture);
        });
    }

    public static void LoadTexture(ConstrainedImage? image, string? name)
    {
        if (image is { IsAlive: true }) image.UnsafeLoadTexture(name);
    }

    /// <param name="listener">Changes nothing.</param>
    public static void LoadTexture(string? name, object? listener, Action<Texture?>? callback) => Load(name, callback);

    /// <inheritdoc cref="LoadTexture(string, object, Action{Texture})"/>
    public static void LoadSprite(string? name, object? listener, Action<Sprite?>? callback) => Load(name, callback);

    /// <summary>Changes nothing: loads don't know their listeners, who hear of each of them.</summary>
    public static void CancelTextureLoad(object? listener)
    {
    }

    /// <summary>Loads a template.</summary>
    public static void GetPrefab(string? name, Action<SceneObject?>? callback)
    {
        if (callback is null) Log.Error("Cannot call GetPrefab with a null callback!");
        Load(name, callback);
    }

    /// <inheritdoc cref="GetPrefab"/>
    public static void LoadPrefabBinding(string? name, Action<SceneObject?>? callback)
    {
        if (callback is null) Log.Error("Cannot call LoadPrefabBinding with a null callback");
        AddressablesManager.LoadAssetAsync<SceneObject>(name, handle => callback?.Invoke(handle.Result));
    }

    /// <summary>The address for a name as content writes it: from the top of the interface's assets, or below a folder.</summary>
    internal static string? GetAssetName(string? name, string basePath, string? fallback, string? overrideDefault)
    {
        if (string.IsNullOrEmpty(name)) return string.IsNullOrEmpty(overrideDefault) ? fallback : overrideDefault;
        return name.StartsWith("UI/", StringComparison.Ordinal) ? name : basePath + name;
    }

    /// <summary>Whether another picture is on its way.</summary>
    internal static bool IsLoading(Graphic graphic) => graphic is Image image && _latest.TryGetValue(image, out StrongBox<Operation?>? load)
        ? load.Value is { IsDone: false }
        : graphic.SceneObject.Get<AssetRequester>() is { IsLoadingSingle: true };

    private static void Load<T>(string? name, Action<T?>? callback) where T : class
    {
        if (!string.IsNullOrEmpty(name)) AddressablesManager.LoadAssetAsync<T>(name, handle => callback?.Invoke(handle.Result));
    }
}
