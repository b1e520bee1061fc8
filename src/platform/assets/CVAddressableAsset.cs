using System;
using Stage;
using Stage.Assets;

namespace CV.Engine;

/// <summary>Names an asset in the content, and holds it while it is needed. Without the asset, its owner goes on all the same.</summary>
[Authored]
public class CVAddressableAsset<T> where T : EngineObject
{
    /// <summary>Empty where there is no asset.</summary>
    public string address = "";

    /// <summary>Only the tools that write the content know it.</summary>
    public string guid = "";

    private Operation? _handle;

    /// <summary>Loads that began before the last unloading bring nothing back.</summary>
    private int _unloads;

    [Authored(false)]
    public T? Asset { get; private set; }

    /// <summary>The load has ended, with the asset or without it.</summary>
    [Authored(false)]
    public bool IsLoaded { get; private set; }

    /// <param name="callback">Called once, however the load ends.</param>
    public void Load(Action? callback = null)
    {
        if (Asset is { IsAlive: true } || string.IsNullOrEmpty(address))
        {
            End();
            return;
        }

        int unloads = _unloads;
        try
        {
            AssetHandle<T> handle = AddressablesManager.LoadAssetAsyncForCVML<T>(address);
            _handle = handle;
            // A load that was released still has to tell its owner that it is over.
            handle.Completed += done =>
            {
                if (unloads != _unloads)
                {
                    callback?.Invoke();
                    return;
                }

                if (done.Result is { } asset) Asset = asset;
                else Log.Warning($"Failed to load {address}, for stability we will continue as if it loaded.");
                End();
            };
        }
        catch (InvalidOperationException error)
        {
            Log.Warning($"Failed to load addressable texture {address} (Addressable failure!) \n {error.Message}");
            End();
        }

        void End()
        {
            IsLoaded = true;
            callback?.Invoke();
        }
    }

    public void Unload()
    {
        _unloads++;
        (Asset, IsLoaded) = (null, false);
        AddressablesManager.CancelAssetRequest(_handle);
        _handle = null;
    }
}
