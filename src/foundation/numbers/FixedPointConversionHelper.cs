using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>Exchanges numbers and doubles, in place, throughout a tree of dictionaries and lists.</summary>
public static class FixedPointConversionHelper
{
    public static Dictionary<string, object?>? ConvertFixedPointNumbersToDouble(Dictionary<string, object?>? dictionary) =>
        Convert(dictionary, ToDouble);

    public static List<object?>? ConvertFixedPointNumbersToDouble(List<object?>? list) => Convert(list, ToDouble);

    public static Dictionary<string, object?>? ConvertDoubleToFixedPointNumbers(Dictionary<string, object?>? dictionary) =>
        Convert(dictionary, ToNumber);

    public static List<object?>? ConvertDoubleToFixedPointNumbers(List<object?>? list) => Convert(list, ToNumber);

    private static object? ToDouble(object? value) => value is FixedPointNumber number ? number.ToDouble() : value;

    /// <summary>
    /// Only a boxed double is converted; an int, long or float in the tree stays as it is.
    /// </summary>
    private static object? ToNumber(object? value) => value is double number ? FixedPointNumber.Create(number) : value;

    private static T? Convert<T>(T? tree, Func<object?, object?> convert)
    {
        // Very deep nesting, or a container that holds itself, ends here in an exception that can
        // be caught. A real stack overflow would end the process.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        if (tree is IDictionary dictionary)
        {
            // Works on a copy of the keys, so that storing values can't disturb the enumeration.
            foreach (object key in dictionary.Keys.Cast<object>().ToArray())
            {
                object? value = dictionary[key];
                // The comparison is by reference: a converter returns the same object for a value
                // it doesn't handle, so only swapped values are stored. The container must accept
                // the new type, which a double[] doesn't.
                if (value is IDictionary or IList) Convert(value, convert);
                else if (convert(value) is var converted && converted != value) dictionary[key] = converted;
            }
        }
        else if (tree is IList list)
        {
            for (int i = 0; i < list.Count; i++)
            {
                // Only the containers that parsed data consist of; an array in a list stays as it is.
                if (list[i] is Dictionary<string, object?> or List<object?>) Convert(list[i], convert);
                else if (convert(list[i]) is var converted && converted != list[i]) list[i] = converted;
            }
        }

        return tree;
    }
}

public static class ToFixedPointNumberExtensions
{
    public static FixedPointNumber ToFixedPointNumber(this int number) => FixedPointNumber.Create((long)number);

    /// <summary>
    /// Avoids the ulong overload's way through float, where 16,777,217 becomes 16,777,216.
    /// </summary>
    public static FixedPointNumber ToFixedPointNumber(this long number) => FixedPointNumber.Create(number);

    /// <summary>Goes through single precision, so that large integers lose their low digits.</summary>
    public static FixedPointNumber ToFixedPointNumber(this ulong number) => FixedPointNumber.Create((float)(double)number);

    public static FixedPointNumber ToFixedPointNumber(this float number) => FixedPointNumber.Create(number);

    public static FixedPointNumber ToFixedPointNumber(this double number) => FixedPointNumber.Create(number);
}
