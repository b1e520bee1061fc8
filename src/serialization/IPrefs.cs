using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Settings of this device, each under a key.</summary>
public interface IPrefs
{
    /// <summary>The default stands in for what is missing or can't be read.</summary>
    T? Get<T>(string key, T? fallback);

    void Set<T>(string key, T? value);

    bool Has(string key);

    void Delete(IEnumerable<string> keys);

    /// <summary>Deletes everything, also what other parts of the program have stored.</summary>
    void DeleteAll();

    /// <summary>Writes what has changed; without a change only when forced. Tells whether it did.</summary>
    bool Save(bool force);
}

public static class PrefsExtensions
{
    /// <summary>Binds a key to a value. The callback doesn't hear of the first reading.</summary>
    public static PrefValue<T> Value<T>(this IPrefs prefs, string key, T? fallback, Action<T?>? onChange = null)
    {
        var value = new PrefValue<T>(prefs, key, fallback);
        value.OnChange += onChange;
        return value;
    }

    public static void Modify<T>(this IPrefs prefs, string key, Func<T?, T?> modify) =>
        prefs.Set(key, modify(prefs.Get<T>(key, default)));

    public static void Delete(this IPrefs prefs, params string[] keys) => prefs.Delete(keys);
}
