/*
 * Answers questions about the device by calling Android's Java classes through the bridge, and
 * asks the runtime's own garbage collector about the managed heap. Each call reads the values
 * anew; nothing is kept here. Battery questions share ReadBattery, which turns any failure into a
 * default value, while errors in the other calls reach the caller. The alert returns at once, and
 * its answer comes back later through CVPluginListener.
 */
using System;
using Stage.Bridge;

namespace CV.Engine;

/// <summary>The device's uptime, memory and other facts, and its own alert.</summary>
public static class CVNativeAppUtility
{
    private static JavaObject Activity => new JavaClass(JavaClasses.Entry).Get<JavaObject>("currentActivity")!;

    private static JavaObject Runtime => new JavaClass("java.lang.Runtime").Call<JavaObject>("getRuntime")!;

    /// <summary>Microseconds since the device started, those asleep included.</summary>
    public static long GetSystemUptime() => new JavaClass("android.os.SystemClock").Call<long>("elapsedRealtime") * 1000;

    public static long GetSystemUptimeMilliseconds() => GetSystemUptime() / 1000;

    /// <summary>In bytes, like all sizes here.</summary>
    public static int GetMonoHeapUsedSize() => unchecked((int)GC.GetTotalMemory(forceFullCollection: false));

    /// <summary>
    /// Only the lowest 32 bits are kept: 3 GiB would come out as -1073741824.
    /// </summary>
    public static int GetMonoHeapReservedSize() => unchecked((int)GC.GetGCMemoryInfo().TotalCommittedBytes);

    public static long GetUsedOSMemory()
    {
        JavaObject runtime = Runtime;
        // Covers the Java heap alone: with 64 MB claimed and 24 MB of that free, 40 MB are used.
        return runtime.Call<long>("totalMemory") - runtime.Call<long>("freeMemory");
    }

    public static long GetFreeOSMemory()
    {
        JavaObject runtime = Runtime;
        // Adds what the Java heap may still grow by: 24 MB free, 64 MB claimed and a limit of 256
        // MB give 24 + 256 - 64 = 216 MB.
        return runtime.Call<long>("freeMemory") + runtime.Call<long>("maxMemory") - runtime.Call<long>("totalMemory");
    }

    /// <summary>Known to other kinds of devices alone.</summary>
    public static long GetPhysicalFootprint() => 0;

    /// <inheritdoc cref="GetPhysicalFootprint"/>
    public static void RegisterForMemoryWarnings(Action? callback)
    {
    }

    /// <inheritdoc cref="GetPhysicalFootprint"/>
    public static void UnregisterForMemoryWarnings()
    {
    }

    /// <inheritdoc cref="GetPhysicalFootprint"/>
    public static void ConfigureLibGC()
    {
    }

    /// <inheritdoc cref="GetPhysicalFootprint"/>
    public static bool ShouldMuteSecondaryAudio() => false;

    /// <summary>A share of 1; 0 where it can't be told.</summary>
    public static float GetBatteryLevel() => ReadBattery(static intent =>
        intent.Call<int>("getIntExtra", "scale", -1) is not 0 and int scale ? intent.Call<int>("getIntExtra", "level", -1) / (float)scale : 0);

    /// <summary>
    /// The -1 that stands for a missing status ends as Unknown, like any number not listed.
    /// </summary>
    public static BatteryState GetBatteryStatus() => ReadBattery(static intent => intent.Call<int>("getIntExtra", "status", -1) switch
    {
        2 => BatteryState.Charging,
        3 or 4 => BatteryState.Discharging,
        5 => BatteryState.Full,
        _ => BatteryState.Unknown,
    });

    /// <param name="callback">Runs on the main thread once the button is pressed.</param>
    public static void ShowNativeAlert(string title, string message, string buttonText, Action? callback)
    {
        // Registered before the alert is shown, so that the id exists when the button reports back
        // with it. Without a callback the press does nothing.
        string id = CVPluginListener.Instance.RegisterCallback(_ => callback?.Invoke(), isOneShot: true);
        JavaObject activity = Activity;
        activity.Call("runOnUiThread", () => activity.Call(
            "showAlert", title, message, buttonText, CVPluginListener.ListenerName, CVPluginListener.ListenerCallbackMethod, id));
    }

    private static T? ReadBattery<T>(Func<JavaObject, T> read)
    {
        try
        {
            var filter = new JavaObject("android.content.IntentFilter", "android.intent.action.BATTERY_CHANGED");
            // With null for the receiver, Android registers nothing and just hands back the last
            // battery broadcast, so there is nothing to unregister.
            return read(Activity.Call<JavaObject>("registerReceiver", null, filter)!);
        }
        catch (Exception)
        {
            // Gives 0 for the level and Unknown for the status.
            return default;
        }
    }
}

public enum BatteryState
{
    /// <summary>
    /// Must keep the value 0, which ReadBattery returns when it fails.
    /// </summary>
    Unknown,
    Discharging,
    Charging,
    Full,
}
