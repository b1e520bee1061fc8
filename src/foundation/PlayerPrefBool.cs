using Stage.Device;

namespace CV.Engine;

/// <summary>A setting that is on or off, kept in the preferences as 1 or 0.</summary>
public sealed class PlayerPrefBool
{
    private readonly string _name;
    private bool _cachedValue;

    public PlayerPrefBool(string key_, bool default_)
    {
        _name = key_;
        Get(default_);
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

    public bool Get(bool default_) => _cachedValue = Preferences.GetInt(_name, default_ ? 1 : 0) != 0;

    public void Set(bool value_)
    {
        Preferences.SetInt(_name, value_ ? 1 : 0);
        _cachedValue = value_;
    }

    public static implicit operator bool(PlayerPrefBool? setting_) => setting_ is { _cachedValue: true };
}
