using System;

namespace CV.Core;

// The thresholds and element sizes are what callers pass; .NET finds the fastest way by itself.
public static partial class HelperExtensions
{
    /// <summary>Sets the first elements to their default.</summary>
    public static void FastClear<T>(this T[] array, int length, int loopThreshold) => Array.Clear(array, 0, length);

    public static void FastClear<T>(this T[] array, int loopThreshold) => Array.Clear(array);

    /// <summary>Sets the first elements to a value.</summary>
    public static void FastFill<T>(this T[] array, int length, T fillValue, int sizeOfT, int loopThreshold) =>
        Array.Fill(array, fillValue, 0, length);

    public static void FastFill<T>(this T[] array, T fillValue, int sizeOfT, int loopThreshold) => array.Fill(fillValue);

    public static void FastFillOrClear<T>(
        this T[] array, int length, bool fillOrClear, T fillValue, int sizeOfT, int loopThreshold) =>
        Array.Fill(array, fillOrClear ? fillValue : default!, 0, length);

    public static void FastFillOrClear<T>(this T[] array, bool fillOrClear, T fillValue, int sizeOfT, int loopThreshold) =>
        array.Fill(fillOrClear ? fillValue : default!);

    public static void Fill<T>(this T[] array, T value) => Array.Fill(array, value);

    /// <summary>A new array with one more element. A missing array counts as empty.</summary>
    public static T[] Append<T>(this T[]? array, T append) => [.. array ?? [], append];

    public static T[] Append<T>(this T[]? array, T[]? append) => [.. array ?? [], .. append ?? []];

    public static T[] Prepend<T>(this T[]? array, T prepend) => [prepend, .. array ?? []];

    public static T[] Prepend<T>(this T[]? array, T[]? prepend) => prepend.Append(array);

    /// <summary>The array itself when it holds the value, otherwise a new one with the value at its end.</summary>
    public static T[] WithValue<T>(this T[]? array, T value) =>
        array != null && Array.IndexOf(array, value) >= 0 ? array : array.Append(value);
}
