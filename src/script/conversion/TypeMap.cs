using System;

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
