using System;
using CV.Core;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage;

namespace CV.Hub.Core;

/// <summary>A lasting service of the hub. It hears all events of the hub.</summary>
public abstract class Manager : IEventHandler
{
    public ManagerTypes ManagerType { get; protected init; }

    public bool Initialized { get; protected set; }

    /// <summary>The session's events; null without a session.</summary>
    protected static IEventDispatcher? Events => GameManager.UX?.Manager;

    /// <param name="onInitialized">Called once, perhaps frames later.</param>
    public abstract void Initialize(Action<bool>? onInitialized);

    public abstract void Cleanup();

    public abstract void OnEvent(IEventScope?[] scopes, Event happened);

    public void Deinitialize(Action<bool>? onDeinitialized)
    {
        DeregisterSubscriptionHandler();
        Initialized = false;
        onDeinitialized?.Invoke(false);
    }

    protected void RegisterSubscriptionHandler() => Events?.AddSubscription(this, HubScopedSubscription.Instance);

    protected virtual void DeregisterSubscriptionHandler() => Events?.RemoveHandler(this);

    /// <summary>Tells the whole hub.</summary>
    protected void Publish(NamedEvent namedEvent)
    {
        if (Events is { } events) events.Publish(namedEvent, HubEventScope.Instance);
        else ManagerLog($"HubManager UX wasn't available to Publish event: {namedEvent.GetType()}", LogKind.Error);
    }

    protected void ManagerLog(string text, LogKind logType = LogKind.Log)
    {
        text = $"[{ManagerType}Manager]: {text}";
        if (logType == LogKind.Error) HubDebug.LogError(text, true);
        else if (logType == LogKind.Warning) HubDebug.LogWarning(text);
        else HubDebug.Log(text);
    }
}

/// <summary>A manager that others reach by its class.</summary>
public abstract class Manager<T> : Manager where T : Manager<T>
{
    private static readonly PerEngine<T> _instance = new();

    /// <summary>Null before the hub has started, and after a reset.</summary>
    public static T? Instance { get => _instance.Known; private set => _instance.Known = value; }

    public override void Initialize(Action<bool>? onInitialized)
    {
        // Of two managers neither could be trusted.
        Instance = Instance is null || Instance == this ? (T)this : null;
        RegisterSubscriptionHandler();
    }

    public override void Cleanup()
    {
        DeregisterSubscriptionHandler();
        Instance = null;
    }
}

public enum ManagerTypes
{
    None = 0,
    Localization = 1,
    Profile = 2,
    PlayerLevel = 3,
    Storage = 4,
    Player = 5,
    Message = 6,
    Login = 7,
}
