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

    private static State Now => Engine.State.Preferences;

    /// <summary>The fallback also stands in for a value of another kind.</summary>
    public static float GetFloat(string key, float fallback = 0) => Now.Values.Floats.GetValueOrDefault(key, fallback);

    /// <inheritdoc cref="GetFloat"/>
    public static int GetInt(string key, int fallback = 0) => Now.Values.Ints.GetValueOrDefault(key, fallback);

    /// <inheritdoc cref="GetFloat"/>
    public static string GetText(string key, string fallback = "") => Now.Values.Texts.GetValueOrDefault(key, fallback);

    public static void SetFloat(string key, float value) => Set(Now.Values.Floats, key, value);

    public static void SetInt(string key, int value) => Set(Now.Values.Ints, key, value);

    public static void SetText(string key, string value) => Set(Now.Values.Texts, key, value);

    public static bool Has(string key) => Now.Values.Has(key);

    public static void Delete(string key)
    {
        if (Now.Values.Remove(key)) Change();
    }

    public static void DeleteAll()
    {
        Now.Values = new PreferenceValues();
        Change();
    }

    /// <summary>Writes now what has changed, without holding up the frame. An error is logged, and the next writing tries again.</summary>
    public static Task Save()
    {
        bool isWritten = Now.ChangedAt is null && (!Now.Writing.IsCompleted || Now.Writing.Result);
        if (Now.Path is null || isWritten) return Now.Writing;
        Now.ChangedAt = null;
        return Now.Writing = Write(Now.Writing, Now.Path, Now.Values.ToJson());
    }

    /// <summary>Without a file, values last as long as the engine.</summary>
    internal static void Open(string path) => (Now.Values, Now.Path) = (Read(path), path);

    internal static void SaveWhenDue()
    {
        if (Time.Live - Now.ChangedAt >= WriteDelay) Save();
    }

    internal static void Close() => Save().Wait();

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
        Now.Values.Remove(key);
        values[key] = value;
        Change();
    }

    private static void Change() => Now.ChangedAt ??= Time.Live;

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

    internal sealed class State
    {
        public PreferenceValues Values { get; set; } = new();

        public string? Path { get; set; }

        /// <summary>The time since which a change waits to be written.</summary>
        public double? ChangedAt { get; set; }

        public Task<bool> Writing { get; set; } = Task.FromResult(true);
    }
}
