using System;
using System.Collections.Generic;
using CV.Engine;
using Stage;
using Stage.Assets;
using Stage.Drawing;

namespace CV.Spine;

public enum TextureStatus
{
    Unloaded = 0,
    Loading = 1,
    Loaded = 2,
}

/// <summary>The texture of a character until its own has come.</summary>
public static class InvisibleAsset
{
    public static Texture Texture => Stage.Drawing.Texture.Clear;
}

/// <summary>
/// A character's own material in place of one of its atlas. Its texture is loaded when the character puts something on that needs it.
/// </summary>
[Authored]
public sealed class ManagedMaterial
{
    public static readonly ShaderProperty MainTex = ShaderProperty.MainTexture;

    /// <summary>The names of the skins that use it.</summary>
    public List<string> Parts = [];

    /// <summary>The material of the atlas.</summary>
    public Material? Original;

    public Material? Override;

    /// <summary>Empty where the original has its texture.</summary>
    public string? MainTextureAddress;

    private readonly List<Action<ManagedMaterial>> _waiting = [];
    private AssetHandle<Texture>? _texture;
    private bool _ownsOverride;

    public ManagedMaterial(Material original)
    {
        Original = original;
        MakeOverride(original);
        Override!.Name += " (Override)";
    }

    private ManagedMaterial()
    {
    }

    [Authored(false)]
    public TextureStatus State { get; private set; }

    private bool HasOwnTexture => Original?.MainTexture is not null;

    /// <summary>Back to the values of the original. A texture of its own is gone until the next skin is put on.</summary>
    public void RevertOverride()
    {
        if (Original is not { IsAlive: true } original) return;
        // All characters that are made from a file share what it names.
        if (!_ownsOverride) MakeOverride(Override is { IsAlive: true } given ? given : original);
        Override!.CopyFrom(original);
        if (Override.MainTexture is null) Override.MainTexture = InvisibleAsset.Texture;
    }

    /// <summary>Calls back when the texture is there, or can't be had: at once, where nothing has to be loaded.</summary>
    public void LoadTexture(Action<ManagedMaterial> callback)
    {
        if (HasOwnTexture)
        {
            callback(this);
        }
        else if (string.IsNullOrEmpty(MainTextureAddress))
        {
            callback(this);
            Log.Error($"Material {Original?.Name} does not have a texture and we have no address for it.");
        }
        else
        {
            _waiting.Add(callback);
            if (_texture is { IsValid: true, Result: { } texture }) Finish(texture);
            else if (_texture is not { IsValid: true, IsDone: false }) Load(MainTextureAddress);
        }
    }

    public void UnloadTexture()
    {
        if (HasOwnTexture) return;
        Release();
        if (Override is { IsAlive: true }) Override.MainTexture = InvisibleAsset.Texture;
    }

    /// <summary>The character goes, or gets another skeleton, for which all can be made again.</summary>
    public void Cleanup()
    {
        Release();
        if (_ownsOverride) Override?.DestroyNow();
        (Override, _ownsOverride) = (null, false);
    }

    private void MakeOverride(Material model) => (Override, _ownsOverride) = (new Material(model), true);

    private void Load(string address)
    {
        State = TextureStatus.Loading;
        try
        {
            // Without such an asset there is nothing to ask for, and one line says enough.
            if (AddressablesManager.Exists(address)) _texture = AddressablesManager.LoadAssetAsyncForCVML<Texture>(address, TakeTexture);
            else TakeTexture(null);
        }
        catch (Exception error)
        {
            Log.Warning($"Failed to load addressable texture {address} (Addressable failure!) \n {error}");
            Finish(null);
        }
    }

    /// <summary>
    /// Takes the texture that was loaded. One that can't be loaded counts as loaded: the rest of the clothes still goes on.
    /// </summary>
    private void TakeTexture(AssetHandle<Texture>? handle)
    {
        _texture = handle;
        Texture? texture = handle?.Result;
        if (texture is null)
        {
            // The next skin that needs it tries again.
            AddressablesManager.CancelAssetRequest(handle);
            Log.Warning($"Failed to load {MainTextureAddress}, for stability we will continue as if it loaded.");
        }
        Finish(texture);
    }

    private void Finish(Texture? texture)
    {
        if (texture is not null && Override is { IsAlive: true }) Override.MainTexture = texture;
        State = TextureStatus.Loaded;
        Action<ManagedMaterial>[] waiting = [.. _waiting];
        _waiting.Clear();
        foreach (Action<ManagedMaterial> callback in waiting) callback(this);
    }

    private void Release()
    {
        _waiting.Clear();
        AddressablesManager.CancelAssetRequest(_texture);
        (_texture, State) = (null, TextureStatus.Unloaded);
    }
}
