using System;
using System.Collections.Generic;
using CV.Config;

namespace CV.Engine;

/// <summary>
/// Tells services, in the order in which they registered, when the program starts, pauses, gains focus, draws a frame and quits.
/// </summary>
public static class CVPluginManager
{
    private static readonly Stage.PerEngine<Services> _services = new(static () => new Services());

    /// <summary>The program's settings, as all services get them.</summary>
    public static BuildConfig? Config => _services.Known?.Config;

    public static bool HasInitialized => _services.Known is { State: not AppState.Unknown };

    public static T Register<T>() where T : ICVPlugin, new() => Register(new T());

    /// <summary>A service that comes late is brought to where the program is.</summary>
    public static T Register<T>(T plugin) where T : ICVPlugin
    {
        ArgumentNullException.ThrowIfNull(plugin);
        Services services = _services.Current;
        services.All.Add(plugin);
        if (plugin is ICVPerFrameUpdatePlugin perFrame) services.HearingFrames.Add(perFrame);
        if (plugin is ICVAppStatePlugin appState) services.HearingState.Add(appState);
        if (!HasInitialized) return plugin;
        plugin.Initialize(services.Config);
        switch (services.State)
        {
            case AppState.Activated: (plugin as ICVAppStatePlugin)?.OnActivate(); break;
            case AppState.Suspended: (plugin as ICVAppStatePlugin)?.OnSuspend(); break;
            case AppState.Shutdown: (plugin as ICVAppStatePlugin)?.OnShutdown(); break;
        }
        return plugin;
    }

    /// <summary>Derived classes don't count.</summary>
    public static T? GetPlugin<T>() where T : class, ICVPlugin => _services.Current.All.Find(static plugin => plugin.GetType() == typeof(T)) as T;

    public static void Initialize(BuildConfig? config)
    {
        if (HasInitialized) throw new InvalidOperationException("CVPluginManager already initialized");
        (_services.Current.Config, _services.Current.State) = (config, AppState.Initialized);
        for (int i = 0; i < _services.Current.All.Count; i++) _services.Current.All[i].Initialize(config);
    }

    public static void Activate() => Enter(AppState.Activated, static plugin => plugin.OnActivate());

    public static void Suspend() => Enter(AppState.Suspended, static plugin => plugin.OnSuspend());

    public static void Focus() => Enter(AppState.Focused, static plugin => plugin.OnFocused());

    public static void Unfocus() => Enter(AppState.Unfocused, static plugin => plugin.OnUnfocused());

    public static void Shutdown() => Enter(AppState.Shutdown, static plugin => plugin.OnShutdown());

    public static void Reset() => Enter(_services.Current.State, static plugin => plugin.OnReset());

    public static void Update()
    {
        for (int i = 0; i < _services.Current.HearingFrames.Count; i++) _services.Current.HearingFrames[i].OnUpdate();
    }

    /// <summary>Forgets all services, so that the program can start anew.</summary>
    public static void Cleanup() => _services.Known = null;

    public static void EDITOR_CheckInitialized()
    {
        if (!HasInitialized) throw new InvalidOperationException("CVPluginManager must be initialized first");
    }

    /// <summary>A service may end all of them while it is told.</summary>
    private static void Enter(AppState state, Action<ICVAppStatePlugin> tell)
    {
        EDITOR_CheckInitialized();
        _services.Current.State = state;
        for (int i = 0; i < _services.Current.HearingState.Count; i++) tell(_services.Current.HearingState[i]);
    }

    private sealed class Services
    {
        public readonly List<ICVPlugin> All = [];
        public readonly List<ICVAppStatePlugin> HearingState = [];
        public readonly List<ICVPerFrameUpdatePlugin> HearingFrames = [];
        public AppState State;
        public BuildConfig? Config;
    }
}

public interface ICVPlugin
{
    void Initialize(BuildConfig? config);
}

public interface ICVAppStatePlugin : ICVPlugin
{
    void OnActivate();

    void OnSuspend();

    void OnFocused();

    void OnUnfocused();

    void OnShutdown();

    void OnReset();
}

public interface ICVPerFrameUpdatePlugin : ICVPlugin
{
    void OnUpdate();
}

/// <summary>The state of the application that the services were told last.</summary>
public enum AppState
{
    Unknown,
    Initialized,
    Activated,
    Suspended,
    Focused,
    Unfocused,
    Shutdown,
}
