using System;
using System.Collections.Immutable;
using Stage.Platform;

namespace Stage.Bridge;

/// <summary>The program as the device sees it.</summary>
internal sealed class Activity
{
    private readonly IPlatform _platform;
    private ImmutableList<JavaObject> _linkHandlers = [];

    public Activity(Engine engine)
    {
        _platform = engine.Platform;
        engine.LinkOpened += link =>
            _linkHandlers.ForEach(handler => Guarded.Run(() => handler.Call("onHandleIntent", link)));
    }

    public Activity GetApplicationContext() => this;

    /// <summary>Every handler hears of every address that is opened.</summary>
    public void RegisterIntentCallbackHandler(JavaObject handler) =>
        ImmutableInterlocked.Update(ref _linkHandlers, static (handlers, added) => handlers.Add(added), handler);

    /// <summary>Null for what this device doesn't have.</summary>
    public object? GetSystemService(string name) => name == "vibrator" ? new Vibrator() : null;

    /// <summary>Nobody needs to receive anything: the state that the system last told of is there at once.</summary>
    public Intent? RegisterReceiver(JavaObject? receiver, IntentFilter filter) =>
        filter.Action == Intent.BatteryChanged ? Intent.OfBattery(_platform.Battery) : null;

    public void RunOnUiThread(Action task) => MainThread.Post(task);

    /// <summary>When the button is pressed, the answer is sent to a scene object.</summary>
    public void ShowAlert(string title, string message, string button, string objectName, string method, string answer) =>
        _platform.ShowAlert(title, message, button, () => Messages.Post(objectName, method, answer));
}
