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

    public static T? Get<T>(string key, T? default_) => Instance.Get(key, default_);

    public static void Set<T>(string key, T? value_) => Instance.Set(key, value_);

    public static bool Has(string key) => Instance.Has(key);

    public static void Delete(IEnumerable<string> names_) => Instance.Delete(names_);

    public static void DeleteAll() => Instance.DeleteAll();

    T? IPrefs.Get<T>(string key, T? default_) where T : default
    {
        try
        {
            if (typeof(T) == typeof(float)) return (T)(object)Preferences.GetFloat(key, (float)(object)default_!);
            if (typeof(T) == typeof(int)) return (T)(object)Preferences.GetInt(key, (int)(object)default_!);
            if (typeof(T) == typeof(bool)) return (T)(object)(Preferences.GetInt(key, (bool)(object)default_! ? 1 : 0) != 0);
            if (typeof(T) == typeof(string)) return (T)(object)Preferences.GetText(key, (string)(object)default_!);

            string text = Preferences.GetText(key);
            if (text.Length == 0) return default_;
            if (typeof(T).IsEnum) return (T)Enum.Parse(typeof(T), text);
            if (default_ is not ICVSerializableValue value) return CVDeserializer.Base64DecodeAndDeserialize<T>(text, SerializableTypes.Instance);
            using var reader = new BinaryReader(new MemoryStream(Convert.FromBase64String(text)));
            value.Deserialize(reader);
            return (T)value;
        }
        catch (Exception error)
        {
            Log.Error($"CVPlayerPrefs.Get({key}) ERROR:\n{error.GetMessages()}");
            return default_;
        }
    }

    void IPrefs.Set<T>(string key, T? value_) where T : default
    {
        try
        {
            if (typeof(T) == typeof(float)) Preferences.SetFloat(key, (float)(object)value_!);
            else if (typeof(T) == typeof(int)) Preferences.SetInt(key, (int)(object)value_!);
            else if (typeof(T) == typeof(bool)) Preferences.SetInt(key, (bool)(object)value_! ? 1 : 0);
            else Preferences.SetText(key, ToText(value_));
            _dirty = true;
        }
        catch (Exception error)
        {
            Log.Error($"CVPlayerPrefs.Set({key}) ERROR:\n{error.GetMessages()}");
        }
    }

    bool IPrefs.Has(string key) => Preferences.Has(key);

    void IPrefs.Delete(IEnumerable<string> keys_)
    {
        foreach (string key in keys_)
        {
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

    bool IPrefs.Save(bool force_)
    {
        if (!force_ && !_dirty) return false;
        _ = Preferences.Save();
        return true;
    }

    private static string ToText<T>(T? value_)
    {
        if (typeof(T) == typeof(string)) return (string?)(object?)value_ ?? "";
        if (typeof(T).IsEnum) return value_!.ToString()!;
        if (value_ is not ICVSerializableValue value) return CVSerializer.SerializeAndBase64Encode(value_, SerializableUXTypes.Instance);
        var bytes = new MemoryStream();
        using (var writer = new BinaryWriter(bytes, ContainerFormat.Encoding)) value.Serialize(writer);
        return Convert.ToBase64String(bytes.ToArray());
    }
}
