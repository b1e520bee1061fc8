/*
 * Checks the list extensions by rows that pair an expected with an actual value, where text stands
 * for the elements of a sequence. One test covers calls that read a list and treat a null list as
 * empty, the other covers calls that change a list in place. The arguments are evaluated from top
 * to bottom before Rows compares anything, so a row may rely on the calls above it.
 */
using System;
using System.Collections.Generic;
using CV.Core.Extensions;
using Xunit;

namespace Lyrra.Tests;

public class ListExtensionsTests
{
    private static readonly IReadOnlyList<int> _numbers = [1, 2, 3, 4, 5];
    private static readonly IReadOnlyList<int>? _missing = null;

    [Fact]
    public void Lists_are_searched_folded_and_copied()
    {
        IReadOnlyList<string> words = ["aa", "bbbbb", "ccccc"];
        // CopySelected fills this from index 1 with two elements and returns 5; the zeros at both
        // ends show that nothing else is written.
        var target = new int[4];
        Rows.AreEqual(
            (true, _missing.All(n => false)),
            (false, _numbers.All(n => n < 5)),
            (false, _missing.Any(n => true)),
            (true, _numbers.Any(4, (least, n) => n > least)),
            (0, _missing.Count(n => true)),
            (2, _numbers.Count(1, 3, n => n % 2 == 0)),
            (9, _numbers.SumIf(n => n % 2 == 1, n => n)),
            (3, _numbers.FindIndex(3, (least, n) => n > least)),
            (-1, _numbers.FindIndex(0, 3, 3, (least, n) => n > least)),
            (1, _numbers.FindLastIndex(3, (end, n) => n < end)),
            (-1, _numbers.FindLastIndex(4, 2, 4, (end, n) => n < end)),
            (("bbbbb", 5), words.MaxOrDefaultSelected(word => word.Length)),
            ((0, 0), _missing.MaxOrDefaultSelected(n => n)),
            (1, _numbers.Min(10, n => n)),
            (0, _numbers.Min(0, n => n)),
            (5, _numbers.CopySelected(target, 1, 2, n => n * 10)),
            ("0 10 20 0", target),
            ("30 40", _numbers.Transform(2, 2, 10, (factor, n) => n * factor)),
            (null, _missing.Transform(n => n)),
            ("1 2 3 4 5", _numbers.ToList()));
        // A null delegate is refused even for a null list, so that check has to come before the
        // shortcut for missing lists. Transform(3, 3) fails because it asks for indexes 3 to 5 of
        // five elements.
        Rows.Fail(
            ("ArgumentNullException predicate", () => _missing.Any(null!)),
            ("ArgumentNullException selector", () => _missing.Min(0, (Func<int, int>)null!)),
            ("ArgumentOutOfRangeException", () => _numbers.Transform(3, 3, n => n)));
    }

    [Fact]
    public void Elements_are_erased_parted_and_removed_in_place()
    {
        List<int> Of(params int[] items) => [.. items];
        // Erasing moves the kept elements to the front and returns their number: 1 2 3 2 4 without
        // 2 gives 3, while Count stays 5. EraseIf then looks at those three only. Partition
        // returns an index of the whole list: from index 1, two elements match, which gives 3.
        List<int> erased = Of(1, 2, 3, 2, 4), parted = Of(1, 2, 3, 4), range = Of(9, 1, 2, 3, 4, 9);
        List<int> removed = Of(1, 2, 3, 2), selected = Of(11, 2, 13, 21, 4);
        Rows.AreEqual(
            (3, erased.EraseAll(2)),
            ("1 3 4", erased.GetRange(0, 3)),
            (5, erased.Count),
            (1, erased.EraseIf(3, 1, (least, n) => n > least)),
            (2, parted.Partition(n => n % 2 == 0)),
            ("2 4", parted.GetRange(0, 2)),
            (3, range.Partition(1, 4, 2, (most, n) => n <= most)),
            (4, range.Partition(1, 3, n => true)),
            (null, range.IndexOfNot(0, 6, n => true)),
            (2, removed.RemoveAll(2)),
            ("1 3", removed),
            (true, selected.ContainsSelected(n => n % 10, 3)),
            ((11, 1), selected.FirstSelectedOrDefault(n => n % 10, 1)),
            (2, selected.RemoveAllSelected(n => n % 10, 1)),
            ("2 13 4", selected));
        Rows.Fail(
            ("ArgumentNullException list", () => ListExtensions.RemoveAllSelected<int, int>(null!, null!, 0)),
            ("ArgumentOutOfRangeException", () => erased.EraseAll(6, 1, EqualityComparer<int>.Default)));
    }
}
