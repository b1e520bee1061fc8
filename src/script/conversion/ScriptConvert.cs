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
    public delegate bool TryConvertDelegate(object? object_, Type type_, out object? result_);

    private static readonly TypeMap<TryConvertDelegate> _converters_ = new(catchAllLast_: true);

    /// <summary>False with a null result, and never an error, for a value that doesn't convert.</summary>
    public static bool TryConvert(object? from_, Type toType_, out object? result_)
    {
        ArgumentNullException.ThrowIfNull(toType_);
        try
        {
            return Apply(from_, toType_, out result_);
        }
        catch (Exception)
        {
            result_ = null;
            return false;
        }
    }

    /// <inheritdoc cref="TryConvert(object?, Type, out object?)"/>
    public static bool TryConvert<T>(object? from_, [MaybeNullWhen(false)] out T result_)
    {
        if (from_ is T value)
        {
            result_ = value;
            return true;
        }
        bool converts = TryConvert(from_, typeof(T), out object? result) && (result is T || result is null && default(T) is null);
        result_ = converts ? (T)result! : default;
        return converts;
    }

    /// <summary>Raises a conversion error that names both types, or what the rule for them raises.</summary>
    public static object? Convert(object? from_, Type toType_)
    {
        ArgumentNullException.ThrowIfNull(toType_);
        return Apply(from_, toType_, out object? result) ? result : throw ConversionError(from_, toType_);
    }

    /// <inheritdoc cref="Convert(object?, Type)"/>
    public static T Convert<T>(object? from_) => from_ is T value ? value : (T)Convert(from_, typeof(T))!;

    public static object? ConvertOrDefault(object? from_, Type toType_, object? default_ = null) =>
        TryConvert(from_, toType_, out object? result) ? result : default_;

    [return: NotNullIfNotNull(nameof(default_))]
    public static T? ConvertOrDefault<T>(object? from_, T? default_ = default) => TryConvert(from_, out T? result) ? result : default_;

    /// <summary>A sequence is converted element by element; a text, like any other single value, becomes the only element.</summary>
    public static bool TryConvertToArray(object? from_, Type elementType_, [NotNullWhen(true)] out Array? result_)
    {
        ArgumentNullException.ThrowIfNull(elementType_);
        try
        {
            return ApplyToArray(from_, elementType_, out result_);
        }
        catch (Exception)
        {
            result_ = null;
            return false;
        }
    }

    /// <inheritdoc cref="TryConvertToArray(object?, Type, out Array?)"/>
    public static bool TryConvertToArray<T>(object? from_, [NotNullWhen(true)] out T[]? result_)
    {
        result_ = from_ as T[] ?? (TryConvertToArray(from_, typeof(T), out Array? array) ? (T[])array : null);
        return result_ is not null;
    }

    /// <inheritdoc cref="TryConvertToArray(object?, Type, out Array?)"/>
    public static T[] ConvertToArray<T>(object? from_) =>
        from_ as T[] ?? (ApplyToArray(from_, typeof(T), out Array? array) ? (T[])array : throw ConversionError(from_, typeof(T), "[]"));

    /// <summary>Adds a rule. Rules are added by the methods that <see cref="ScriptRegistrations"/> lists, and stay for good.</summary>
    public static void Register(
        Type t1_, Type t2_, TryConvertDelegate convert_,
        TypeMatch t1match_ = TypeMatch.Assignable, TypeMatch t2match_ = TypeMatch.Assignable) =>
        _converters_.Register(t1_, t2_, convert_, t1match_, t2match_);

    public static void Register<T1, T2>(
        TryConvertDelegate convert_, TypeMatch t1match_ = TypeMatch.Assignable, TypeMatch t2match_ = TypeMatch.Assignable) =>
        Register(typeof(T1), typeof(T2), convert_, t1match_, t2match_);

    /// <summary>Adds a rule that always converts.</summary>
    public static void Register<T1, T2>(
        Func<T1, T2> convert_, TypeMatch t1match_ = TypeMatch.Assignable, TypeMatch t2match_ = TypeMatch.Assignable)
    {
        Register<T1, T2>(Convert, t1match_, t2match_);

        bool Convert(object? object_, Type type_, out object? result_)
        {
            result_ = convert_((T1)object_!);
            return true;
        }
    }

    /// <summary>Adds a rule that serves exactly these two types.</summary>
    public static void RegisterExact<T1, T2>(Func<T1, T2> convert_) => Register(convert_, TypeMatch.Exact, TypeMatch.Exact);

    /// <summary>Adds a rule that makes a value of any kind of number.</summary>
    public static void RegisterNumberTo<T>(Func<FixedPointNumber, T> make_) =>
        Register<TypeMap.Number, T>((object? value, Type _, out object? result) =>
        {
            result = make_(Convert<FixedPointNumber>(value));
            return true;
        });

    /// <summary>
    /// The conversion itself, for rules that convert parts of a value: false when no rule fits, and errors go through to the first
    /// caller. Only the best rule is tried.
    /// </summary>
    internal static bool Apply(object? from_, Type toType_, out object? result_)
    {
        result_ = from_;
        if (toType_ == typeof(object) || toType_.IsInstanceOfType(from_)) return true;

        ScriptRegistrations.Ensure();
        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (_converters_.Lookup(from_?.GetType() ?? TypeMap.NullType, toType_, out TryConvertDelegate? convert)
            && convert(from_, toType_, out result_) && (result_ is null || toType_.IsInstanceOfType(result_))) return true;
        result_ = null;
        return false;
    }

    private static bool ApplyToArray(object? from, Type elementType, [NotNullWhen(true)] out Array? result)
    {
        result = null;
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
public class CVCastException(object? from_, Type to_)
    : InvalidCastException($"Unable to cast ({from_.GetTypeDeclarationName(false)}) {from_} to {to_.DeclarationName(false)}");

public class CVCastException<T>(object? from_) : CVCastException(from_, typeof(T));
