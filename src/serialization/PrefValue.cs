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
public class PrefValue<T>(IPrefs prefs_, string key, T? default_) : IValue<T?>, IPrefValue
{
    private T? _value = prefs_.Get(key, default_);

    public Action<T?>? OnChange;

    public virtual IPrefs Prefs { get; } = prefs_;

    public virtual string Key { get; } = key;

    public static implicit operator T?(PrefValue<T> value_) => value_._value;

    public virtual T? Get() => _value;

    object? IGettable.Get() => _value;

    public virtual void Set(T? value_)
    {
        if (EqualityComparer<T?>.Default.Equals(_value, value_)) return;
        _value = value_;
        Prefs.Set(Key, value_);
        OnChange?.Invoke(value_);
    }

    void ISettable.Set(object? value_) => Set(ScriptConvert.Convert<T>(value_));

    public virtual void Reset()
    {
        Prefs.Delete([Key]);
        if (EqualityComparer<T?>.Default.Equals(_value, default_)) return;
        _value = default_;
        OnChange?.Invoke(_value);
    }

    /// <summary>Deletes what is stored, at once whatever the time and delay; the value itself stays.</summary>
    public virtual void Remove(IScriptInspectable? context_, DateTime? specificTime_, TimeSpan? delay_) => Prefs.Delete([Key]);

    public override string ToString() => $"{_value}";
}
