/*
 * Exercises pools of reusable objects: one built from a factory and a reset action, the static
 * list, set, dictionary and array pools, and one shared by threads. xUnit makes a new instance for
 * each test, so `_pool` starts out empty, while the static pools keep their items between calls.
 * The tests of reuse rely on the last item returned being the next one taken, so nothing else may
 * use the same element type in between.
 */
using System;
using System.Collections.Generic;
using System.Threading;
using System.Threading.Tasks;
using CV.Core.CollectionPool;
using Xunit;

namespace Lyrra.Tests;

public class PoolTests
{
    private readonly Pool<List<int>> _pool = new(() => [], list => list.Clear());

    [Fact]
    public void The_item_returned_last_is_taken_first()
    {
        List<int> a = [1];
        List<int> b = [2];
        _pool.Return(a);
        // A null is ignored, so both counts below are 2.
        _pool.Return(null);
        _pool.Return(b);

        Assert.Equal((2, 2), (_pool.Count, _pool.HighWaterCount));
        Assert.Same(b, _pool.Get());
        Assert.Same(a, _pool.Get());
        Assert.Empty(a);
        // The pool is empty by now, so the factory has to make a new list.
        Assert.NotSame(a, _pool.Get());
    }

    [Fact]
    public void The_number_of_free_items_can_be_set_and_limited()
    {
        _pool.Count = 5;
        // Lowering the limit drops three of the five free items; the high-water count still
        // remembers the 5.
        _pool.MaxCount = 2;
        Assert.Equal((2, 5), (_pool.Count, _pool.HighWaterCount));

        List<int> dropped = [1];
        // The pool is full and does not keep this list, yet the reset action still empties it.
        _pool.Return(dropped);
        Assert.Equal(2, _pool.Count);
        Assert.Empty(dropped);

        _pool.Clear();
        Assert.Equal((0, 5), (_pool.Count, _pool.HighWaterCount));
    }

    [Fact]
    public void An_item_in_use_comes_back_when_the_use_ends()
    {
        List<int> used;
        using (_pool.Use(out used)) Assert.Equal(0, _pool.Count);
        Assert.Same(used, _pool.Get());
        // A default returner belongs to no pool, and disposing it must do nothing.
        default(Pool<List<int>>.Returner).Dispose();
    }

    [Fact]
    public void Shared_collections_come_back_empty_and_can_start_with_items()
    {
        using (ListPool<byte>.Use([1, 2, 2], out List<byte> list)) Assert.Equal([1, 2, 2], list);
        Assert.Empty(ListPool<byte>.Get());
        Assert.Equal([1, 2], HashSetPool<byte>.Get([1, 2, 2]));

        Dictionary<byte, byte> used;
        using (DictionaryPool<byte, byte>.Use(out used)) used[1] = 1;
        Assert.Same(used, DictionaryPool<byte, byte>.Get());
        Assert.Empty(used);
    }

    [Fact]
    public void Threads_never_share_an_item()
    {
        var pool = new ThreadSafePool<int[]>(() => new int[1]);
        int shared = 0;
        Parallel.For(0, 100_000, _ =>
        {
            using (pool.Use(out int[] item))
            {
                // The slot counts the current users of the array, so any result but 1 means that
                // two threads hold it.
                if (Interlocked.Increment(ref item[0]) != 1) Interlocked.Increment(ref shared);
                Interlocked.Decrement(ref item[0]);
            }
        });
        Assert.Equal(0, shared);
        // With all uses over, every array made is free again, which is also the most that were
        // ever free.
        Assert.Equal(pool.HighWaterCount, pool.Count);
    }

    [Fact]
    public void Shared_arrays_have_exactly_the_length_asked_for_and_come_back_cleared()
    {
        var three = new short[] { 1, 2, 3 };
        ArrayPool<short>.Return(three);
        Assert.Equal(4, ArrayPool<short>.Get(4).Length);
        Assert.Same(three, ArrayPool<short>.Get(3));
        Assert.Equal([0, 0, 0], three);
        Assert.Same(ArrayPool<short>.Get(0), ArrayPool<short>.Get(-3));

        // The values go in from the front, 7 and then 8, and the rest stays zero. Four values for
        // three places are refused below.
        using (ArrayPool<short>.Use(3, out short[] filled, 7, [8])) Assert.Equal([7, 8, 0], filled);
        var error = Assert.Throws<InvalidOperationException>(() => ArrayPool<short>.Use(3, out _, 7, [8, 9, 10]));
        Assert.Equal("vs_.length >= length_", error.Message);
        Assert.Throws<ArgumentOutOfRangeException>(() => ArrayPool<short>.Use(0, out _, 7));
        Assert.Throws<ArgumentOutOfRangeException>(() => ArrayPool<short>.Use(-1, out _));
    }

    [Fact]
    public void An_array_of_a_derived_type_is_not_handed_to_users_of_the_base_type()
    {
        // Array covariance allows this assignment, but storing anything other than a string in the
        // array would throw.
        object[] texts = new string[5];
        ArrayPool<object>.Return(texts);
        Assert.NotSame(texts, ArrayPool<object>.Get(5));
    }

    [Fact]
    public void Arrays_can_be_pooled_by_a_type_known_only_at_run_time()
    {
        Array used;
        using (ArrayPool.Use(typeof(Guid), 2, out used)) Assert.IsType<Guid[]>(used);
        // The pool chosen by a run-time type is the same one that the generic class uses.
        Assert.Same(used, ArrayPool<Guid>.Get(2));
        ArrayPool.Return(used);
        Assert.Same(used, ArrayPool.Get(typeof(Guid), 2));
    }
}
