using System;
using System.Collections;
using System.Runtime.CompilerServices;
using Any = CV.Core.TypeMap.Any;
using Null = CV.Core.TypeMap.Null;
using Number = CV.Core.TypeMap.Number;
using static CV.Core.ScriptMath;

namespace CV.Core;

/// <remarks>Order and equality.</remarks>
internal static partial class OperatorRules
{
    private static readonly Func<object?, object?, int> _ownOrder = static (a, b) => a is IComparable comparable
        ? comparable.CompareTo(b)
        : throw new InvalidOperationException(a.GetTypeDeclarationName(false) + " is not IComparable");

    private static void RegisterOrder()
    {
        Compare.Register<Number, Number>(CompareNumbers);
        Compare.Register<TimeSpan, Number>(static (span, number) => ((TimeSpan)span!).CompareTo(Seconds(number)), symmetric_: true);
        Compare.Define<string, string>(static (a, b) => string.Compare(a, b, StringComparison.InvariantCulture));
        Compare.Register<IGettable, Any>(static (gettable, other) => Compare.Apply(gettable.UnwrapGettable(), other), symmetric_: true);
        Compare.Register<Any, Any>(_ownOrder);
    }

    private static void RegisterEquality()
    {
        EqualTo.Register<Null, Null>(static (_, _) => true);
        EqualTo.Register<Null, Any>(static (_, _) => false, symmetric_: true);
        EqualTo.Register<Number, Number>(AreEqualNumbers);
        EqualTo.Register<bool, Any>(
            static (flag, other) => ScriptConvert.TryConvert(other, out bool converted) && converted == (bool)flag!, symmetric_: true);
        EqualTo.Define<IList, IList>(AreEqual);
        EqualTo.Define<IDictionary, IDictionary>(AreEqual);
        EqualTo.Register<Any, Any>(static (a, b) => a!.Equals(b) || HaveOrder(a, b!) && Compare.TryInvoke(a, b, out int order) && order == 0);
    }

    private static bool AreEqual(object? a, object? b) => EqualTo.Apply(a, b);

    private static bool AreEqualNumbers(object? a, object? b)
    {
        try
        {
            return CompareNumbers(a, b) == 0;
        }
        catch (Exception)
        {
            // One of them is infinite, or else no number that scripts could compute with.
            return a!.Equals(b);
        }
    }

    private static bool AreEqual(IList a, IList b)
    {
        if (a.Equals(b)) return true;
        if (a.Count != b.Count) return false;
        RuntimeHelpers.EnsureSufficientExecutionStack();
        for (int i = 0; i < a.Count; i++)
        {
            if (!AreEqual(a[i], b[i])) return false;
        }
        return true;
    }

    private static bool AreEqual(IDictionary a, IDictionary b)
    {
        if (a.Equals(b)) return true;
        if (a.Count != b.Count) return false;
        RuntimeHelpers.EnsureSufficientExecutionStack();
        foreach (DictionaryEntry entry in a)
        {
            if (!b.Contains(entry.Key) || !AreEqual(b[entry.Key], entry.Value)) return false;
        }
        return true;
    }

    /// <summary>Exact also for integers that no fixed-point number reaches.</summary>
    private static int CompareNumbers(object? a, object? b)
    {
        if (a is long i && b is long j) return i.CompareTo(j);
        return (a.ToScriptNumber(), b.ToScriptNumber()) switch
        {
            (null, _) or (_, null) => Fixed(a).CompareTo(Fixed(b)),
            (FixedPointNumber x, FixedPointNumber y) => x.CompareTo(y),
            (FixedPointNumber x, var y) => x.CompareTo((long)y),
            (var x, FixedPointNumber y) => -y.CompareTo((long)x),
            var (x, y) => ((long)x).CompareTo((long)y),
        };
    }

    /// <summary>
    /// Whether it makes sense to compare two values of which nothing else is known. Texts and plain values raise an error for any other
    /// type, which would cost far more than the answer.
    /// </summary>
    private static bool HaveOrder(object a, object b)
    {
        if (!Compare.TryGet(a.GetType(), b.GetType(), out Func<object?, object?, int>? rule)) return false;
        return rule != _ownOrder || a is IComparable && (a.GetType() == b.GetType() || a is not (string or ValueType));
    }
}
