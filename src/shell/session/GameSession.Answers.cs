using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Server;
using Stage.Device;

namespace CV.Praxel;

/// <remarks>News in the server's answers beside what was asked for.</remarks>
public partial class GameSession
{
    private readonly Dictionary<string, WatchedKey> _watched = [];
    private readonly OrderedDictionary<int, WeakReference<ValueCollection>> _sharedValues = [];

    /// <summary>Gets what the server says under a key of its answers: what it has said last, and all that is to come.</summary>
    public void RegisterResponseInspector(string responseKey, Action<object?> handler)
    {
        CacheResponseData(responseKey);
        WatchedKey key = _watched[responseKey];
        if (!key.Inspectors.Contains(handler)) key.Inspectors.Add(handler);
        if (key.LastValue is { } value) handler(value);
    }

    public void UnregisterResponseInspector(string key, Action<object?> handler) => _watched.GetValueOrDefault(key)?.Inspectors.Remove(handler);

    /// <summary>Keeps what the server says under a key for inspectors that come later.</summary>
    public void CacheResponseData(string key) => _watched.TryAdd(key, new WatchedKey());

    public void DispatchToResponseInspectors(Dictionary<string, object?>? data)
    {
        foreach ((string name, object? value) in data ?? [])
        {
            if (!_watched.TryGetValue(name, out WatchedKey? key)) continue;
            key.LastValue = value;
            foreach (Action<object?> inspector in key.Inspectors.ToArray()) inspector(value);
        }
    }

    /// <summary>Takes over new values of the session, and tells scripts of them.</summary>
    public void SetSessionData(Dictionary<string, object?>? data)
    {
        if (data is not { Count: > 0 }) return;
        UpdateSharedValues(data.GetValueOrDefault("shared_values") as Dictionary<string, object?>);
        Publish(new NamedEvent("session_data_updated", "new_data", data));
    }

    public void RegisterSharedValues(int key, ValueCollection values_)
    {
        ArgumentNullException.ThrowIfNull(values_);
        _sharedValues[key] = new WeakReference<ValueCollection>(values_);
    }

    /// <summary>The simulation's shared values follow the server from now on.</summary>
    /// <param name="createOfflineActionHandler">Not used.</param>
    public void ConfigureSharedValueFacilities(Simulation sim, bool createOfflineActionHandler) =>
        sim.Context.Set("shared_value_registry", this);

    /// <summary>Loads the values of each collection that the server names. What remains in the data belongs to none.</summary>
    /// <param name="data">By the number of a collection, a stored dictionary as Base64.</param>
    public void UpdateSharedValues(Dictionary<string, object?>? data)
    {
        if (data is not { Count: > 0 }) return;
        List<ValueCollection> updated = [];
        foreach ((int key, WeakReference<ValueCollection> reference) in _sharedValues.ToArray())
        {
            string name = key.ToString(CultureInfo.InvariantCulture);
            bool isNamed = data.Remove(name, out object? stored);
            if (!reference.TryGetTarget(out ValueCollection? values)) _sharedValues.Remove(key);
            else if (isNamed)
            {
                values.LoadSerializedValues(
                    CVDeserializer.Base64DecodeAndDeserialize<Dictionary<string, object?>>(stored?.ToString(), SerializableTypes.Instance) ?? []);
                updated.Add(values);
            }
        }

        if (updated.Count > 0) Publish(new NamedEvent("shared_values_updated", "values", updated), [.. updated]);
    }

    protected virtual void OnRequestComplete(Response response, Action<Response>? callback)
    {
        LastServerVersion = response.GetResponseHeader("cv-version", LastServerVersion);
        Preferences.SetText(ServerVersionKey, LastServerVersion ?? "");
        if (response.GetResponseHeader("cv-version-reset", null) == "true") ClearServerVersionOnSessionStart = true;
        if (response.GetResponseHeader("cv-session-reset", null) == "true") IsNewSessionRequested = true;
        if (!response.IsError) DispatchToResponseInspectors(response.JSONObject);
        else if (OnSessionRequestError?.Invoke(response.ErrorMessage) == true) return;
        callback?.Invoke(response);
    }

    /// <summary>Data that come with the login are there before anything is shown: then no script has to hear of them.</summary>
    private static void Publish(Event happened, params IEventScope?[] scopes) => GameManager.UX?.Manager?.Publish(happened, scopes);

    private sealed class WatchedKey
    {
        public List<Action<object?>> Inspectors { get; } = [];

        public object? LastValue { get; set; }
    }
}
