using CV.Engine;
using Stage;
using Stage.Assets;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>Gives its renderer a texture by its key.</summary>
public class ReplaceTexture : ScriptBehaviour
{
    public string TextureProperty = "_MainTex";

    private Renderer? _renderer;
    private AssetHandle<Texture>? _shown;
    private AssetHandle<Texture>? _loading;

    /// <summary>The texture before is seen until this one is there. A key that loads nothing leaves none.</summary>
    public void SetTexture(string? path)
    {
        if ((_renderer ??= SceneObject.Get<Renderer>()) is not { IsAlive: true }) return;
        AddressablesManager.CancelAssetRequest(_loading);
        _loading = null;
        if (string.IsNullOrEmpty(path)) return;
        AssetHandle<Texture> load = AddressablesManager.LoadAssetAsync<Texture>(path, Show);
        if (!load.IsDone) _loading = load;
    }

    protected override void WhenDestroyed()
    {
        AddressablesManager.CancelAssetRequest(_loading);
        AddressablesManager.CancelAssetRequest(_shown);
    }

    private void Show(AssetHandle<Texture> load)
    {
        _renderer?.Material?.SetTexture(TextureProperty, load.Result);
        AddressablesManager.CancelAssetRequest(_shown);
        (_shown, _loading) = (load, null);
    }
}
