using System;
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Runtime.CompilerServices;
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

    /// <summary>The receiver isn't called: the state that the system last told of is there at once.</summary>
    public Intent? RegisterReceiver(JavaObject? receiver, IntentFilter filter) =>
        filter.Action == Intent.BatteryChanged ? Intent.OfBattery(_platform.Battery) : null;

    public void RunOnUiThread(Action task) => MainThread.Post(task);

    /// <summary>The answer is sent to a scene object. The message goes with that one: nobody waits for it any more.</summary>
    public void ShowAlert(string title, string message, string button, string objectName, string method, string answer)
    {
        Alert alert = Alert.Show(title, message, button, () => Messages.Post(objectName, method, answer));
        if (Engine.Current.Scenes.Find(objectName) is { } listener) listener.Destroyed += alert.Answer;
    }
}

/// <summary>The device's entry class: its current activity leads to all other objects.</summary>
internal static class EntryClass
{
    private static readonly ConditionalWeakTable<Engine, Activity> _activities = [];

    public static Activity CurrentActivity => _activities.GetValue(Engine.Current, static engine => new Activity(engine));
}

/// <summary>News of the system with whole numbers under names.</summary>
internal sealed class Intent
{
    public const string BatteryChanged = "android.intent.action.BATTERY_CHANGED";

    private readonly Dictionary<string, int> _numbers = [];

    public int GetIntExtra(string name, int fallback) => _numbers.GetValueOrDefault(name, fallback);

    /// <summary>Without a battery there is no level.</summary>
    public static Intent OfBattery(Battery battery)
    {
        var intent = new Intent();
        intent._numbers["status"] = battery.State switch
        {
            BatteryState.Charging => 2,
            BatteryState.Discharging => 3,
            BatteryState.Full => 5,
            _ => 1,
        };
        if (battery.Level is { } level) (intent._numbers["level"], intent._numbers["scale"]) = ((int)MathF.Round(level * 100), 100);
        return intent;
    }
}

internal sealed record IntentFilter(string Action);
