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

    /// <param name="token_">Ends the subscription earlier.</param>
    public void Subscribe(string name_, Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) =>
        Subscribe(name_, null, handler_, token_);

    public void Subscribe(string name_, Action handler_, CallbackToken? token_ = null) => Subscribe(name_, null, handler_, token_);

    public void Subscribe(IEventScope scope_, Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) =>
        Subscribe(null, scope_, handler_, token_);

    public void Subscribe(IEventScope scope_, Action handler_, CallbackToken? token_ = null) => Subscribe(null, scope_, handler_, token_);

    /// <summary>Without a name it hears all of the scope, without a scope that name everywhere.</summary>
    public void Subscribe(string? name_, IEventScope? scope_, Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null)
    {
        UXManager manager = GameManager.UX?.Manager ?? throw new InvalidOperationException($"{Name} can't hear events: no session runs.");
        EventAction subscription = new EventAction(manager, handler_).Subscribe(name_, scope_);
        _subscriptions.Add(subscription);
        token_?.OnInvoke(() =>
        {
            _subscriptions.Remove(subscription);
            subscription.Unsubscribe();
        });
    }

    public void Subscribe(string? name_, IEventScope? scope_, Action handler_, CallbackToken? token_ = null) =>
        Subscribe(name_, scope_, (_, _) => handler_(), token_);

    public void Subscribe(Action<IEventScope?[], Event> handler_, CallbackToken? token_ = null) => Subscribe(null, null, handler_, token_);

    public void Subscribe(Action handler_, CallbackToken? token_ = null) => Subscribe(null, null, handler_, token_);

    public void UnsubscribeAll()
    {
        foreach (EventAction subscription in _subscriptions) subscription.Unsubscribe();
        _subscriptions.Clear();
    }

    /// <summary>Loads an asset for the dialog. <see cref="Cleanup"/> gives it back.</summary>
    public AssetHandle<T> DialogAssetRequest<T>(string assetName_, Action<AssetHandle<T>>? callback_) where T : class
    {
        AssetHandle<T> handle = AddressablesManager.LoadAssetAsync(assetName_, callback_);
        _assetRequests.Add(handle);
        return handle;
    }

    public void CancelDialogAssetRequest(Operation? handle_)
    {
        if (handle_ is null) return;
        handle_.Release();
        _assetRequests.Remove(handle_);
    }

    /// <summary>Calls back when all requests of now have ended; at once where there is none.</summary>
    public void WaitForAssetRequests(Action callback_)
    {
        if (_assetRequests.Count == 0) callback_();
        else AddressablesManager.WaitForAssets([.. _assetRequests], _ => callback_());
    }

    /// <param name="subSection_">A part of the dialog; none for the whole.</param>
    public virtual void PublishShowDialogEvent(string? subSection_ = null) => PublishDialogEvent("show", subSection_);

    public virtual void PublishHideDialogEvent(string? subSection_ = null) => PublishDialogEvent("hide", subSection_);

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
