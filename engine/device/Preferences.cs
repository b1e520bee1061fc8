using System;
using System.Collections.Generic;
using System.IO;
using System.Text.Json;
using System.Threading.Tasks;

namespace Stage.Device;

/// <summary>
/// Small values that outlive the program: floats, whole numbers and texts under a key. Used on the main thread. A change is written
/// soon after, and before the program rests or ends.
/// </summary>
public static class Preferences
{
    /// <summary>Real seconds from a change to its writing: changes come in groups.</summary>
    private const double WriteDelay = 2;

    private static PreferenceValues s_values = new();
    private static string? s_path;
    private static double? s_changedAt;
    private static Task<bool> s_writing = Task.FromResult(true);

    /// <summary>The fallback also stands in for a value of another kind.</summary>
    public static float GetFloat(string key, float fallback = 0) => s_values.Floats.GetValueOrDefault(key, fallback);

    /// <inheritdoc cref="GetFloat"/>
    public static int GetInt(string key, int fallback = 0) => s_values.Ints.GetValueOrDefault(key, fallback);

    /// <inheritdoc cref="GetFloat"/>
    public static string GetText(string key, string fallback = "") => s_values.Texts.GetValueOrDefault(key, fallback);

    public static void SetFloat(string key, float value) => Set(s_values.Floats, key, value);

    public static void SetInt(string key, int value) => Set(s_values.Ints, key, value);

    public static void SetText(string key, string value) => Set(s_values.Texts, key, value);

    public static bool Has(string key) => s_values.Has(key);

    public static void Delete(string key)
    {
        if (s_values.Remove(key)) Change();
    }

    public static void DeleteAll()
    {
        s_values = new PreferenceValues();
        Change();
    }

    /// <summary>Writes now what has changed, without holding up the frame. An error is logged, and the next writing tries again.</summary>
    public static Task Save()
    {
        bool isWritten = s_changedAt is null && (!s_writing.IsCompleted || s_writing.Result);
        if (s_path is null || isWritten) return s_writing;
        s_changedAt = null;
        return s_writing = Write(s_writing, s_path, s_values.ToJson());
    }

    /// <summary>Without a file, values last as long as the engine.</summary>
    internal static void Open(string? path)
    {
        s_values = path is null ? new PreferenceValues() : Read(path);
        (s_path, s_changedAt, s_writing) = (path, null, Task.FromResult(true));
    }

    internal static void SaveWhenDue()
    {
        if (Time.Live - s_changedAt >= WriteDelay) Save();
    }

    internal static void Close()
    {
        Save().Wait();
        Open(null);
    }

    private static PreferenceValues Read(string path)
    {
        if (Files.Read(path) is not { } content) return new PreferenceValues();
        try
        {
            return PreferenceValues.FromJson(content);
        }
        catch (JsonException error)
        {
            string kept = path + ".damaged";
            File.Move(path, kept, overwrite: true);
            Log.Error($"The preferences were damaged and start anew; the old file is kept as {kept}. {error.Message}");
            return new PreferenceValues();
        }
    }

    private static void Set<T>(Dictionary<string, T> values, string key, T value)
    {
        if (values.TryGetValue(key, out T? old) && EqualityComparer<T>.Default.Equals(old, value)) return;
        s_values.Remove(key);
        values[key] = value;
        Change();
    }

    private static void Change() => s_changedAt ??= Time.Live;

    private static async Task<bool> Write(Task previous, string path, byte[] content)
    {
        await previous.ConfigureAwait(false);
        try
        {
            await Files.WriteAsync(path, content).ConfigureAwait(false);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The preferences can't be written to {path}: {error.Message}");
            return false;
        }
    }
}
