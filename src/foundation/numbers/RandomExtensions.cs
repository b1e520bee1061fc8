using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.InteropServices;

namespace CV.Core;

/// <summary>Chances, picks and shuffles. How many draws each makes is part of what saved simulations replay.</summary>
public static class RandomExtensions
{
    /// <summary>Draws only when the chance is between zero and one.</summary>
    public static bool Chance(this Random random, FixedPointNumber chance) =>
        chance >= FixedPointNumber.One
        || chance > FixedPointNumber.Zero && (long)(random.Int() / Random.MaxIntPlusOne * (FixedPointNumber.OneL + 1)) <= chance.Raw;

    /// <summary>An index, chosen in proportion to the weights; -1 without a draw when they are all zero.</summary>
    public static int Weights(this Random random, params ReadOnlySpan<FixedPointNumber> weights)
    {
        FixedPointNumber sum = FixedPointNumber.Zero;
        foreach (FixedPointNumber weight in weights)
        {
            if (weight < FixedPointNumber.Zero) throw new InvalidOperationException("Negative weights are not supported");
            sum += weight;
        }

        if (sum == FixedPointNumber.Zero) return -1;

        FixedPointNumber rest = random.Range(FixedPointNumber.Zero, sum);
        for (int i = 0; i < weights.Length; i++)
        {
            if (rest < weights[i]) return i;
            rest -= weights[i];
        }

        return -1;
    }

    /// <summary>One item; without a draw when there is no choice.</summary>
    public static T Choose<T>(this Random random, IList<T> values_, FixedPointNumber[]? weights = null)
    {
        ArgumentNullException.ThrowIfNull(values_);
        if (values_.Count < 1) throw new ArgumentException("values_.Length < 1");
        if (values_.Count == 1) return values_[0];

        int index = weights != null ? random.Weights(weights) : random.Range(0, values_.Count - 1);
        return (uint)index < values_.Count ? values_[index] : throw new IndexOutOfRangeException();
    }

    /// <summary>Different items, in the order in which they were drawn.</summary>
    public static IList<T> ChooseN<T>(this Random random, IList<T> source, int n, FixedPointNumber[]? chances = null)
    {
        if (n >= source.Count) return random.Shuffle(source);

        List<T> values = [.. source];
        List<FixedPointNumber>? weights = chances?.ToList();
        var chosen = new T[Math.Max(n, 0)];
        for (int i = 0; i < n; i++)
        {
            int index = weights != null ? random.Weights(CollectionsMarshal.AsSpan(weights)) : random.Range(0, values.Count - 1);
            chosen[i] = values[index];
            values.RemoveAt(index);
            weights?.RemoveAt(index);
        }

        return chosen;
    }

    /// <summary>A shuffled copy.</summary>
    public static List<T> Shuffle<T>(this Random random, IEnumerable<T> list)
    {
        List<T> shuffled = [.. list];
        shuffled.Shuffle(random);
        return shuffled;
    }

    /// <summary>Shuffles the list itself.</summary>
    public static void Shuffle(this IList list, Random random)
    {
        for (int count = list.Count; count > 1; count--)
        {
            int index = random.Range(0, count - 1);
            (list[index], list[count - 1]) = (list[count - 1], list[index]);
        }
    }
}
