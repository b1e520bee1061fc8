using System;

namespace CV.Core;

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
