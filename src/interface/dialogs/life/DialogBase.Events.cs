using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using Stage;
using Stage.Assets;

namespace CV.Praxel;

/// <remarks>The dialog's events and assets, from its start to its end.</remarks>
public partial class DialogBase
{
    private readonly List<EventAction> _subscriptions = [];
    private readonly List<Operation> _assetRequests = [];
    private Dictionary<string, object?>? _eventParams;

    /// <param name="token">Ends the subscription earlier.</param>
    public void Subscribe(string name, Action<IEventScope?[], Event> handler, CallbackToken? token = null) =>
        Subscribe(name, null, handler, token);

    public void Subscribe(string name, Action handler, CallbackToken? token = null) => Subscribe(name, null, handler, token);

    public void Subscribe(IEventScope scope, Action<IEventScope?[], Event> handler, CallbackToken? token = null) =>
        Subscribe(null, scope, handler, token);

    public void Subscribe(IEventScope scope, Action handler, CallbackToken? token = null) => Subscribe(null, scope, handler, token);

    /// <summary>Without a name it hears all of the scope, without a scope that name everywhere.</summary>
    public void Subscribe(string? name, IEventScope? scope, Action<IEventScope?[], Event> handler, CallbackToken? token = null)
    {
        UXManager manager = GameManager.UX?.Manager ?? throw new InvalidOperationException($"{Name} can't hear events: no session runs.");
        EventAction subscription = new EventAction(manager, handler).Subscribe(name, scope);
        _subscriptions.Add(subscription);
        token?.OnInvoke(() =>
        {
            _subscriptions.Remove(subscription);
            subscription.Unsubscribe();
        });
    }

    public void Subscribe(string? name, IEventScope? scope, Action handler, CallbackToken? token = null) =>
        Subscribe(name, scope, (_, _) => handler(), token);

    public void Subscribe(Action<IEventScope?[], Event> handler, CallbackToken? token = null) => Subscribe(null, null, handler, token);

    public void Subscribe(Action handler, CallbackToken? token = null) => Subscribe(null, null, handler, token);

    public void UnsubscribeAll()
    {
        foreach (EventAction subscription in _subscriptions) subscription.Unsubscribe();
        _subscriptions.Clear();
    }

    /// <summary>Loads an asset for the dialog. <see cref="Cleanup"/> gives it back.</summary>
    public AssetHandle<T> DialogAssetRequest<T>(string assetName, Action<AssetHandle<T>>? callback) where T : class
    {
        AssetHandle<T> handle = AddressablesManager.LoadAssetAsync(assetName, callback);
        _assetRequests.Add(handle);
        return handle;
    }

    public void CancelDialogAssetRequest(Operation? handle)
    {
        if (handle is null) return;
        handle.Release();
        _assetRequests.Remove(handle);
    }

    /// <summary>Calls back when all requests of now have ended; at once where there is none.</summary>
    public void WaitForAssetRequests(Action callback)
    {
        if (_assetRequests.Count == 0) callback();
        else AddressablesManager.WaitForAssets([.. _assetRequests], _ => callback());
    }

    /// <param name="subSection">A part of the dialog; none for the whole.</param>
    public virtual void PublishShowDialogEvent(string? subSection = null) => PublishDialogEvent("show", subSection);

    public virtual void PublishHideDialogEvent(string? subSection = null) => PublishDialogEvent("hide", subSection);

    /// <summary>Stories know it as an event of any dialog, and under each name of the class.</summary>
    private void PublishDialogEvent(string what, string? subSection)
    {
        if (GameManager.UX?.Manager is not { } manager) return;
        string suffix = string.IsNullOrEmpty(subSection) ? "" : $"_{subSection}";
        _eventParams ??= new Dictionary<string, object?>
        {
            ["dialog_name"] = SceneObject.Name, ["dialog"] = this, ["type_name"] = GetType().DeclarationName(false),
        };
        string[] names = [$"{what}_dialog{suffix}", .. UIManager.GetDialogScriptNames(GetType()).Select(name => $"{what}_{name}{suffix}")];
        manager.Publish(new NamedEvent(names, _eventParams));
    }
}
