using System;
using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>
/// Turns script values into values of the type that is asked for, by the rules that <see cref="ScriptRegistrations"/> lists. What fits
/// already passes unchanged.
/// </summary>
public static class ScriptConvert
{
    /// <summary>One rule. It gets the value and the type that was asked for, and answers false for a value that it can't convert.</summary>
    public delegate bool TryConvertDelegate(object? instance, Type type, out object? result);

    private static readonly TypeMap<TryConvertDelegate> _converters_ = new(catchAllLast: true);

    /// <summary>False with a null result, and never an error, for a value that doesn't convert.</summary>
    public static bool TryConvert(object? from, Type toType_, out object? converted)
    {
        ArgumentNullException.ThrowIfNull(toType_);
        try
        {
            return Apply(from, toType_, out converted);
        }
        catch (Exception)
        {
            converted = null;
            return false;
        }
    }

    /// <inheritdoc cref="TryConvert(object?, Type, out object?)"/>
    public static bool TryConvert<T>(object? from, [MaybeNullWhen(false)] out T converted)
    {
        if (from is T value)
        {
            converted = value;
            return true;
        }
        bool converts = TryConvert(from, typeof(T), out object? result) && (result is T || result is null && default(T) is null);
        converted = converts ? (T)result! : default;
        return converts;
    }

    /// <summary>Raises a conversion error that names both types, or what the rule for them raises.</summary>
    public static object? Convert(object? from, Type toType_)
    {
        ArgumentNullException.ThrowIfNull(toType_);
        return Apply(from, toType_, out object? result) ? result : throw ConversionError(from, toType_);
    }

    /// <inheritdoc cref="Convert(object?, Type)"/>
    public static T Convert<T>(object? from) => from is T value ? value : (T)Convert(from, typeof(T))!;

    /// <remarks>A form of its own: with an optional fallback, the generic one would take the type for that.</remarks>
    public static object? ConvertOrDefault(object? from, Type toType) => ConvertOrDefault(from, toType, null);

    public static object? ConvertOrDefault(object? from, Type toType, object? fallback) =>
        TryConvert(from, toType, out object? result) ? result : fallback;

    [return: NotNullIfNotNull(nameof(fallback))]
    public static T? ConvertOrDefault<T>(object? from, T? fallback = default) => TryConvert(from, out T? result) ? result : fallback;

    /// <summary>A sequence is converted element by element; a text, like any other single value, becomes the only element.</summary>
    public static bool TryConvertToArray(object? from, Type elementType_, [NotNullWhen(true)] out Array? result)
    {
        ArgumentNullException.ThrowIfNull(elementType_);
        try
        {
            return ApplyToArray(from, elementType_, out result);
        }
        catch (Exception)
        {
            result = null;
            return false;
        }
    }

    /// <inheritdoc cref="TryConvertToArray(object?, Type, out Array?)"/>
    public static bool TryConvertToArray<T>(object? from, [NotNullWhen(true)] out T[]? result)
    {
        result = from as T[] ?? (TryConvertToArray(from, typeof(T), out Array? array) ? (T[])array : null);
        return result is not null;
    }

    /// <inheritdoc cref="TryConvertToArray(object?, Type, out Array?)"/>
    public static T[] ConvertToArray<T>(object? from) =>
        from as T[] ?? (ApplyToArray(from, typeof(T), out Array? array) ? (T[])array : throw ConversionError(from, typeof(T), "[]"));

    /// <summary>Adds a rule. Rules are added by the methods that <see cref="ScriptRegistrations"/> lists, and stay for good.</summary>
    public static void Register(
        Type t1, Type t2, TryConvertDelegate convert,
        TypeMatch t1match = TypeMatch.Assignable, TypeMatch t2match = TypeMatch.Assignable) =>
        _converters_.Register(t1, t2, convert, t1match, t2match);

    public static void Register<T1, T2>(
        TryConvertDelegate convert, TypeMatch t1match = TypeMatch.Assignable, TypeMatch t2match = TypeMatch.Assignable) =>
        Register(typeof(T1), typeof(T2), convert, t1match, t2match);

    /// <summary>Adds a rule that always converts.</summary>
    public static void Register<T1, T2>(
        Func<T1, T2> convert, TypeMatch t1match = TypeMatch.Assignable, TypeMatch t2match = TypeMatch.Assignable)
    {
        Register<T1, T2>(Convert, t1match, t2match);

        bool Convert(object? instance, Type type, out object? result)
        {
            result = convert((T1)instance!);
            return true;
        }
    }

    /// <summary>Adds a rule that serves exactly these two types.</summary>
    public static void RegisterExact<T1, T2>(Func<T1, T2> convert) => Register(convert, TypeMatch.Exact, TypeMatch.Exact);

    /// <summary>Adds a rule that makes a value of any kind of number.</summary>
    public static void RegisterNumberTo<T>(Func<FixedPointNumber, T> make) =>
        Register<TypeMap.Number, T>((object? value, Type _, out object? result) =>
        {
            result = make(Convert<FixedPointNumber>(value));
            return true;
        });

    /// <summary>
    /// The conversion itself, for rules that convert parts of a value: false when no rule fits, and errors go through to the first
    /// caller. Only the best rule is tried.
    /// </summary>
    internal static bool Apply(object? from, Type toType, out object? result)
    {
        result = from;
        if (toType == typeof(object) || toType.IsInstanceOfType(from)) return true;

        ScriptRegistrations.Ensure();
        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (_converters_.Lookup(from?.GetType() ?? TypeMap.NullType, toType, out TryConvertDelegate? convert)
            && convert(from, toType, out result) && (result is null || toType.IsInstanceOfType(result))) return true;
        result = null;
        return false;
    }

    private static bool ApplyToArray(object? from, Type elementType, [NotNullWhen(true)] out Array? result)
    {
        result = null;
        // Everything has a text form, so a value that holds a list would become one text.
        if (elementType == typeof(string)) from = from.UnwrapGettable();
        if (from is IEnumerable and not string)
        {
            if (Apply(from, elementType.MakeArrayType(), out object? array)) result = (Array?)array;
        }
        else if (Apply(from, elementType, out object? element))
        {
            result = Array.CreateInstance(elementType, 1);
            result.SetValue(element, 0);
        }
        else if (from is IGettable)
        {
            return ApplyToArray(from.UnwrapGettable(), elementType, out result);
        }
        return result is not null;
    }

    private static InvalidOperationException ConversionError(object? from, Type to, string suffix = "") =>
        new($"Conversion Error {from.GetTypeDeclarationName(false)} -> {to.DeclarationName(false)}{suffix}");
}

/// <summary>Names the value that isn't what was asked for, and its type.</summary>
public class CVCastException(object? from, Type to)
    : InvalidCastException($"Unable to cast ({from.GetTypeDeclarationName(false)}) {from} to {to.DeclarationName(false)}");

public class CVCastException<T>(object? from) : CVCastException(from, typeof(T));
