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
    public static bool Chance(this Random random_, FixedPointNumber chance_) =>
        chance_ >= FixedPointNumber.One
        || chance_ > FixedPointNumber.Zero && (long)(random_.Int() / Random.MaxIntPlusOne * (FixedPointNumber.OneL + 1)) <= chance_.Raw;

    /// <summary>An index, chosen in proportion to the weights; -1 without a draw when they are all zero.</summary>
    public static int Weights(this Random random_, params ReadOnlySpan<FixedPointNumber> weights_)
    {
        FixedPointNumber sum = FixedPointNumber.Zero;
        foreach (FixedPointNumber weight in weights_)
        {
            if (weight < FixedPointNumber.Zero) throw new InvalidOperationException("Negative weights are not supported");
            sum += weight;
        }

        if (sum == FixedPointNumber.Zero) return -1;

        FixedPointNumber rest = random_.Range(FixedPointNumber.Zero, sum);
        for (int i = 0; i < weights_.Length; i++)
        {
            if (rest < weights_[i]) return i;
            rest -= weights_[i];
        }

        return -1;
    }

    /// <summary>One item; without a draw when there is no choice.</summary>
    public static T Choose<T>(this Random random_, IList<T> values_, FixedPointNumber[]? weights_ = null)
    {
        ArgumentNullException.ThrowIfNull(values_);
        if (values_.Count < 1) throw new ArgumentException("values_.Length < 1");
        if (values_.Count == 1) return values_[0];

        int index = weights_ != null ? random_.Weights(weights_) : random_.Range(0, values_.Count - 1);
        return (uint)index < values_.Count ? values_[index] : throw new IndexOutOfRangeException();
    }

    /// <summary>Different items, in the order in which they were drawn.</summary>
    public static IList<T> ChooseN<T>(this Random random_, IList<T> values_, int n_, FixedPointNumber[]? weights_ = null)
    {
        if (n_ >= values_.Count) return random_.Shuffle(values_);

        List<T> values = [.. values_];
        List<FixedPointNumber>? weights = weights_?.ToList();
        var chosen = new T[Math.Max(n_, 0)];
        for (int i = 0; i < n_; i++)
        {
            int index = weights != null ? random_.Weights(CollectionsMarshal.AsSpan(weights)) : random_.Range(0, values.Count - 1);
            chosen[i] = values[index];
            values.RemoveAt(index);
            weights?.RemoveAt(index);
        }

        return chosen;
    }

    /// <summary>A shuffled copy.</summary>
    public static List<T> Shuffle<T>(this Random random_, IEnumerable<T> list_)
    {
        List<T> shuffled = [.. list_];
        shuffled.Shuffle(random_);
        return shuffled;
    }

    /// <summary>Shuffles the list itself.</summary>
    public static void Shuffle(this IList list_, Random random_)
    {
        for (int count = list_.Count; count > 1; count--)
        {
            int index = random_.Range(0, count - 1);
            (list_[index], list_[count - 1]) = (list_[count - 1], list_[index]);
        }
    }
}
