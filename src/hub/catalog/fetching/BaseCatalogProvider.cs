using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Util;
using Stage;

namespace CV.Hub.Core.DataProviders.Catalog;

/// <summary>Keeps the catalog while it is young. One fetch runs at a time, and answers all who have asked meanwhile, each of them once.</summary>
public abstract class BaseCatalogProvider : ICatalogProvider, IEventHandler
{
    private readonly List<Action<ICatalogProviderRootEntry?>> _pendingCallbacks = [];
    private RootProviderModel? _catalogRoot;
    private IEventDispatcher? _eventDispatcher;
    private bool _isRequesting;

    /// <summary>True from the hub's first events to its end.</summary>
    public bool IsInitialized => _eventDispatcher is not null;

    /// <summary>The token of the player who is signed in. Null once the server has refused it, until there is another.</summary>
    protected string? AccessToken { get; private set; }

    protected virtual bool CanSendRequest => true;

    /// <summary>A clock that was set back must not keep an old catalog for ever.</summary>
    private bool ShouldRefreshCatalog =>
        _catalogRoot is null || (DateTime.UtcNow - _catalogRoot.RetrievalTime).Duration() >= CatalogConstants.CatalogCacheExpiration;

    public void Initialize(IEventDispatcher eventDispatcher)
    {
        _eventDispatcher = eventDispatcher;
        eventDispatcher.AddSubscription(this, HubScopedSubscription.Instance);
        AccessToken = CVOrmelleManager.SDKState?.CurrentProfile?.ormelleAccessToken;
    }

    /// <summary>Callers that still wait get no answer: they have ended with the hub.</summary>
    public void Cleanup()
    {
        _eventDispatcher?.RemoveHandler(this);
        _eventDispatcher = null;
        _pendingCallbacks.Clear();
        SetRoot(null);
    }

    public Task<ICatalogProviderRootEntry?> GetCatalog(bool force)
    {
        var answer = new TaskCompletionSource<ICatalogProviderRootEntry?>();
        GetCatalog(answer.SetResult, force);
        return answer.Task;
    }

    public void GetCatalog(Action<ICatalogProviderRootEntry?>? callback, bool force)
    {
        if (!IsInitialized || !CanSendRequest)
        {
            HubDebug.LogError("Cannot request catalog yet.", true);
            if (callback is not null) Guarded.Run(callback, _catalogRoot);
            return;
        }

        if (callback is not null) _pendingCallbacks.Add(callback);
        if (_isRequesting) return;
        if (force || ShouldRefreshCatalog) Fetch();
        else HandleCallbacks();
    }

    public virtual void OnEvent(IEventScope?[] scopes, Event happened)
    {
        switch (happened)
        {
            case CVOrmelleSDKStateChangeEvent change:
                AccessToken = change.AccessToken;
                if (change.ProfileChanged) SetRoot(null);
                break;
            case CVOrmelleInvalidateAccessTokenEvent refusal:
                AccessToken = null;
                if (refusal.ClearSessionData) SetRoot(null);
                break;
        }
    }

    /// <returns>The catalog as JSON; null when it can't be had, which the log tells.</returns>
    protected abstract Task<string?> Download();

    private async void Fetch()
    {
        _isRequesting = true;
        try
        {
            if (await Download() is { Length: > 0 } text && IsInitialized) await HandleData(text);
        }
        catch (Exception error)
        {
            HubDebug.LogError($"There is no new catalog. {error.Message}", true);
        }

        _isRequesting = false;
        if (IsInitialized) HandleCallbacks();
    }

    private async System.Threading.Tasks.Task HandleData(string text)
    {
        // Only the length is logged: the text holds the secret headers of downloads.
        HubDebug.Log($"Received: {text.Length} characters");
        if (CatalogDataModelFactory.CreateRoot(Json.Read(text), "default_catalog") is not RootProviderModel root)
        {
            HubDebug.LogWarning("New catalog is null, ignoring.");
            return;
        }

        SetRoot(root);
        // Players see a series only with its pictures.
        var shown = new TaskCompletionSource<bool>();
        GameContentManager.GamesCatalogUpdated(root, shown, static done => done.TrySetResult(true));
        await HubAsyncUtil.AwaitWithTimeout(shown.Task, HubAsyncUtil.DownloadLimit);
    }

    private void SetRoot(RootProviderModel? root)
    {
        _catalogRoot?.Cleanup();
        _catalogRoot = root;
        root?.Listen(_eventDispatcher);
    }

    private void HandleCallbacks()
    {
        Action<ICatalogProviderRootEntry?>[] callbacks = [.. _pendingCallbacks];
        _pendingCallbacks.Clear();
        foreach (Action<ICatalogProviderRootEntry?> callback in callbacks) Guarded.Run(callback, _catalogRoot);
    }
}
