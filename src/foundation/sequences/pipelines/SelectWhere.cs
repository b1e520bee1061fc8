/*
 * Pulls elements from an inner enumerator, skips those that fail the test, and projects on
 * reading. MoveNext does the testing and Current the projecting, so an element that is never read
 * is never projected here. The second struct works alike but hands a stored value to both
 * functions, which can then be static lambdas without captured variables.
 */
using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core.Linq;

/// <summary>Projects the elements that pass a test. The projection runs anew each time the current element is read.</summary>
public struct SelectWhere<TIter, T, U>(TIter iter, Func<T, U> select, Func<T, bool>? where) : IEnumerator<U>, ICountable
    where TIter : struct, IEnumerator<T>, ICountable
{
    private readonly Func<T, U> _select = Argument.Required(select);
    private readonly Func<T, bool> _where = where ?? FuncUtil<T>.ReturnTrue;
    /// <summary>
    /// Must not be readonly: MoveNext would then advance a temporary copy, and the walk would never
    /// move on.
    /// </summary>
    private TIter _iter = iter;

    public readonly U Current => _select(_iter.Current);

    readonly object? IEnumerator.Current => Current;

    public bool MoveNext()
    {
        while (_iter.MoveNext())
        {
            // Reads the inner Current even when no test was given. If the inner enumerator
            // projects too, its projection runs here and again whenever this Current is read.
            if (_where(_iter.Current)) return true;
        }
        return false;
    }

    public void Reset() => _iter.Reset();

    public void Dispose() => _iter.Dispose();

    public readonly bool TryGetCount(out int count)
    {
        count = 0;
        // The exact count passes through only when no test was given, since a test may drop
        // elements. The count is set beforehand because the right-hand call may be skipped.
        return _where == FuncUtil<T>.ReturnTrue && _iter.TryGetCount(out count);
    }

    /// <summary>
    /// A test can only drop elements, so the inner bound still holds: of 5 elements, at most 5
    /// pass.
    /// </summary>
    public readonly bool TryGetMaxCount(out int maxCount) => _iter.TryGetMaxCount(out maxCount);
}

/// <summary>Projects the elements that pass a test. Both functions get a value of the caller first.</summary>
public struct SelectWhere<TIter, P, T, U>(TIter iter, P param, Func<P, T, U> select, Func<P, T, bool>? where) : IEnumerator<U>, ICountable
    where TIter : struct, IEnumerator<T>, ICountable
{
    private readonly Func<P, T, U> _select = Argument.Required(select);
    private readonly Func<P, T, bool> _where = where ?? FuncUtil<P, T>.ReturnTrue;
    private TIter _iter = iter;

    public readonly U Current => _select(param, _iter.Current);

    readonly object? IEnumerator.Current => Current;

    public bool MoveNext()
    {
        while (_iter.MoveNext())
        {
            if (_where(param, _iter.Current)) return true;
        }
        return false;
    }

    public void Reset() => _iter.Reset();

    public void Dispose() => _iter.Dispose();

    public readonly bool TryGetCount(out int count)
    {
        count = 0;
        return _where == FuncUtil<P, T>.ReturnTrue && _iter.TryGetCount(out count);
    }

    public readonly bool TryGetMaxCount(out int maxCount) => _iter.TryGetMaxCount(out maxCount);
}
