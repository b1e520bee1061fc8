/*
 * Chains two struct enumerators into one, with a flag that says which of them is being read, and
 * adds up their counts when both are known.
 */
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Linq;

/// <summary>Gives the elements of one enumerator, then those of another.</summary>
public struct ConcatEnumerator<TIter0, TIter1, T>(TIter0 iter0, TIter1 iter1) : IEnumerator<T>, ICountable
    where TIter0 : struct, IEnumerator<T>, ICountable
    where TIter1 : struct, IEnumerator<T>, ICountable
{
    /// <summary>
    /// Not readonly, as MoveNext would then advance only a copy of the struct.
    /// </summary>
    private TIter0 _iter0 = iter0;
    private TIter1 _iter1 = iter1;
    private bool _first = true;

    public readonly T Current => _first ? _iter0.Current : _iter1.Current;

    readonly object? IEnumerator.Current => Current;

    public bool MoveNext()
    {
        // Once the first runs out, the flag stays false until Reset, so the first is not asked
        // again. The same call moves on to the second, so an empty first part leaves no gap.
        _first = _first && _iter0.MoveNext();
        return _first || _iter1.MoveNext();
    }

    public void Reset()
    {
        _iter0.Reset();
        _iter1.Reset();
        _first = true;
    }

    public void Dispose()
    {
        _iter0.Dispose();
        _iter1.Dispose();
    }

    /// <summary>
    /// The single &amp; runs both calls, so first and second are both assigned; &amp;&amp; could
    /// skip the second and would not compile.
    /// </summary>
    public readonly bool TryGetCount(out int count) =>
        TrySum(_iter0.TryGetCount(out int first) & _iter1.TryGetCount(out int second), first, second, out count);

    public readonly bool TryGetMaxCount(out int maxCount) =>
        TrySum(_iter0.TryGetMaxCount(out int first) & _iter1.TryGetMaxCount(out int second), first, second, out maxCount);

    private static bool TrySum(bool known, int first, int second, out int sum)
    {
        sum = known ? first + second : 0;
        return known;
    }
}
