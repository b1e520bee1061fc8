using System;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace CV.Core;

/// <summary>Turns script values into values of the type that is asked for.</summary>
public static class ScriptConvert
{
    /// <summary>False with a null result, and never an error, for a value that doesn't convert.</summary>
    public static bool TryConvert(object? from_, Type toType_, out object? result_)
    {
        ArgumentNullException.ThrowIfNull(toType_);
        result_ = from_;
        if (from_ is null)
        {
            if (toType_.IsValueType && Nullable.GetUnderlyingType(toType_) is null) result_ = Activator.CreateInstance(toType_);
            return true;
        }
        if (toType_.IsInstanceOfType(from_)) return true;
        if (from_ is IGettable gettable) return TryConvert(gettable.Get(), toType_, out result_);
        try
        {
            result_ = from_ is string text && toType_ == typeof(LocalizedString)
                ? LocalizedString.Invalid(text)
                : System.Convert.ChangeType(from_, Nullable.GetUnderlyingType(toType_) ?? toType_, CultureInfo.InvariantCulture);
            return true;
        }
        catch (Exception error) when (error is InvalidCastException or FormatException or OverflowException)
        {
            result_ = null;
            return false;
        }
    }

    public static bool TryConvert<T>(object? from_, [MaybeNullWhen(false)] out T result_)
    {
        bool converts = TryConvert(from_, typeof(T), out object? result);
        result_ = converts ? (T)result! : default;
        return converts;
    }

    public static T Convert<T>(object? from_) => from_ is T value ? value
        : TryConvert<T>(from_, out T? result) ? result
        : throw new InvalidOperationException($"Conversion Error {from_?.GetType().Name ?? "<null>"} -> {typeof(T).Name}");

    public static T? ConvertOrDefault<T>(object? from_, T? default_ = default) =>
        from_ is T value ? value : TryConvert<T>(from_, out T? result) ? result : default_;
}
