using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>Settings of this device, each under a key.</summary>
public interface IPrefs
{
    /// <summary>The default stands in for what is missing or can't be read.</summary>
    T? Get<T>(string key, T? default_);

    void Set<T>(string key, T? value_);

    bool Has(string key);

    void Delete(IEnumerable<string> keys_);

    /// <summary>Deletes everything, also what other parts of the program have stored.</summary>
    void DeleteAll();

    /// <summary>Writes what has changed; without a change only when forced. Tells whether it did.</summary>
    bool Save(bool force_);
}

public static class PrefsExtensions
{
    /// <summary>Binds a key to a value. The callback doesn't hear of the first reading.</summary>
    public static PrefValue<T> Value<T>(this IPrefs prefs_, string key, T? default_, Action<T?>? onChange_ = null)
    {
        var value = new PrefValue<T>(prefs_, key, default_);
        value.OnChange += onChange_;
        return value;
    }

    public static void Modify<T>(this IPrefs prefs_, string key, Func<T?, T?> modify_) =>
        prefs_.Set(key, modify_(prefs_.Get<T>(key, default)));

    public static void Delete(this IPrefs prefs_, params string[] keys_) => prefs_.Delete(keys_);
}
