using System;
using System.Collections;
using System.Collections.Generic;
using CV.Linq;
using Xunit;

namespace Lyrra.Tests;

public class EnumerableTests
{
    private static readonly int[] _numbers = [1, 2, 5, 3];
    private static readonly IEnumerable<int>? _missing = null;
    private static readonly Func<int, bool>? _noTest = null;

    [Fact]
    public void Lazy_operators_give_these_elements()
    {
        Rows.AreEqual(
            ("", Enumerable.Empty<int>()),
            ("", _missing.OrEmpty()),
            ("7 7", Enumerable.Repeat(7, 2)),
            ("", Enumerable.Repeat(7, -1)),
            ("1 2 5 3", _numbers.AsEnumerable()),
            ("1 2 5 3", ((IEnumerable)_numbers).Cast<int>()),
            ("a  b", new object[] { "a", 1, "b" }.AsType<string>()),
            ("10 20 50 30", _numbers.Select(n => n * 10)),
            ("0 2 10 9", _numbers.Select((n, i) => n * i)),
            ("5 5 5 5 5 3 3 3", _numbers.SelectMany(n => n < 3 ? null : Enumerable.Repeat(n, n))),
            ("1 2 3", _numbers.Where(n => n < 4)),
            ("2 3", _numbers.Where((_, i) => i % 2 == 1)),
            ("-5 -3", _numbers.WhereSelect(n => n > 2, n => -n)),
            ("-5 -3", _numbers.SelectWhere(n => -n, n => n < -2)),
            ("5 3", _numbers.Skip(2)),
            ("", _numbers.Skip(9)),
            ("5 3", _numbers.SkipWhile(n => n < 4)),
            ("1 2", _numbers.Take(2)),
            ("1 2", _numbers.TakeWhile(n => n < 4)),
            ("1 2 5 3 1 2 5 3", _numbers.Concat(_numbers)),
            ("1 2 5 3", _missing.Concat(_numbers)),
            ("1 2 5 3", _numbers.Concat(null)),
            ("1a 2b", _numbers.Zip("ab", (n, c) => $"{n}{c}")),
            ("", _missing.Select(n => n)),
            ("", _missing.Skip(0)),
            ("", _missing.SkipWhile(null!)),
            ("", _numbers.Select((Func<int, int>?)null)),
            ("", _numbers.Where(_noTest)),
            ("", _numbers.WhereSelect(n => true, (Func<int, int>?)null)));

        var growing = new List<int> { 1, 2, 3 };
        IEnumerable<int> odd = growing.Where(n => n % 2 == 1).Skip(1);
        Rows.AreEqual(("3", odd));
        growing.Add(5);
        Rows.AreEqual(("3 5", odd));
    }

    [Fact]
    public void Eager_operators_give_these_values()
    {
        int[] none = [];
        string[] words = ["bb", "a", "cc", "d"];
        Comparison<string> byLength = (a, b) => a.Length - b.Length;
        Rows.AreEqual(
            (true, _missing.IsNullOrEmpty()),
            (true, Enumerable.Empty<int>().IsNullOrEmpty()),
            (false, none.IsNotNullOrEmpty()),
            (true, _numbers.Any()),
            (true, words.Any(w => w != "a")),
            (false, _missing.Any(n => true)),
            (false, _missing.All(n => true)),
            (true, none.All(n => false)),
            (false, _numbers.All(n => n < 5)),
            (true, Enumerable.Contains(_numbers, 5)),
            (true, Enumerable.Contains(words, "CC", StringComparer.OrdinalIgnoreCase)),
            (false, Enumerable.Contains(words, "a", null)),
            (4, Enumerable.Count(_numbers)),
            (3, _numbers.Count(n => n < 5)),
            (1, _numbers.FirstOrDefault(9)),
            (9, none.FirstOrDefault(9)),
            (5, _numbers.FirstOrDefault(n => n > 2, 9)),
            (3, _numbers.LastOrDefault(9)),
            (3, _numbers.Select(n => n).LastOrDefault()),
            (2, _numbers.LastOrDefault(n => n < 3, 9)),
            (9, _numbers.Select(n => n).LastOrDefault(n => n > 5, 9)),
            (5, _numbers.ElementAt(2)),
            (9, _numbers.ElementAt(-1, 9)),
            (9, _numbers.ElementAt(4, 9)),
            ("-1253", _numbers.Aggregate("-", (text, n) => text + n)),
            (int.MinValue, new[] { int.MaxValue, 1 }.Sum()),
            (5, _numbers.Max()),
            (1, _numbers.Min()),
            (0, none.Max()),
            ("bb", words.Max(byLength)),
            ("a", words.Min(byLength)),
            ("d", words.Max(Comparer<string>.Create((a, b) => b.Length.CompareTo(a.Length) * 2 + a.CompareTo(b)))),
            (2, words.Max(w => w.Length)),
            (0, _missing.ToList().Count));
    }

    [Fact]
    public void Sources_are_read_no_further_than_needed_and_disposed()
    {
        (int Reads, Action<IEnumerable<int>> Use)[] rows =
        [
            (2, s => s.Take(2).ToList()),
            (0, s => s.Take(0).ToList()),
            (3, s => s.TakeWhile(n => n < 3).ToList()),
            (1, s => s.IsNullOrEmpty()),
            (2, s => s.Any(n => n == 2)),
            (2, s => s.Select(n => n).Concat(s).ElementAt(1)),
            (1, s => s.Zip(s, (a, b) => a + b).Take(1).ToList()),
            (3, s => s.CopyTo(new int[4], 1)),
            (2, s => Enumerable.Coalesce((a, b) => a < b, s, [1, 9]).Take(2).ToList()),
            (1, s => s.CreateMap(s, (a, b) => a == b).FirstOrDefault()),
        ];
        for (int row = 0; row < rows.Length; row++)
        {
            int reads = 0, open = 0;
            IEnumerable<int> Source()
            {
                open++;
                try
                {
                    for (int n = 1; n < 100; n++)
                    {
                        reads = Math.Max(reads, n);
                        yield return n;
                    }
                }
                finally
                {
                    open--;
                }
            }

            rows[row].Use(Source());
            Assert.Equal((row, rows[row].Reads, 0), (row, reads, open));
        }
    }

    [Fact]
    public void Missing_or_wrong_arguments_fail_when_they_are_needed()
    {
        IEnumerable<int> pairs = _missing!.Zip(_numbers, (a, b) => a + b);
        Rows.Fail(
            ("ArgumentNullException lhs_", () => pairs.Any()),
            ("NullReferenceException", () => Enumerable.Count(null!)),
            ("NullReferenceException", () => _numbers.SkipWhile(null!).Any()),
            ("ArgumentException", () => _numbers.ToDictionary(n => n / 4, n => n)),
            ("ArgumentNullException array_", () => _missing.CopyTo(null!, 0)),
            ("IndexOutOfRangeException", () => _missing.CopyTo([], 0)));

        using IEnumerator<string> words = new object[] { "a", 1, "b" }.Cast<string>().GetEnumerator();
        Assert.True(words.MoveNext());
        Assert.Throws<InvalidCastException>(() => words.MoveNext());
        Assert.False(words.MoveNext());
        Assert.Throws<NotSupportedException>(words.Reset);
    }

    [Fact]
    public void An_array_is_as_long_as_its_collection_says()
    {
        Assert.Equal([1, 2, 0], new Miscounted().ToArray());
        Assert.Equal([1, 2], new Miscounted().Select(n => n).ToArray());
    }

    [Fact]
    public void Coalesce_merges_what_is_in_order()
    {
        Rows.AreEqual(
            ("1 2 3 4 5 6 7 8 9", Enumerable.Coalesce((a, b) => a < b, [1, 4, 7], [2, 5], [3.0, 6, 8, 9])),
            ("2 3 1", Enumerable.Coalesce((a, b) => a < b, [3, 1], [2.0])),
            ("5.1 5.2", Enumerable.Coalesce((a, b) => (int)a < (int)b, [5.1], [5.2])),
            ("5.2 5.1", Enumerable.Coalesce((a, b) => (int)a <= (int)b, [5.1], [5.2])),
            ("1 2", Enumerable.Coalesce((_, _) => throw new InvalidOperationException(), null, [], [1.0, 2])),
            ("", Enumerable.Coalesce(null, [1.0])),
            ("", Enumerable.Coalesce<double>((a, b) => a < b, null)));
    }

    [Theory]
    [InlineData("abc", "abc", "aa bb cc")]
    [InlineData("abc", "axbc", "aa bb cc")]
    [InlineData("axb", "ab", "aa bb")]
    [InlineData("ba", "ab", "bb aa")]
    [InlineData("xa", "ya", "aa")]
    [InlineData("a", "", "")]
    [InlineData("", "a", "")]
    [InlineData("abcd", "dcba", "aa bb cc dd")]
    [InlineData("xabc", "bca", "aa bb cc")]
    [InlineData("ab", "xyzba", "aa bb")]
    [InlineData("xyzba", "ab", "bb aa")]
    [InlineData("aab", "baa", "aa aa bb")]
    public void CreateMap_pairs_what_matches_in_the_order_of_the_left_side(string left, string right, string expected) =>
        Assert.Equal(expected, string.Join(' ', left.CreateMap(right, (a, b) => a == b).Select(pair => $"{pair.Key}{pair.Value}")));

    private sealed class Miscounted : ICollection<int>
    {
        public int Count => 3;
        public bool IsReadOnly => true;
        public void Add(int item) => throw new NotSupportedException();
        public void Clear() => throw new NotSupportedException();
        public bool Contains(int item) => throw new NotSupportedException();
        public void CopyTo(int[] array, int arrayIndex) => throw new NotSupportedException();
        public bool Remove(int item) => throw new NotSupportedException();
        public IEnumerator<int> GetEnumerator() => ((IEnumerable<int>)[1, 2]).GetEnumerator();
        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
