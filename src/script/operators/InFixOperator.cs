using System;

namespace CV.Core;

/// <summary>
/// An operator of the script language: a table of rules by the types of the two operands. Rules are added by the methods that
/// <see cref="ScriptRegistrations"/> lists.
/// </summary>
/// <param name="invert">Turns a rule into the one for swapped operands; without it, a rule just gets them the right way round.</param>
public class InFixOperator<T>(string name, Func<Func<object?, object?, T>, Func<object?, object?, T>>? invert = null)
{
    private readonly TypeMap<Func<object?, object?, T>> _map = new();

    /// <param name="symmetric">Whether the rule also serves the swapped pair of types.</param>
    public void Register(Type t1, Type t2, Func<object?, object?, T> op, bool symmetric = false)
    {
        _map.Register(t1, t2, op);
        if (symmetric && t1 != t2) _map.Register(t2, t1, invert is null ? (a, b) => op(b, a) : invert(op));
    }

    public void Register<T1, T2>(Func<object?, object?, T> op, bool symmetric = false) =>
        Register(typeof(T1), typeof(T2), op, symmetric);

    /// <summary>Adds a rule for two real types, which it gets as such.</summary>
    public void Define<T1, T2>(Func<T1, T2, T> op, bool symmetric = false) =>
        Register<T1, T2>((a, b) => op((T1)a!, (T2)b!), symmetric);

    /// <summary>Adds a rule for a real type beside any kind of number, which it gets as the one that it names.</summary>
    public void DefineByNumber<T1, TNumber>(Func<T1, TNumber, T> op, bool symmetric = false) =>
        Register<T1, TypeMap.Number>((a, number) => op((T1)a!, ScriptConvert.Convert<TNumber>(number)), symmetric);

    /// <summary>False for operands without a rule, and when their rule fails.</summary>
    public bool TryInvoke(object? a, object? b, out T? result)
    {
        result = default;
        ScriptRegistrations.Ensure();
        if (!_map.Lookup(a, b, out Func<object?, object?, T>? op)) return false;
        try
        {
            result = op(a, b);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }

    public T Invoke(object? a, object? b) => TryInvoke(a, b, out T? result) ? result! : throw new InFixException(a, name, b);

    /// <summary>The rule for a pair of types.</summary>
    public bool TryGet(Type t1, Type t2, out Func<object?, object?, T>? op)
    {
        ScriptRegistrations.Ensure();
        return _map.Lookup(t1, t2, out op);
    }

    /// <summary>
    /// The operator itself, for rules that apply it to parts of a value. Errors go through to the first caller, so that those deep
    /// within a value cost no more than others.
    /// </summary>
    internal T Apply(object? a, object? b)
    {
        ScriptRegistrations.Ensure();
        return _map.Lookup(a, b, out Func<object?, object?, T>? op) ? op(a, b) : throw new InFixException(a, name, b);
    }

    /// <summary>Names the operands that the operator can't be applied to.</summary>
    public class InFixException(object? a, string name, object? b) : InvalidOperationException(
        "Operator Error: {0} {1} {2} {3} {4}".Fmt(
            a.GetTypeDeclarationName(false), a.ForMessage(), name, b.GetTypeDeclarationName(false), b.ForMessage()));
}
