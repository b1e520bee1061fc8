using System;
using System.Collections.Generic;
using CV.Config;

namespace CV.Engine;

/// <summary>
/// Tells services, in the order in which they registered, when the program starts, pauses, gains focus, draws a frame and quits.
/// </summary>
public static class CVPluginManager
{
    private static readonly List<ICVPlugin> _plugins = [];
    private static readonly List<ICVAppStatePlugin> _appStatePlugins = [];
    private static readonly List<ICVPerFrameUpdatePlugin> _perFrameUpdatePlugins = [];
    private static AppState _appState;
    private static BuildConfig? _config;

    /// <summary>The program's settings, as all services get them.</summary>
    public static BuildConfig? Config => _config;

    public static bool HasInitialized => _appState != AppState.Unknown;

    public static T Register<T>() where T : ICVPlugin, new() => Register(new T());

    /// <summary>A service that comes late is brought to where the program is.</summary>
    public static T Register<T>(T plugin) where T : ICVPlugin
    {
        ArgumentNullException.ThrowIfNull(plugin);
        LetGoWithEngine();
        _plugins.Add(plugin);
        if (plugin is ICVPerFrameUpdatePlugin perFrame) _perFrameUpdatePlugins.Add(perFrame);
        if (plugin is ICVAppStatePlugin appState) _appStatePlugins.Add(appState);
        if (!HasInitialized) return plugin;
        plugin.Initialize(_config);
        switch (_appState)
        {
            case AppState.Activated: (plugin as ICVAppStatePlugin)?.OnActivate(); break;
            case AppState.Suspended: (plugin as ICVAppStatePlugin)?.OnSuspend(); break;
            case AppState.Shutdown: (plugin as ICVAppStatePlugin)?.OnShutdown(); break;
        }
        return plugin;
    }

    /// <summary>Derived classes don't count.</summary>
    public static T? GetPlugin<T>() where T : class, ICVPlugin => _plugins.Find(static plugin => plugin.GetType() == typeof(T)) as T;

    public static void Initialize(BuildConfig? config)
    {
        if (HasInitialized) throw new InvalidOperationException("CVPluginManager already initialized");
        LetGoWithEngine();
        (_config, _appState) = (config, AppState.Initialized);
        for (int i = 0; i < _plugins.Count; i++) _plugins[i].Initialize(config);
    }

    public static void Activate() => Enter(AppState.Activated, static plugin => plugin.OnActivate());

    public static void Suspend() => Enter(AppState.Suspended, static plugin => plugin.OnSuspend());

    public static void Focus() => Enter(AppState.Focused, static plugin => plugin.OnFocused());

    public static void Unfocus() => Enter(AppState.Unfocused, static plugin => plugin.OnUnfocused());

    public static void Shutdown() => Enter(AppState.Shutdown, static plugin => plugin.OnShutdown());

    public static void Reset() => Enter(_appState, static plugin => plugin.OnReset());

    public static void Update()
    {
        for (int i = 0; i < _perFrameUpdatePlugins.Count; i++) _perFrameUpdatePlugins[i].OnUpdate();
    }

    /// <summary>Forgets all services, so that the program can start anew.</summary>
    public static void Cleanup()
    {
        _plugins.Clear();
        _appStatePlugins.Clear();
        _perFrameUpdatePlugins.Clear();
        (_config, _appState) = (null, AppState.Unknown);
    }

    public static void EDITOR_CheckInitialized()
    {
        if (!HasInitialized) throw new InvalidOperationException("CVPluginManager must be initialized first");
    }

    /// <summary>A service may end all of them while it is told.</summary>
    private static void Enter(AppState state, Action<ICVAppStatePlugin> tell)
    {
        EDITOR_CheckInitialized();
        _appState = state;
        for (int i = 0; i < _appStatePlugins.Count; i++) tell(_appStatePlugins[i]);
    }

    private static void LetGoWithEngine()
    {
        if (Stage.Engine.Running is not { } engine) return;
        engine.Disposing -= Cleanup;
        engine.Disposing += Cleanup;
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

/// <summary>What the services were told last.</summary>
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
