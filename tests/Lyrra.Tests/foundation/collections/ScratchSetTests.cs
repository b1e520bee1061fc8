/*
 * Checks the order, the equality and the creation of a scratch set, and the sizes that its prime
 * helper computes. Order matters in these tests because items are listed by slot, and a removal
 * leaves a slot for a later item to fill.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class ScratchSetTests
{
    [Fact]
    public void A_new_item_takes_the_place_of_the_one_removed_last()
    {
        using ScratchSet<string?> set = ScratchSet.Create<string?>();
        Assert.True(set.Add("a") && set.Add(null) && set.Add("c"));
        Assert.False(set.Add(null));
        Assert.True(set.Remove(null));
        Assert.False(set.Remove(null));
        // "d" lands in the slot that null left between "a" and "c".
        set.Add("d");
        Assert.Equal(["a", "d", "c"], set.ToArray());
    }

    [Fact]
    public void An_emptied_set_keeps_the_order_of_what_comes_next()
    {
        using ScratchSet<int> set = ScratchSet.Create([1, 2, 2, 3]);
        Assert.Equal(3, set.Count);
        foreach (int item in new[] { 1, 2, 3 }) set.Remove(item);
        // Reusing the freed slots in reverse would list 6, 5, 4, so a set that has become empty
        // must fill from the front again.
        foreach (int item in new[] { 4, 5, 6 }) set.Add(item);
        Assert.Equal([4, 5, 6], set.ToArray());
    }

    [Fact]
    public void Sets_are_made_of_what_collections_give()
    {
        using ScratchSet<string> words = ScratchSet.Create(["a", "B", "A"], StringComparer.OrdinalIgnoreCase, "", (_, word) => word);
        // "A" equals "a" under this comparer, and the spelling that came first stays.
        Assert.Equal(["a", "B"], words.ToArray());
        using ScratchSet<int> values = ScratchSet.Create(new Dictionary<string, int> { ["a"] = 1, ["b"] = 1 }, pair => pair.Value);
        Assert.Equal([1], values.ToArray());
        // A null collection counts as an empty one.
        Assert.Empty(ScratchSet.Create((IList<int>?)null));
        Assert.Equal("selector", Assert.Throws<ArgumentNullException>(() => ScratchSet.Create([1], (Func<int, int>)null!)).ParamName);
        Assert.Equal("comparer", Assert.Throws<ArgumentNullException>(() => new ScratchSet<int>(null!, 0)).ParamName);
    }

    /// <summary>
    /// 4 leads to 7 and not to 5, so the result need not be the nearest prime. 8,000,000 comes back
    /// unchanged.
    /// </summary>
    [Theory]
    [InlineData(4, 7)]
    [InlineData(7, 7)]
    [InlineData(8_000_000, 8_000_000)]
    public void Table_sizes_are_primes(int least, int size) => Assert.Equal(size, PrimeHelper.GetPrime(least));

    /// <summary>
    /// 1 doubles to 2 and moves up to 3. Twice 1,500,000,000 does not fit an int, so the largest
    /// allowed size is used.
    /// </summary>
    [Theory]
    [InlineData(1, 3)]
    [InlineData(4_000_000, 8_000_000)]
    [InlineData(1_500_000_000, PrimeHelper.cMaxPrimeArrayLength)]
    public void Tables_grow_to_twice_their_size(int old, int size) => Assert.Equal(size, PrimeHelper.ExpandPrime(old));
}
