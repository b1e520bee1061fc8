using System;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <summary>Turns script values into values of the type that is asked for.</summary>
public static class ScriptConvert
{
    /// <summary>False, and never an error, for a value that doesn't convert.</summary>
    public static bool TryConvert<T>(object? from_, [MaybeNullWhen(false)] out T result_)
    {
        result_ = from_ is T value ? value : default;
        return from_ is T;
    }

    public static T Convert<T>(object? from_) => TryConvert<T>(from_, out T? result)
        ? result
        : throw new InvalidOperationException($"Conversion Error {from_?.GetType().Name ?? "<null>"} -> {typeof(T).Name}");

    public static T? ConvertOrDefault<T>(object? from_, T? default_ = default) => TryConvert(from_, out T? result) ? result : default_;
}
