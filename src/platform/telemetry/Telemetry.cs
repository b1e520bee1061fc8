using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.CollectionPool;
using CV.Praxel.Data;

namespace CV.Praxel;

/// <summary>
/// Publishes analytics events to all providers that want their scope. Without a provider they are dropped. Main thread only.
/// </summary>
public static class Telemetry
{
    private static readonly List<ICVTelemetryProvider> _providers = [];
    private static readonly Dictionary<string, object?> _commonParameters = [];

    /// <summary>The facts about the hub that events carry; set once the hub is there.</summary>
    public static IHubFacts? Hub { get; set; }

    public static bool Ready => _providers.Count > 0;

    /// <summary>An empty dictionary for an event. Publishing it as pooled gives it back.</summary>
    public static Dictionary<string, object?> RequestDictionary() => DictionaryPool<string, object?>.Get();

    /// <summary>The parameter is told with every later event.</summary>
    public static void SaveCommonParameter(string key, object? value) => _commonParameters[key] = value;

    /// <summary>Of several providers for one scope, the first counts.</summary>
    public static void AddTelemetryProvider(ICVTelemetryProvider provider)
    {
        if (HasRelevantScope(provider.Scope)) return;
        _providers.Add(provider);
        if (Stage.Engine.Running is not { } engine) return;
        engine.Disposing -= Forget;
        engine.Disposing += Forget;
    }

    /// <param name="pairs">Names and values by turns. The values of a repeated name become a list.</param>
    public static void Publish(string? eventName, TelemetryScope scope, params object?[] pairs) =>
        Publish(eventName, RequestDictionary().AddFromObjectArray(pairs), dictionaryIsPooled: true, scope);

    public static void Publish(string? eventName, Dictionary<string, object?>? dictionary, bool dictionaryIsPooled, TelemetryScope scope) =>
        Publish(eventName, dictionary, dictionaryIsPooled, scope, immediately: false);

    /// <summary>Sends what the providers hold, too.</summary>
    public static void PublishImmediately(
        string? eventName, Dictionary<string, object?>? dictionary, bool dictionaryIsPooled, TelemetryScope scope) =>
        Publish(eventName, dictionary, dictionaryIsPooled, scope, immediately: true);

    public static void PublishCachedEvents() => _providers.ForEach(static provider => provider.PublishCachedEvents());

    public static void ResetEventSequenceCounts() => _providers.ForEach(static provider => provider.ResetEventSequenceCount());

    public static void ApplicationStateChange(bool isPaused)
    {
        foreach (ICVTelemetryProvider provider in _providers) provider.PauseSession(isPaused);
    }

    public static bool HasRelevantScope(TelemetryScope scope)
    {
        foreach (ICVTelemetryProvider provider in _providers)
        {
            if (provider.ScopeMatches(scope)) return true;
        }
        return false;
    }

    public static void ShutdownProviders() => _providers.ForEach(static provider => provider.Shutdown());

    public static void Cleanup()
    {
        ShutdownProviders();
        _providers.Clear();
        _commonParameters.Clear();
    }

    private static void Publish(
        string? eventName, Dictionary<string, object?>? dictionary, bool dictionaryIsPooled, TelemetryScope scope, bool immediately)
    {
        try
        {
            if (string.IsNullOrEmpty(eventName)) return;
            foreach (ICVTelemetryProvider provider in _providers)
            {
                if (!provider.ScopeMatches(scope)) continue;
                if (immediately) provider.PublishImmediately(eventName, dictionary, _commonParameters);
                else provider.Publish(eventName, dictionary, _commonParameters);
            }
        }
        finally
        {
            if (dictionaryIsPooled) DictionaryPool.Return(dictionary);
        }
    }

    private static void Forget()
    {
        Cleanup();
        Hub = null;
    }
}

/// <summary>Takes events for one kind of analytics.</summary>
public interface ICVTelemetryProvider
{
    TelemetryScope Scope { get; }

    void StartSession(string? newPlayerId);

    void StopSession();

    void PauseSession(bool isPaused);

    /// <summary>The dictionaries belong to the caller and change afterwards.</summary>
    void Publish(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters);

    /// <inheritdoc cref="Publish"/>
    void PublishImmediately(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters);

    /// <summary>Sends what is stored.</summary>
    void PublishCachedEvents();

    void ResetEventSequenceCount();

    void Shutdown();

    /// <summary>Whether events published with that scope are for this provider.</summary>
    bool ScopeMatches(TelemetryScope scope);
}
