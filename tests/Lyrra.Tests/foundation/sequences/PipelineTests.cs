/*
 * Checks the lazy pipelines over lists, dictionaries and plain enumerables: their elements, what
 * they know about their length, and that walking them costs no memory. Text turns a pipeline into
 * one line, with "=" before an exact count, "<" before an upper bound and "?" when neither is
 * known. Filters lose the exact count but keep the bound of their source, whereas Take, Skip,
 * Slice and Concat compute a new exact one.
 */
using System;
using System.Collections.Generic;
using CV.Core.Extensions;
using CV.Core.Linq;
using Xunit;

namespace Lyrra.Tests;

public class PipelineTests
{
    private static readonly IReadOnlyList<int> _numbers = [1, 2, 3, 4, 5];
    private static readonly IReadOnlyList<int>? _missing = null;

    [Fact]
    public void Pipelines_give_their_elements_and_know_their_number()
    {
        // Has no last element, so a walk over it ends only if the slice stops by itself.
        IEnumerable<int> Endless()
        {
            for (int n = 0; ; n++) yield return n;
        }

        // The second number is an end index and not a length: 2 and 4 give the elements 2 and 3.
        // In the same way Slice(-2, 5) below counts its start from the end and gives indexes 3 and
        // 4.
        var slice = new SliceEnumerator<EnumeratorStruct<int>, int>(new(Endless()), 2, 4);
        Rows.AreEqual(
            (" = 0", Text(CV.Core.Linq.Enumerable.Empty<int>())),
            (" = 0", Text(_missing.ToEnumerable())),
            ("1 2 3 4 5 = 5", Text(((IEnumerable<int>)_numbers).ToEnumerable())),
            ("2 4 6 8 10 = 5", Text(_numbers.Select(n => n * 2))),
            ("3 4 5 6 7 = 5", Text(_numbers.Select(2, (more, n) => n + more))),
            ("2 4 < 5", Text(_numbers.Where(n => n % 2 == 0))),
            ("4 5 < 5", Text(_numbers.Where(3, (least, n) => n > least))),
            ("40 < 5", Text(_numbers.Where(n => n % 2 == 0).Select(n => n * 10).Where(n => n > 20))),
            ("1 2 = 2", Text(_numbers.Take(2))),
            ("1 2 3 4 5 = 5", Text(_numbers.Take(10))),
            ("5 = 1", Text(_numbers.Skip(4))),
            (" = 0", Text(_numbers.Skip(9))),
            ("4 5 = 2", Text(_numbers.TakeSlice(3, int.MaxValue))),
            ("4 5 = 2", Text(_numbers.Slice(-2, 5))),
            ("2 3 4 = 3", Text(_numbers.Slice(1, -1))),
            (" = 0", Text(_numbers.Slice(4, 2))),
            ("1 2 3 4 5 1 2 3 4 5 = 10", Text(_numbers.Concat(_numbers))),
            ("[a, 1] = 1", Text(new Dictionary<string, int> { ["a"] = 1 }.ToEnumerable())),
            ("2 3 ?", Text(new Enumerable<SliceEnumerator<EnumeratorStruct<int>, int>, int>(slice))),
            (16, _numbers.Aggregate(1, (sum, n) => sum + n)),
            (5, _numbers.Aggregate(1, 2, 0, (sum, n) => sum + n)),
            (6, _numbers.AggregateIf(0, n => n % 2 == 0, (sum, n) => sum + n)),
            (15, _numbers.Sum()),
            (0, _missing.Sum(n => n)));
        Rows.Fail(
            ("ArgumentNullException select", () => _numbers.Select((Func<int, int>)null!)),
            ("ArgumentNullException aggregator", () => _missing.Aggregate(0, null!)));
    }

    [Fact]
    public void Walking_a_pipeline_allocates_nothing()
    {
        int Walk()
        {
            int sum = 0;
            foreach (int n in _numbers.Where(static n => n > 1).Select(static n => n * 2)) sum += n;
            return sum;
        }

        // The first walk creates the cached delegates of the two lambdas, which would otherwise
        // count as allocations of the measured one. The lambdas are static so that they can't
        // capture anything and need a new object per walk.
        Walk();
        long before = GC.GetAllocatedBytesForCurrentThread();
        // 2, 3, 4 and 5 pass the filter and are doubled: 4 + 6 + 8 + 10 = 28.
        int sum = Walk();
        Assert.Equal((28, 0), (sum, GC.GetAllocatedBytesForCurrentThread() - before));
    }

    /// <summary>The elements of a second walk, with their exact number or an upper bound.</summary>
    private static string Text<TIter, T>(Enumerable<TIter, T> pipeline) where TIter : struct, IEnumerator<T>, ICountable
    {
        // The elements are thrown away here; if this walk used the pipeline up, the join below
        // would come out short.
        foreach (T _ in pipeline) { }
        string items = string.Join(' ', pipeline);
        if (pipeline.TryGetCount(out int count)) return $"{items} = {count}";
        return pipeline.TryGetMaxCount(out int most) ? $"{items} < {most}" : $"{items} ?";
    }
}
