using System;

namespace CV.Core;

/// <summary>
/// An operator of the script language: a table of rules by the types of the two operands. Rules are added by the methods that
/// <see cref="ScriptRegistrations"/> lists.
/// </summary>
/// <param name="invert_">Turns a rule into the one for swapped operands; without it, a rule just gets them the right way round.</param>
public class InFixOperator<T>(string name_, Func<Func<object?, object?, T>, Func<object?, object?, T>>? invert_ = null)
{
    private readonly TypeMap<Func<object?, object?, T>> _map = new();

    /// <param name="symmetric_">Whether the rule also serves the swapped pair of types.</param>
    public void Register(Type t1_, Type t2_, Func<object?, object?, T> op_, bool symmetric_ = false)
    {
        _map.Register(t1_, t2_, op_);
        if (symmetric_ && t1_ != t2_) _map.Register(t2_, t1_, invert_ is null ? (a, b) => op_(b, a) : invert_(op_));
    }

    public void Register<T1, T2>(Func<object?, object?, T> op_, bool symmetric_ = false) =>
        Register(typeof(T1), typeof(T2), op_, symmetric_);

    /// <summary>Adds a rule for two real types, which it gets as such.</summary>
    public void Define<T1, T2>(Func<T1, T2, T> op_, bool symmetric_ = false) =>
        Register<T1, T2>((a, b) => op_((T1)a!, (T2)b!), symmetric_);

    /// <summary>Adds a rule for a real type beside any kind of number, which it gets as the one that it names.</summary>
    public void DefineByNumber<T1, TNumber>(Func<T1, TNumber, T> op_, bool symmetric_ = false) =>
        Register<T1, TypeMap.Number>((a, number) => op_((T1)a!, ScriptConvert.Convert<TNumber>(number)), symmetric_);

    /// <summary>False for operands without a rule, and when their rule fails.</summary>
    public bool TryInvoke(object? a_, object? b_, out T? result_)
    {
        result_ = default;
        ScriptRegistrations.Ensure();
        if (!_map.Lookup(a_, b_, out Func<object?, object?, T>? op)) return false;
        try
        {
            result_ = op(a_, b_);
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }

    public T Invoke(object? a_, object? b_) => TryInvoke(a_, b_, out T? result) ? result! : throw new InFixException(a_, name_, b_);

    /// <summary>The rule for a pair of types.</summary>
    public bool TryGet(Type t1_, Type t2_, out Func<object?, object?, T>? op_)
    {
        ScriptRegistrations.Ensure();
        return _map.Lookup(t1_, t2_, out op_);
    }

    /// <summary>
    /// The operator itself, for rules that apply it to parts of a value. Errors go through to the first caller, so that those deep
    /// within a value cost no more than others.
    /// </summary>
    internal T Apply(object? a_, object? b_)
    {
        ScriptRegistrations.Ensure();
        return _map.Lookup(a_, b_, out Func<object?, object?, T>? op) ? op(a_, b_) : throw new InFixException(a_, name_, b_);
    }

    /// <summary>Names the operands that the operator can't be applied to.</summary>
    public class InFixException(object? a_, string name_, object? b_) : InvalidOperationException(
        "Operator Error: {0} {1} {2} {3} {4}".Fmt(
            a_.GetTypeDeclarationName(false), a_.ForMessage(), name_, b_.GetTypeDeclarationName(false), b_.ForMessage()));
}
