using System;

namespace CV.Core;

// The thresholds and element sizes are what callers pass; .NET finds the fastest way by itself.
public static partial class HelperExtensions
{
    /// <summary>Sets the first elements to their default.</summary>
    public static void FastClear<T>(this T[] array_, int length_, int loopThreshold_) => Array.Clear(array_, 0, length_);

    public static void FastClear<T>(this T[] array_, int loopThreshold_) => Array.Clear(array_);

    /// <summary>Sets the first elements to a value.</summary>
    public static void FastFill<T>(this T[] array_, int length_, T fillValue_, int sizeOfT_, int loopThreshold_) =>
        Array.Fill(array_, fillValue_, 0, length_);

    public static void FastFill<T>(this T[] array_, T fillValue_, int sizeOfT_, int loopThreshold_) => array_.Fill(fillValue_);

    public static void FastFillOrClear<T>(
        this T[] array_, int length_, bool fillOrClear_, T fillValue_, int sizeOfT_, int loopThreshold_) =>
        Array.Fill(array_, fillOrClear_ ? fillValue_ : default!, 0, length_);

    public static void FastFillOrClear<T>(this T[] array_, bool fillOrClear_, T fillValue_, int sizeOfT_, int loopThreshold_) =>
        array_.Fill(fillOrClear_ ? fillValue_ : default!);

    public static void Fill<T>(this T[] array_, T value_) => Array.Fill(array_, value_);

    /// <summary>A new array with one more element. A missing array counts as empty.</summary>
    public static T[] Append<T>(this T[]? array_, T append_) => [.. array_ ?? [], append_];

    public static T[] Append<T>(this T[]? array_, T[]? append_) => [.. array_ ?? [], .. append_ ?? []];

    public static T[] Prepend<T>(this T[]? array_, T prepend_) => [prepend_, .. array_ ?? []];

    public static T[] Prepend<T>(this T[]? array_, T[]? prepend_) => prepend_.Append(array_);

    /// <summary>The array itself when it holds the value, otherwise a new one with the value at its end.</summary>
    public static T[] WithValue<T>(this T[]? array_, T value_) =>
        array_ != null && Array.IndexOf(array_, value_) >= 0 ? array_ : array_.Append(value_);
}
