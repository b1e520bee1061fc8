using System;
using System.Collections.Generic;
using CV.Core.Collections;
using Xunit;

namespace Lyrra.Tests;

public class CacheTests
{
    [Fact]
    public void A_rented_instance_comes_back_and_is_lent_again()
    {
        var cache = new ConcurrentCache<string, List<int>>();
        int made = 0;
        List<int> Rent()
        {
            using var rented = cache.Rent("key", _ => [made++], list => list.Add(7));
            return rented;
        }

        List<int> first = Rent();
        Rows.AreEqual(("0 7", first), (true, ReferenceEquals(first, Rent())), ("0 7 7 7", first));
        Rows.AreEqual(
            (false, cache.Add("key", first)),
            (false, cache.Add("key", null)),
            (false, cache.TryTake("other", out _)),
            (true, cache.TryTake("key", out _)),
            (false, cache.TryTake("key", out _)),
            (1, made));
        Rows.Fail(("ArgumentNullException factory", () => new ConcurrentCache<string>().Rent(null!)));
    }

    [Fact]
    public void Released_values_are_requested_in_their_order()
    {
        var pool = new PooledDictionary<int, string>();
        pool.Release(1, "a");
        pool.Release(1, "b");
        Rows.AreEqual(
            (0, pool.Count(2)),
            (2, pool.Count(1)),
            ("a", pool.Request(1)),
            ("b", pool.Request(1, () => "new")),
            ("new", pool.Request(1, () => "new")),
            (null, pool.Request(1)));
    }
}
