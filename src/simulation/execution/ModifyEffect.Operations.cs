using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Types say here what it means to add to them, or to take something away.</summary>
public partial class ModifyEffect
{
    /// <summary>In the order in which they are tried. Add, sub and set can have a key.</summary>
    private static readonly Operation[] _operations =
    [
        new("add", e => e._add, o => o.AddOp, o => o.KeyedAddOp, ScriptFunctions.Add, (v, x, by, priority, id, token) => v.Add(x, by, priority, id, token)),
        new("sub", e => e._sub, o => o.SubOp, o => o.KeyedSubOp, ScriptFunctions.Sub, (v, x, by, priority, id, token) => v.Sub(x, by, priority, id, token)),
        new("mul", e => e._mul, o => o.MulOp, null, ScriptFunctions.Mul, (v, x, by, priority, id, token) => v.Mul(x, by, priority, id, token)),
        new("div", e => e._div, o => o.DivOp, null, ScriptFunctions.Div, (v, x, by, priority, id, token) => v.Div(x, by, priority, id, token)),
        new("set", e => e._set, o => o.SetOp, o => o.KeyedSetOp, null, (v, x, by, priority, id, token) => v.Set(x, by, priority, id, token)),
    ];

    private static readonly Dictionary<Type, SupportedOperations> _supported = [];

    /// <param name="Combine">For values that are only read and set.</param>
    private sealed record Operation(
        string Name, Func<ModifyEffect, Expression?> Operand, Func<SupportedOperations, Action<object, object?, ICallbackToken?>?> Plain,
        Func<SupportedOperations, Action<object, object?, object?, ICallbackToken?>?>? Keyed, Func<object?, object?, object?>? Combine,
        Action<IModifiedValue, object?, object?, int, string?, ICallbackToken?> Modify);

    /// <summary>
    /// The operations that a type supports. Each gets the target, the operand, the key if there is one, and a token that ends the change.
    /// </summary>
    public sealed class SupportedOperations
    {
        public Action<object, object?, ICallbackToken?>? AddOp, SubOp, MulOp, DivOp, SetOp;
        public Action<object, object?, object?, ICallbackToken?>? KeyedAddOp, KeyedSubOp, KeyedSetOp;
    }

    public static void SupportAdd(Type type, Action<object, object?, ICallbackToken?> op) => Support(type).AddOp = op;

    public static void SupportSub(Type type, Action<object, object?, ICallbackToken?> op) => Support(type).SubOp = op;

    public static void SupportMul(Type type, Action<object, object?, ICallbackToken?> op) => Support(type).MulOp = op;

    public static void SupportDiv(Type type, Action<object, object?, ICallbackToken?> op) => Support(type).DivOp = op;

    public static void SupportSet(Type type, Action<object, object?, ICallbackToken?> op) => Support(type).SetOp = op;

    public static void SupportKeyedAdd(Type type, Action<object, object?, object?, ICallbackToken?> op) => Support(type).KeyedAddOp = op;

    public static void SupportKeyedSub(Type type, Action<object, object?, object?, ICallbackToken?> op) => Support(type).KeyedSubOp = op;

    public static void SupportKeyedSet(Type type, Action<object, object?, object?, ICallbackToken?> op) => Support(type).KeyedSetOp = op;

    /// <summary>The operand is converted first.</summary>
    public static void SupportAdd<T, U>(Action<T, U, ICallbackToken?> op) => SupportAdd(typeof(T), Typed("add", op));

    public static void SupportSub<T, U>(Action<T, U, ICallbackToken?> op) => SupportSub(typeof(T), Typed("sub", op));

    public static void SupportMul<T, U>(Action<T, U, ICallbackToken?> op) => SupportMul(typeof(T), Typed("mul", op));

    public static void SupportDiv<T, U>(Action<T, U, ICallbackToken?> op) => SupportDiv(typeof(T), Typed("div", op));

    public static void SupportSet<T, U>(Action<T, U, ICallbackToken?> op) => SupportSet(typeof(T), Typed("set", op));

    public static void SupportKeyedAdd<T, U, K>(Action<T, U, K, ICallbackToken?> op) => SupportKeyedAdd(typeof(T), Typed("add", op));

    public static void SupportKeyedSub<T, U, K>(Action<T, U, K, ICallbackToken?> op) => SupportKeyedSub(typeof(T), Typed("sub", op));

    public static void SupportKeyedSet<T, U, K>(Action<T, U, K, ICallbackToken?> op) => SupportKeyedSet(typeof(T), Typed("set", op));

    /// <summary>The operations of the system's own types.</summary>
    internal static void RegisterOperations()
    {
        SupportAdd<BitfieldSet, object?>(static (set, item, _) => set.Add(item));
        SupportSub<BitfieldSet, object?>(static (set, item, _) => set.Remove(item));
        SupportAdd<BitfieldSet.WrapperClass, object?>(static (wrapper, item, _) => wrapper.Get().Add(item));
        SupportSub<BitfieldSet.WrapperClass, object?>(static (wrapper, item, _) => wrapper.Get().Remove(item));
        TagsValue.RegisterOperations();
    }

    private static SupportedOperations Support(Type type_)
    {
        ArgumentNullException.ThrowIfNull(type_);
        if (!_supported.TryGetValue(type_, out SupportedOperations? operations)) _supported.Add(type_, operations = new SupportedOperations());
        return operations;
    }

    private static SupportedOperations? FindOperations(Type type)
    {
        ScriptRegistrations.Ensure();
        return _supported.GetValueOrDefault(type);
    }

    private static Action<object, object?, ICallbackToken?> Typed<T, U>(string name, Action<T, U, ICallbackToken?> op) => (target, value, token) =>
        op((T)target, Convert<T, U>(value, name, "value"), token);

    private static Action<object, object?, object?, ICallbackToken?> Typed<T, U, K>(string name, Action<T, U, K, ICallbackToken?> op) =>
        (target, value, key, token) => op((T)target, Convert<T, U>(value, "keyed " + name, "value"), Convert<T, K>(key, "keyed " + name, "key"), token);

    private static U Convert<T, U>(object? value, string operation, string what) => value is null && typeof(U) == typeof(object)
        ? default!
        : ScriptConvert.TryConvert(value, out U? converted)
            ? converted!
            : throw new InvalidOperationException($"Unsupported {operation} operation on type '{typeof(T)}' with {what} type '{value?.GetType()}'");
}
