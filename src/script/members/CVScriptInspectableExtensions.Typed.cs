using System;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

/// <remarks>
/// Members as native types. The operations that answer whether they succeed, or that take a default, never raise: a getter or function that
/// fails counts as a member that can't be read.
/// </remarks>
public static partial class CVScriptInspectableExtensions
{
    /// <summary>False for a member that isn't there or doesn't convert.</summary>
    public static bool ScriptTryGetAs<T>(this object? value, object? key_, [MaybeNullWhen(false)] out T result_)
    {
        try
        {
            if (value.ScriptTryGet(key_, out object? member)) return ScriptConvert.TryConvert(member, out result_);
        }
        catch (Exception)
        {
        }
        result_ = default;
        return false;
    }

    [return: NotNullIfNotNull(nameof(default_))]
    public static T? ScriptGetOrDefault<T>(this object? value, object? key_, T? default_ = default) =>
        value.ScriptTryGetAs(key_, out T? result) ? result : default_;

    /// <inheritdoc cref="ScriptGetOrDefault{T}"/>
    [return: NotNullIfNotNull(nameof(default_))]
    public static T? ScriptGetAs<T>(this object? value, object? key_, T? default_ = default) => value.ScriptGetOrDefault(key_, default_);

    /// <summary>One value becomes an array of one. Raises an error for a member that doesn't convert.</summary>
    public static T[] ScriptGetAsArray<T>(this object? value, object? key_) => ScriptConvert.ConvertToArray<T>(value.ScriptGet(key_));

    [return: NotNullIfNotNull(nameof(default_))]
    public static T[]? ScriptGetOrDefaultAsArray<T>(this object? value, object? key_, T[]? default_ = null) =>
        value.ScriptGetOrDefault<object>(key_) is { } member && ScriptConvert.TryConvertToArray(member, out T[]? result)
            ? result
            : default_;

    /// <summary>Follows a path of keys to a value. Null when it breaks off.</summary>
    public static object? ScriptInspect(this object? value, params ReadOnlySpan<object?> keys_) => value.ScriptInspect<object>(keys_);

    /// <summary>
    /// Follows a path of keys to a value and converts that. The type's default when the path breaks off or the value doesn't convert.
    /// </summary>
    public static T? ScriptInspect<T>(this object? value, params ReadOnlySpan<object?> keys_) =>
        value.ScriptTryInspect(out T? result, keys_) ? result : default;

    [return: NotNullIfNotNull(nameof(default_))]
    public static T? ScriptInspectOrDefault<T>(this object? value, T? default_, params ReadOnlySpan<object?> keys_) =>
        value.ScriptTryInspect(out T? result, keys_) ? result : default_;

    public static bool ScriptTryInspect<T>(this object? value, [MaybeNullWhen(false)] out T result_, params ReadOnlySpan<object?> keys_)
    {
        result_ = default;
        if (keys_.IsEmpty) return false;
        foreach (object? key in keys_[..^1])
        {
            if (!value.ScriptTryGetAs(key, out IScriptInspectable? next) || next is null) return false;
            value = next;
        }
        return value.ScriptTryGetAs(keys_[^1], out result_);
    }

    /// <summary>Calls a member and converts what it gives. Raises an error when any of that fails.</summary>
    public static T ScriptInvoke<T>(this object? value, string name_, params object?[] args_) =>
        ScriptConvert.Convert<T>(value.ScriptInvoke(name_, args_));

    public static bool ScriptTryInvoke<T>(
        this object? value, string name_, [MaybeNullWhen(false)] out T result_, params object?[] args_)
    {
        try
        {
            if (value.ScriptGetOrDefault<IScriptInvokable>(name_) is { } invokable) return invokable.TryInvokeAs(out result_, null, args_);
        }
        catch (Exception)
        {
        }
        result_ = default;
        return false;
    }
}
