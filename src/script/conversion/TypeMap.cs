using System;
using System.Collections.Concurrent;

namespace CV.Core;

/// <summary>Kinds of types that a <see cref="TypeMap{T}"/> takes as keys beside real types.</summary>
public static class TypeMap
{
    public static readonly Type NumberType = typeof(Number);
    public static readonly Type EnumType = typeof(Enum);
    public static readonly Type AnyType = typeof(Any);
    public static readonly Type NullType = typeof(Null);
    public static readonly Type ObjectType = typeof(object);

    /// <summary>Every type that <see cref="TypeMapExtensions.IsNumeric(Type)"/> counts as a number: enumerations too.</summary>
    public readonly struct Number;

    public readonly struct Enum;

    /// <summary>Every type, but never <see cref="Null"/>.</summary>
    public readonly struct Any;

    /// <summary>The type of a missing value.</summary>
    public readonly struct Null;
}

/// <summary>Whether what is registered for a type also answers for the types assignable to it.</summary>
public enum TypeMatch
{
    Assignable = 0,
    Exact = 1,
}

/// <summary>Tells which values scripts count as numbers, and brings them to the two kinds that scripts compute with.</summary>
public static class TypeMapExtensions
{
    private static readonly ConcurrentDictionary<Type, bool> _isNumericTypeCache = new();

    /// <summary>Integers, fractions, enumerations, and gettables of such; neither booleans nor characters.</summary>
    public static bool IsNumeric(this Type type) => _isNumericTypeCache.GetOrAdd(type, static type =>
        type == typeof(FixedPointNumber) || Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal
        || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(IGettable<>) && type.GetGenericArguments()[0].IsNumeric());

    public static bool IsNumeric(this object? given, bool orNull = false, bool orBool = false) => given.UnwrapGettable() switch
    {
        null => orNull,
        bool => orBool,
        { } value => value.GetType().IsNumeric(),
    };

    /// <summary>
    /// A 64-bit integer or a <see cref="FixedPointNumber"/>; null when the value is neither. What already is 64 bits wide stays the same
    /// object, so an enumeration of that width stays one: ask for the type code, not for a long.
    /// </summary>
    public static object? ToScriptNumber(this object? self)
    {
        object? value = self.UnwrapGettable();
        if (value is null or FixedPointNumber or long) return value;
        return Type.GetTypeCode(value.GetType()) switch
        {
            TypeCode.Int64 => value,
            TypeCode.Boolean or (>= TypeCode.SByte and <= TypeCode.UInt32) => Boxed.Of(Convert.ToInt64(value)),
            TypeCode.UInt64 => Convert.ToUInt64(value) is <= long.MaxValue and var number ? Boxed.Of((long)number) : null,
            TypeCode.Single or TypeCode.Double or TypeCode.Decimal => FixedPointNumber.Create(Convert.ToDouble(value)),
            _ => null,
        };
    }
}
