using System;
using System.Collections.Generic;
using CV.Engine;
using Stage;
using Stage.Assets;

namespace CV.Praxel;

/// <summary>Loads assets for its object, and gives them back with it.</summary>
public class AssetRequester : Component
{
    private readonly List<Operation> _assetRequests = [];
    private Operation? _singleAssetRequest;
    private bool _isWatching;

    internal bool IsLoadingSingle => _singleAssetRequest is { IsValid: true, IsDone: false };

    public AssetHandle<T> AssetRequest<T>(string assetName, Action<AssetHandle<T>>? callback) where T : class
    {
        if (!_isWatching)
        {
            // An object that was never active has no last hook.
            SceneObject.Destroyed += CancelAllRequests;
            _isWatching = true;
        }

        AssetHandle<T> handle = AddressablesManager.LoadAssetAsync(assetName, callback);
        _assetRequests.Add(handle);
        return handle;
    }

    /// <summary>Takes the place of the single request before it, which is given back. The callback comes only with an asset.</summary>
    public AssetHandle<T> SingleAssetRequest<T>(string assetName, Action<T>? callback) where T : class
    {
        CancelSingleRequest();
        AssetHandle<T> handle = AssetRequest<T>(assetName, done =>
        {
            if (done.Result is { } asset) callback?.Invoke(asset);
            else Log.Error($"Loading addressable {assetName} failed.");
        });
        _singleAssetRequest = handle;
        return handle;
    }

    /// <summary>Calls back when all requests have ended; at once where there is none.</summary>
    public void WaitForAssetRequests(Action callback)
    {
        if (_assetRequests.Count == 0) callback();
        else AddressablesManager.WaitForAssets([.. _assetRequests], _ => callback());
    }

    public void CancelAssetRequest(Operation? handle)
    {
        if (handle is not { IsValid: true }) return;
        _assetRequests.Remove(handle);
        AddressablesManager.CancelAssetRequest(handle);
    }

    public void CancelSingleRequest()
    {
        CancelAssetRequest(_singleAssetRequest);
        _singleAssetRequest = null;
    }

    public void CancelAllRequests()
    {
        foreach (Operation handle in _assetRequests) AddressablesManager.CancelAssetRequest(handle);
        _assetRequests.Clear();
        _singleAssetRequest = null;
    }

    /// <summary>Cancels the requests, also when the requester goes without its object.</summary>
    protected override void WhenDestroyed() => CancelAllRequests();
}
