using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Hub.Core.ActionPaths.Config;
using CV.Hub.Core.ActionPaths.Handlers;
using CV.Hub.Core.Util;

namespace CV.Hub.Core.ActionPaths;

/// <summary>Runs action paths: it finds them in the hub's tree, and hands them to those who know their type.</summary>
public sealed class ActionPathManager : IActionPathHandler
{
    private static readonly PerHub<ActionPathManager> _instance = new(static () => new ActionPathManager(), static old => old.ClearHandlers());

    private readonly OrderedDictionary<ActionPathType, List<IActionPathHandler>> _handlersByType = [];
    private ActionPathConfig? _config;

    private ActionPathManager()
    {
    }

    /// <summary>Made at its first use. It runs nothing before <see cref="Initialize"/>.</summary>
    public static ActionPathManager Instance => _instance.Current;

    public IReadOnlyList<ActionPathType> ActionPathTypesHandled { get; } = Enum.GetValues<ActionPathType>();

    public bool IsInitialized { get; private set; }

    /// <summary>For a reset of the hub: the next use makes a new one.</summary>
    public static void Cleanup() => _instance.End();

    /// <summary>Once.</summary>
    /// <param name="initParams">The tree of paths, where events go, further handlers, and extensions of handlers.</param>
    public void Initialize(params IReadOnlyList<object?> initParams)
    {
        if (IsInitialized) return;
        // An earlier try that failed may have left handlers.
        ClearHandlers();
        foreach (IActionPathHandler handler in (IActionPathHandler[])
            [new NavigateFlowHandler(), new NavigateRelativeHandler(), new NavigatePlayEpisodeHandler(), new EpisodeHandler(), new DefaultHandler()])
            RegisterHandler(handler);
        List<object?> handlerParams = [];
        List<IExtensionHandler> extensions = [];
        foreach (object? value in initParams)
        {
            switch (value)
            {
                case IEventDispatcher: handlerParams.Add(value); break;
                case ActionPathConfig config: _config = config; break;
                case IActionPathHandler handler: RegisterHandler(handler); break;
                case IExtensionHandler extension: extensions.Add(extension); break;
            }
        }

        foreach (IActionPathHandler handler in AllHandlers()) handler.Initialize(handlerParams);
        extensions.ForEach(RegisterExtensionHandler);
        IsInitialized = true;
    }

    /// <summary>An episode that comes or goes takes its time: nothing may lead elsewhere meanwhile.</summary>
    /// <param name="data">The subjects of the path, such as an entry of the catalog.</param>
    public void HandleActionPath(string? inputActionPath, params IReadOnlyList<object?>? data)
    {
        if (!IsInitialized)
        {
            HubDebug.LogWarning("Not initialized.");
            return;
        }

        if (EpisodeFlowStateHelper.IsUnderWay)
        {
            HubDebug.Log($"An episode is loading or unloading, ignoring {inputActionPath}.");
            return;
        }

        HubDebug.Log($"HandleActionPath {inputActionPath}");
        if (_config?.FindEntry(inputActionPath) is { DelegateInfo: { } info } entry) info.InvokeDelegate(entry, data ?? []);
    }

    /// <summary>Asks those who know the type, until one has done it.</summary>
    public bool Handler(string actionIdentifier, ActionPathType actionPathType, object? primaryValue, IReadOnlyList<object?> data) =>
        IsInitialized && _handlersByType.TryGetValue(actionPathType, out List<IActionPathHandler>? handlers)
        && handlers.Exists(handler => handler.Handler(actionIdentifier, actionPathType, primaryValue, data));

    public void RegisterHandler(IActionPathHandler handler)
    {
        foreach (ActionPathType type in handler.ActionPathTypesHandled)
        {
            if (!_handlersByType.TryGetValue(type, out List<IActionPathHandler>? handlers)) _handlersByType.Add(type, handlers = []);
            handlers.Add(handler);
        }
    }

    public void RegisterExtensionHandler(IExtensionHandler extensionHandler)
    {
        foreach (IActionPathHandlerExtension handler in AllHandlers().OfType<IActionPathHandlerExtension>())
            handler.RegisterExtensionHandler(extensionHandler);
    }

    public void ClearHandlers() => _handlersByType.Clear();

    private IEnumerable<IActionPathHandler> AllHandlers() => _handlersByType.Values.SelectMany(static handlers => handlers);
}
