namespace Stage.Platform;

/// <summary>How the machine is powered. The level is a share of 1; a machine without a battery has none.</summary>
public readonly record struct Battery(BatteryState State, float? Level);

public enum BatteryState
{
    /// <summary>The state can't be told, or there is no battery.</summary>
    Unknown,
    Discharging,
    Charging,
    Full,
}
