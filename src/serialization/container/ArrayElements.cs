using System;
using System.Collections;

namespace CV.Core;

/// <summary>Arrays of any rank as lists: the last index runs fastest.</summary>
internal static class ArrayElements
{
    public static int[] GetLengths(this Array array)
    {
        var lengths = new int[array.Rank];
        for (int i = 0; i < lengths.Length; i++) lengths[i] = array.GetLength(i);
        return lengths;
    }

    /// <summary>Stores an element of an array at its running index; to any other list, elements are added one after the other.</summary>
    public static void Put(this IList list, int index, object? value)
    {
        if (list is not Array array) list.Add(value);
        else if (array is object?[] objects) objects[index] = value;
        else if (array.Rank == 1) array.SetValue(value, index);
        else
        {
            int[] indices = array.GetLengths();
            for (int i = indices.Length - 1; i >= 0; i--) (index, indices[i]) = Math.DivRem(index, indices[i]);
            array.SetValue(value, indices);
        }
    }
}
