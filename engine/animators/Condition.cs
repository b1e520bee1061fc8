using System;
using System.Collections.Generic;
using System.Globalization;

namespace Stage.Animation;

/// <summary>What a parameter must be for a way to be open.</summary>
internal readonly record struct Condition(int Parameter, Func<double, double, bool> Compare, double Value)
{
    private static readonly Dictionary<string, Func<double, double, bool>> s_comparisons = new()
    {
        ["=="] = (a, b) => a == b,
        ["!="] = (a, b) => a != b,
        [">="] = (a, b) => a >= b,
        ["<="] = (a, b) => a <= b,
        [">"] = (a, b) => a > b,
        ["<"] = (a, b) => a < b,
    };

    /// <summary>None where the text is wrong: that has been said.</summary>
    public static Condition? Read(string text, AnimatorController controller, string place)
    {
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 1) words = text[0] == '!' ? [text[1..], "==", "0"] : [text, "!=", "0"];
        if (words.Length != 3 || s_comparisons.GetValueOrDefault(words[1]) is not { } compare
            || !double.TryParse(words[2], CultureInfo.InvariantCulture, out double value))
        {
            controller.Report(place, $"'{text}' is no condition");
            return null;
        }

        int parameter = controller.FindParameter(words[0], place);
        return parameter < 0 ? null : new Condition(parameter, compare, value);
    }
}
