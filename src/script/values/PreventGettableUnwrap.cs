/*
 * Wraps a value so that UnwrapGettable, which follows only IGettable objects, stops at the wrapper
 * and leaves a gettable inside it alone. Everything else is passed to the held Value: texts,
 * member lookups and conversions. Conversions arrive in two ways, through the rule that
 * RegisterRules adds to ScriptConvert and through IConvertible, and both end in ScriptConvert with
 * Value as the source.
 */
using System;

namespace CV.Core;

/// <summary>
/// Hands a gettable on as it is, where scripts would take its current value instead. It converts as its value does, and shows its value's
/// members.
/// </summary>
public class PreventGettableUnwrap(object? obj) : IScriptInspectable, IConvertible
{
    /// <summary>
    /// Wrapping a wrapper takes over its content, so construction never nests two layers. A later
    /// assignment stores what it is given, without this check.
    /// </summary>
    public object? Value { get; set; } = obj is PreventGettableUnwrap wrapper ? wrapper.Value : obj;

    public override string ToString() => Value?.ToString() ?? "";

    public bool ScriptTryGet(object? key, out object? result) => Value.ScriptTryGet(key, out result);

    /// <summary>
    /// The rule is registered for any target, and passes the wanted type on unchanged with the held
    /// value in place of the wrapper.
    /// </summary>
    internal static void RegisterRules() => ScriptConvert.Register<PreventGettableUnwrap, TypeMap.Any>(
        static (object? wrapper, Type type, out object? result) =>
            ScriptConvert.Apply(((PreventGettableUnwrap)wrapper!).Value, type, out result));

    /// <summary>
    /// Object tells callers that no single primitive type describes the content; it depends on
    /// Value.
    /// </summary>
    TypeCode IConvertible.GetTypeCode() => TypeCode.Object;
    bool IConvertible.ToBoolean(IFormatProvider? provider) => To<bool>();
    char IConvertible.ToChar(IFormatProvider? provider) => To<char>();
    sbyte IConvertible.ToSByte(IFormatProvider? provider) => To<sbyte>();
    byte IConvertible.ToByte(IFormatProvider? provider) => To<byte>();
    short IConvertible.ToInt16(IFormatProvider? provider) => To<short>();
    ushort IConvertible.ToUInt16(IFormatProvider? provider) => To<ushort>();
    int IConvertible.ToInt32(IFormatProvider? provider) => To<int>();
    uint IConvertible.ToUInt32(IFormatProvider? provider) => To<uint>();
    long IConvertible.ToInt64(IFormatProvider? provider) => To<long>();
    ulong IConvertible.ToUInt64(IFormatProvider? provider) => To<ulong>();
    float IConvertible.ToSingle(IFormatProvider? provider) => To<float>();
    double IConvertible.ToDouble(IFormatProvider? provider) => To<double>();
    decimal IConvertible.ToDecimal(IFormatProvider? provider) => To<decimal>();
    DateTime IConvertible.ToDateTime(IFormatProvider? provider) => To<DateTime>();
    string IConvertible.ToString(IFormatProvider? provider) => To<string>();

    object IConvertible.ToType(Type conversionType, IFormatProvider? provider) =>
        ScriptConvert.TryConvert(Value, conversionType, out object? result) ? result! : throw new InvalidCastException();

    /// <summary>
    /// Turns a failed conversion into the InvalidCastException that callers of IConvertible expect.
    /// The format providers aren't used.
    /// </summary>
    private T To<T>() => ScriptConvert.TryConvert(Value, out T? result) ? result! : throw new InvalidCastException();
}
