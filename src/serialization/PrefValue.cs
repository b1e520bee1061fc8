using System;
using System.Collections.Generic;
using CV.Ivra;

namespace CV.Core;

/// <summary>A setting that can be handed around as a value.</summary>
public interface IPrefValue : IValue, IDelayedRemovable
{
    IPrefs Prefs { get; }

    string Key { get; }

    /// <summary>Forgets what is stored and goes back to the default.</summary>
    void Reset();
}

/// <summary>
/// A preference that is read once and written at every change. What others write under its key it doesn't see. Its callback is held
/// strongly.
/// </summary>
public class PrefValue<T>(IPrefs prefs, string key, T? fallback) : IValue<T?>, IPrefValue
{
    private T? _value = prefs.Get(key, fallback);

    public Action<T?>? OnChange;

    public virtual IPrefs Prefs { get; } = prefs;

    public virtual string Key { get; } = key;

    public static implicit operator T?(PrefValue<T> value) => value._value;

    public virtual T? Get() => _value;

    object? IGettable.Get() => _value;

    public virtual void Set(T? value)
    {
        if (EqualityComparer<T?>.Default.Equals(_value, value)) return;
        _value = value;
        Prefs.Set(Key, value);
        OnChange?.Invoke(value);
    }

    void ISettable.Set(object? value) => Set(ScriptConvert.Convert<T>(value));

    public virtual void Reset()
    {
        Prefs.Delete([Key]);
        if (EqualityComparer<T?>.Default.Equals(_value, fallback)) return;
        _value = fallback;
        OnChange?.Invoke(_value);
    }

    /// <summary>Deletes what is stored, at once whatever the time and delay; the value itself stays.</summary>
    public virtual void Remove(IScriptInspectable? context, DateTime? specificTime, TimeSpan? delay) => Prefs.Delete([Key]);

    public override string ToString() => $"{_value}";
}
