/*
 * Stores typed settings in the engine's preferences, with the static methods passing each call to
 * the single Instance. Get and Set branch on T: float, int and bool have direct forms, and the
 * rest travels as text, which ToText makes for Set. Both catch exceptions and log them, and Get
 * then answers with the fallback. Changes set _dirty, which Save consults before it writes.
 */
using System;
using System.Collections.Generic;
using System.IO;
using Stage;
using Stage.Device;

namespace CV.Core;

/// <summary>
/// The engine's preferences with values of any type. Numbers and texts are stored as they are, truth values as 1 and 0, enumerations
/// by name, and everything else as Base64 of its bytes. Nothing here raises an error: a setting is never worth a crash.
/// </summary>
public class CVPlayerPrefs : IPrefs
{
    private bool _dirty;

    private CVPlayerPrefs()
    {
    }

    public static IPrefs Instance { get; } = new CVPlayerPrefs();

    public static T? Get<T>(string key, T? fallback) => Instance.Get(key, fallback);

    public static void Set<T>(string key, T? value) => Instance.Set(key, value);

    public static bool Has(string key) => Instance.Has(key);

    public static void Delete(IEnumerable<string> names) => Instance.Delete(names);

    public static void DeleteAll() => Instance.DeleteAll();

    T? IPrefs.Get<T>(string key, T? fallback) where T : default
    {
        try
        {
            // The detour through object is what lets a generic T be cast to a concrete type and
            // back; the test before it makes sure that the types match.
            if (typeof(T) == typeof(float)) return (T)(object)Preferences.GetFloat(key, (float)(object)fallback!);
            if (typeof(T) == typeof(int)) return (T)(object)Preferences.GetInt(key, (int)(object)fallback!);
            // The fallback has to become 1 or 0 first, as the store knows only the number. Any
            // number but 0 reads as true.
            if (typeof(T) == typeof(bool)) return (T)(object)(Preferences.GetInt(key, (bool)(object)fallback! ? 1 : 0) != 0);
            if (typeof(T) == typeof(string)) return (T)(object)Preferences.GetText(key, (string)(object)fallback!);

            string text = Preferences.GetText(key);
            // Empty text counts as missing for the types that get this far. Strings have returned
            // above, so for them an empty text is a real value.
            if (text.Length == 0) return fallback;
            // A name that the enumeration doesn't have throws here, and the catch below turns that
            // into the fallback.
            if (typeof(T).IsEnum) return (T)Enum.Parse(typeof(T), text);
            if (fallback is not ICVSerializableValue value) return CVDeserializer.Base64DecodeAndDeserialize<T>(text, SerializableTypes.Instance);
            using var reader = new BinaryReader(new MemoryStream(Convert.FromBase64String(text)));
            // Reads into the fallback itself and returns it. For a reference type the caller's
            // object is changed, so don't pass a shared one.
            value.Deserialize(reader);
            return (T)value;
        }
        catch (Exception error)
        {
            Log.Error($"CVPlayerPrefs.Get({key}) ERROR:\n{error.GetMessages()}");
            return fallback;
        }
    }

    void IPrefs.Set<T>(string key, T? value) where T : default
    {
        try
        {
            if (typeof(T) == typeof(float)) Preferences.SetFloat(key, (float)(object)value!);
            else if (typeof(T) == typeof(int)) Preferences.SetInt(key, (int)(object)value!);
            else if (typeof(T) == typeof(bool)) Preferences.SetInt(key, (bool)(object)value! ? 1 : 0);
            else Preferences.SetText(key, ToText(value));
            // Reached only when storing succeeded, so a failed Set doesn't ask for a save.
            _dirty = true;
        }
        catch (Exception error)
        {
            Log.Error($"CVPlayerPrefs.Set({key}) ERROR:\n{error.GetMessages()}");
        }
    }

    bool IPrefs.Has(string key) => Preferences.Has(key);

    void IPrefs.Delete(IEnumerable<string> keys)
    {
        foreach (string key in keys)
        {
            // Skipping absent keys keeps a deletion without effect from marking the settings as
            // changed.
            if (!Preferences.Has(key)) continue;
            Preferences.Delete(key);
            _dirty = true;
        }
    }

    void IPrefs.DeleteAll()
    {
        Preferences.DeleteAll();
        _dirty = true;
    }

    bool IPrefs.Save(bool force)
    {
        if (!force && !_dirty) return false;
        _ = Preferences.Save();
        return true;
    }

    private static string ToText<T>(T? setting)
    {
        // A null text is stored as an empty one.
        if (typeof(T) == typeof(string)) return (string?)(object?)setting ?? "";
        if (typeof(T).IsEnum) return setting!.ToString()!;
        if (setting is not ICVSerializableValue value) return CVSerializer.SerializeAndBase64Encode(setting, SerializableUXTypes.Instance);
        var bytes = new MemoryStream();
        // Leaving the using statement flushes the writer and closes the stream;
        // MemoryStream.ToArray still works after that.
        using (var writer = new BinaryWriter(bytes, ContainerFormat.Encoding)) value.Serialize(writer);
        return Convert.ToBase64String(bytes.ToArray());
    }
}
