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
    public static bool ScriptTryGetAs<T>(this object? value, object? key, [MaybeNullWhen(false)] out T result)
    {
        try
        {
            if (value.ScriptTryGet(key, out object? member)) return ScriptConvert.TryConvert(member, out result);
        }
        catch (Exception)
        {
        }
        result = default;
        return false;
    }

    [return: NotNullIfNotNull(nameof(fallback))]
    public static T? ScriptGetOrDefault<T>(this object? value, object? key, T? fallback = default) =>
        value.ScriptTryGetAs(key, out T? result) ? result : fallback;

    /// <inheritdoc cref="ScriptGetOrDefault{T}"/>
    [return: NotNullIfNotNull(nameof(fallback))]
    public static T? ScriptGetAs<T>(this object? value, object? key, T? fallback = default) => value.ScriptGetOrDefault(key, fallback);

    /// <summary>One value becomes an array of one. Raises an error for a member that doesn't convert.</summary>
    public static T[] ScriptGetAsArray<T>(this object? value, object? key) => ScriptConvert.ConvertToArray<T>(value.ScriptGet(key));

    [return: NotNullIfNotNull(nameof(fallback))]
    public static T[]? ScriptGetOrDefaultAsArray<T>(this object? value, object? key, T[]? fallback = null) =>
        value.ScriptGetOrDefault<object>(key) is { } member && ScriptConvert.TryConvertToArray(member, out T[]? result)
            ? result
            : fallback;

    /// <summary>Follows a path of keys to a value. Null when it breaks off.</summary>
    public static object? ScriptInspect(this object? value, params ReadOnlySpan<object?> keys) => value.ScriptInspect<object>(keys);

    /// <summary>
    /// Follows a path of keys to a value and converts that. The type's default when the path breaks off or the value doesn't convert.
    /// </summary>
    public static T? ScriptInspect<T>(this object? value, params ReadOnlySpan<object?> keys) =>
        value.ScriptTryInspect(out T? result, keys) ? result : default;

    [return: NotNullIfNotNull(nameof(fallback))]
    public static T? ScriptInspectOrDefault<T>(this object? value, T? fallback, params ReadOnlySpan<object?> keys) =>
        value.ScriptTryInspect(out T? result, keys) ? result : fallback;

    public static bool ScriptTryInspect<T>(this object? value, [MaybeNullWhen(false)] out T result, params ReadOnlySpan<object?> keys)
    {
        result = default;
        if (keys.IsEmpty) return false;
        foreach (object? key in keys[..^1])
        {
            if (!value.ScriptTryGetAs(key, out IScriptInspectable? next) || next is null) return false;
            value = next;
        }
        return value.ScriptTryGetAs(keys[^1], out result);
    }

    /// <summary>Calls a member and converts what it gives. Raises an error when any of that fails.</summary>
    public static T ScriptInvoke<T>(this object? value, string name, params object?[] args) =>
        ScriptConvert.Convert<T>(value.ScriptInvoke(name, args));

    public static bool ScriptTryInvoke<T>(
        this object? value, string name, [MaybeNullWhen(false)] out T result, params object?[] args)
    {
        try
        {
            if (value.ScriptGetOrDefault<IScriptInvokable>(name) is { } invokable) return invokable.TryInvokeAs(out result, null, args);
        }
        catch (Exception)
        {
        }
        result = default;
        return false;
    }
}
