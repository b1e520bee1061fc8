using System;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Ivra;
using CV.Praxel;
using CV.UI;

namespace CV.Hub.App;

/// <summary>The root of what a session of the hub shows. It runs the stories, and keeps what is saved of them.</summary>
public partial class HubUX : GameUX
{
    private FileErrorManager? _fileErrorManager;

    public override void BindToSession(GameSession session_)
    {
        base.BindToSession(session_);
        Manager.AddSubscription(this, HubScopedSubscription.Instance);
        Manager.AddSubscription(this, new TypedSubscription(typeof(SaveLoadConflictResolutionEvent)));
        if (string.IsNullOrEmpty(session_.AccessToken)) session_.UpdateAccessToken(CVOrmelleManager.SDKState?.CurrentProfile?.ormelleAccessToken);
        _lastWork = Stage.Engine.Running?.AddLastWork(SaveWhatIsAhead);
    }

    public override void OnEvent(IEventScope?[] scopes, Event happened)
    {
        base.OnEvent(scopes, happened);
        if (Session is not { } session) return;
        switch (happened)
        {
            case CVOrmelleSDKStateChangeEvent change:
                session.UpdateAccessToken(change.AccessToken);
                break;
            case CVOrmelleInvalidateAccessTokenEvent:
                session.UpdateAccessToken(null);
                break;
            case SaveLoadConflictResolutionEvent { Key: { } key, KeptLocal: false }:
                // The player has kept the other copy: the simulations in memory are out of date.
                if (_states?.IsOf(PlayerId, key) == true) _ = _states.ReadAnew();
                break;
            case HubFlowStateEnterEvent:
                _ = SaveWhatIsAhead();
                break;
        }
    }

    public override void Reset()
    {
        base.Reset();
        _lastWork?.Dispose();
        _states?.Leave();
        _states = null;
        _fileErrorManager?.Dispose();
        _fileErrorManager = null;
    }

    /// <summary>Has the player told of saves that fail, and asked about those that there are twice.</summary>
    public void CheckErrorManager() => _fileErrorManager ??= new FileErrorManager(Manager);

    protected override void InitializeContext()
    {
        base.InitializeContext();
        RootContext!.SetNamedEffect("save_game", SaveInBackground).SetFunction("get_uri", HubSession.GetURI);
    }

    protected override void LeaveBreadcrumb(string? message) => HubDebug.Breadcrumb(message);

    /// <summary>Saves the game for a story, which plays on meanwhile.</summary>
    private async void SaveInBackground()
    {
        try
        {
            await SaveGame();
        }
        catch (Exception error)
        {
            HubDebug.LogError(error.ToString(), true);
        }
    }
}
