using System;
using System.Collections;

namespace CV.Core;

/// <summary>Arrays of any rank as lists: the last index runs fastest.</summary>
internal static class ArrayElements
{
    public static int[] GetLengths(this Array array_)
    {
        var lengths = new int[array_.Rank];
        for (int i = 0; i < lengths.Length; i++) lengths[i] = array_.GetLength(i);
        return lengths;
    }

    /// <summary>Stores an element of an array at its running index; to any other list, elements are added one after the other.</summary>
    public static void Put(this IList list_, int index_, object? value_)
    {
        if (list_ is not Array array) list_.Add(value_);
        else if (array is object?[] objects) objects[index_] = value_;
        else if (array.Rank == 1) array.SetValue(value_, index_);
        else
        {
            int[] indices = array.GetLengths();
            for (int i = indices.Length - 1; i >= 0; i--) (index_, indices[i]) = Math.DivRem(index_, indices[i]);
            array.SetValue(value_, indices);
        }
    }
}
