using System;
using System.Collections.Generic;
using System.Globalization;
using Stage;

namespace CV.Engine;

/// <summary>Takes the answers of the device's own code, which come as a callback's id, a colon and data.</summary>
public sealed class CVPluginListener : ScriptBehaviour
{
    /// <summary>The id of no callback.</summary>
    public const string NullCallbackId = "0";

    /// <summary>The device's code finds the object and its method by these names.</summary>
    public const string ListenerName = "CVPluginListener";

    public const string ListenerCallbackMethod = nameof(HandleEngineMessage);

    private static CVPluginListener? _instance;

    private readonly Dictionary<string, (Action<string> Callback, bool IsOneShot)> _callbacks = [];
    private readonly Queue<(string CallbackId, string Data)> _callbackInvocations = [];
    private long _nextCallbackId = 1;

    public static CVPluginListener Instance =>
        _instance is { IsAlive: true } listener ? listener : throw new InvalidOperationException("CVpluginListener is not initialized");

    public static void Initialize()
    {
        if (_instance is not { IsAlive: true }) _instance = Stage.Engine.Current.Scenes.Create(ListenerName).Add<CVPluginListener>();
    }

    /// <summary>The answer is the id that the device's code has to send.</summary>
    /// <param name="isOneShot">Forgets the callback after its first call.</param>
    public string RegisterCallback(Action<string>? callback, bool isOneShot)
    {
        if (callback is null) return NullCallbackId;
        string id = _nextCallbackId++.ToString(CultureInfo.InvariantCulture);
        _callbacks[id] = (callback, isOneShot);
        return id;
    }

    public void UnregisterCallback(string callbackId) => _callbacks.Remove(callbackId);

    public void HandleEngineMessage(string data)
    {
        int colon = data.IndexOf(':');
        _callbackInvocations.Enqueue(colon < 0 ? (data, "") : (data[..colon], data[(colon + 1)..]));
    }

    protected override void EachFrame()
    {
        while (_callbackInvocations.TryDequeue(out (string CallbackId, string Data) invocation))
        {
            if (!_callbacks.TryGetValue(invocation.CallbackId, out (Action<string> Callback, bool IsOneShot) registered)) continue;
            if (registered.IsOneShot) _callbacks.Remove(invocation.CallbackId);
            registered.Callback(invocation.Data);
        }
    }
}
