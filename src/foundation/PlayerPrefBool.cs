using Stage.Device;

namespace CV.Engine;

/// <summary>A setting that is on or off, kept in the preferences as 1 or 0.</summary>
public sealed class PlayerPrefBool
{
    private readonly string _name;
    private bool _cachedValue;

    public PlayerPrefBool(string key, bool fallback)
    {
        _name = key;
        Get(fallback);
    }

    /// <summary>
    /// Reading asks the preferences again, where a setting that was never made is off, whatever its default. The conversion to bool keeps
    /// to the default.
    /// </summary>
    public bool Value
    {
        get => Get(false);
        set => Set(value);
    }

    public bool Get(bool fallback) => _cachedValue = Preferences.GetInt(_name, fallback ? 1 : 0) != 0;

    public void Set(bool value)
    {
        Preferences.SetInt(_name, value ? 1 : 0);
        _cachedValue = value;
    }

    public static implicit operator bool(PlayerPrefBool? setting) => setting is { _cachedValue: true };
}
