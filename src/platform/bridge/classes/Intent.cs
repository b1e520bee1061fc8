/*
 * Holds named numbers that callers read with GetIntExtra, and builds such a set from a battery's
 * state and level.
 */
using System;
using System.Collections.Generic;
using Stage.Platform;

namespace Stage.Bridge;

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
        // Status is set for every state; those not listed give 1.
        intent._numbers["status"] = battery.State switch
        {
            BatteryState.Charging => 2,
            BatteryState.Discharging => 3,
            BatteryState.Full => 5,
            _ => 1,
        };
        // Level and scale are set together: 0.456 becomes 46 of 100. Without a level both names
        // stay absent, and GetIntExtra returns the caller's fallback.
        if (battery.Level is { } level) (intent._numbers["level"], intent._numbers["scale"]) = ((int)MathF.Round(level * 100), 100);
        return intent;
    }
}
