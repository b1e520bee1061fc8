/*
 * Keeps the list of log files in one preference text, as entries of a path and its options.
 * SetLogPreference and RemoveLogPreference read the whole list, change one entry and store it all
 * again, so an entry that GetPrefs can't read is gone after the next change. Initialize goes
 * through the same list to start the files.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using Stage;
using Stage.Device;

namespace CV.Engine;

/// <summary>Which files are written, as the player's machine remembers it. Changes count from the next start.</summary>
public static partial class LogToFile
{
    /// <param name="path">Relative to the folder that the log starts with.</param>
    public static void SetLogPreference(string path, Options options)
    {
        OrderedDictionary<string, Options> files = GetPrefs();
        files[path] = options;
        SetPrefs(files);
    }

    public static void RemoveLogPreference(string path)
    {
        OrderedDictionary<string, Options> files = GetPrefs();
        files.Remove(path);
        SetPrefs(files);
    }

    /// <summary>Entries that can't be read are left out.</summary>
    public static OrderedDictionary<string, Options> GetPrefs()
    {
        var files = new OrderedDictionary<string, Options>();
        string stored = Preferences.GetText(PLAYER_PREFS_KEY);
        if (stored.Length == 0) return files;
        foreach (string entry in stored.Split(';'))
        {
            int colon = entry.IndexOf(':');
            var options = Options.Default;
            // An entry without a colon is a bare path and keeps Default: "run.log" means
            // "run.log:Default". An empty path, or options that Enum.TryParse rejects, only brings
            // a warning.
            if (entry.Length == 0 || colon == 0 || colon > 0 && !Enum.TryParse(entry[(colon + 1)..], out options))
                Log.Warning($"'{entry}' in the preference {PLAYER_PREFS_KEY} names no log file.");
            else
                files[colon < 0 ? entry : entry[..colon]] = options;
        }
        return files;
    }

    public static void SetPrefs(OrderedDictionary<string, Options>? files)
    {
        if (files is not { Count: > 0 }) Preferences.Delete(PLAYER_PREFS_KEY);
        else Preferences.SetText(PLAYER_PREFS_KEY, GetPrefsString(files));
    }

    /// <summary>
    /// Combined flags become names with commas, which Enum.TryParse reads back:
    /// "errors.log:LevelError,LogStackTraceForAssert". A path must hold neither ";" nor ":", since
    /// GetPrefs splits there.
    /// </summary>
    public static string GetPrefsString(OrderedDictionary<string, Options> files) =>
        string.Join(';', files.Select(static file => $"{file.Key}:{file.Value.ToString().Replace(" ", "")}"));
}
