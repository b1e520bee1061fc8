using System;
using System.Collections.Frozen;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// The preferences that are no business of stories: whoever writes or delivers one would otherwise decide which files the program writes,
/// which servers it asks, who is signed in and whether it can still be used. A new preference of the program belongs here, unless
/// players know it as a setting of what they see and hear.
/// </summary>
internal static class ProgramPreferences
{
    private const string Logins = "CVAuth";

    private static readonly FrozenSet<string> _keys = FrozenSet.Create(
        StringComparer.Ordinal,
        // Files, and what is written to them.
        "CVLogFile", "CVAssetManagerEnableLog", "CVAssetManagerEnableBundleLog", "EVENT_WRITE_FILE", "EVENT_READ_FILE",
        // Servers, and what they know this device by.
        "INSTALL_ID", "shouldAutoLogin", "DefaultAppServerVersion", "ResetServerVersion", "CVLastExceptionHash", "Notifications",
        // Every later start.
        "DisableSavingPlayerData", "TimeScale", "resolution_divisor", "LoadProtoDataTime", "PreloadAssetsTime");

    /// <summary>A store in which every key is missing, whatever is set.</summary>
    public static IPrefs Hidden { get; } = new NoPrefs();

    public static bool Owns(string key) => _keys.Contains(key) || key.StartsWith(Logins, StringComparison.Ordinal);

    private sealed class NoPrefs : IPrefs
    {
        public T? Get<T>(string key, T? fallback) => fallback;

        public void Set<T>(string key, T? value)
        {
        }

        public bool Has(string key) => false;

        public void Delete(IEnumerable<string> keys)
        {
        }

        public void DeleteAll()
        {
        }

        public bool Save(bool force) => false;
    }
}
