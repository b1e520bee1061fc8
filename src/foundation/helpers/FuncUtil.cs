using System;

namespace CV.Core;

/// <summary>Shared functions, one object each: passing them allocates nothing, and callees recognise them by identity.</summary>
public static class FuncUtil
{
    public static readonly Func<bool> ReturnTrue = static () => true;
    public static readonly Func<bool> ReturnFalse = static () => false;
}

public static class FuncUtil<T>
{
    public static readonly Func<T, bool> ReturnTrue = static _ => true;
    public static readonly Func<T, bool> ReturnFalse = static _ => false;
    public static readonly Func<T, T> ReturnSelf = static value => value;
}

public static class FuncUtil<T, U>
{
    public static Func<T, U, bool> ReturnTrue { get; } = static (_, _) => true;

    public static Func<T, U, bool> ReturnFalse { get; } = static (_, _) => false;

    public static Func<T, U, T> ReturnParam1 { get; } = static (first, _) => first;

    public static Func<T, U, U> ReturnParam2 { get; } = static (_, second) => second;
}

public static class LazyExtensions
{
    /// <summary>The value if it has been made already. Never makes it.</summary>
    public static T? ValueOrDefault<T>(this Lazy<T> lazy, T? fallback = default) => lazy.IsValueCreated ? lazy.Value : fallback;
}
