/*
 * Carries the action that Activity.RegisterReceiver compares with Intent.BatteryChanged.
 */
namespace Stage.Bridge;

internal sealed record IntentFilter(string Action);
