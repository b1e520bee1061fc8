namespace Stage.Platform;

public enum BatteryState
{
    /// <summary>Also without a battery.</summary>
    Unknown,
    Discharging,
    Charging,
    Full,
}
