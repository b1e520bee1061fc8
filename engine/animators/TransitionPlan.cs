using System;
using System.Collections.Generic;
using System.Globalization;

namespace Stage.Animation;

/// <summary>A way from one state to another.</summary>
[Authored]
public sealed class TransitionPlan
{
    public string State = "";

    /// <summary>All of them must hold: "speed > 0.5", "talking", "!talking", "wave" for a trigger.</summary>
    public List<string> When = [];

    /// <summary>When it is open, 1 being the end of the state's clip. Without conditions that is the end, else any time.</summary>
    public float? ExitTime;

    /// <summary>In seconds.</summary>
    public float Duration;

    /// <summary>None where the file is wrong: such a way is never open.</summary>
    internal StatePlan? Target { get; private set; }

    internal List<Condition> Conditions { get; } = [];

    internal void Connect(LayerPlan layer, AnimatorController controller, string where)
    {
        Target = controller.FindState(State, layer, where);
        Conditions.Clear();
        foreach (string text in When)
        {
            if (Condition.Read(text, controller, where) is { } condition) Conditions.Add(condition);
            else Target = null;
        }

        if (When.Count == 0) ExitTime ??= 1;
    }
}

/// <summary>A test that a parameter must pass for a transition to be open.</summary>
internal readonly record struct Condition(int Parameter, Func<double, double, bool> Compare, double Value)
{
    private static readonly Dictionary<string, Func<double, double, bool>> _comparisons = new()
    {
        ["=="] = (a, b) => a == b,
        ["!="] = (a, b) => a != b,
        [">="] = (a, b) => a >= b,
        ["<="] = (a, b) => a <= b,
        [">"] = (a, b) => a > b,
        ["<"] = (a, b) => a < b,
    };

    /// <summary>None where the text is wrong: that has been said.</summary>
    public static Condition? Read(string text, AnimatorController controller, string where)
    {
        string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 1) words = text[0] == '!' ? [text[1..], "==", "0"] : [text, "!=", "0"];
        if (words.Length != 3 || _comparisons.GetValueOrDefault(words[1]) is not { } compare
            || !double.TryParse(words[2], CultureInfo.InvariantCulture, out double value))
        {
            controller.Report(where, $"'{text}' is no condition");
            return null;
        }

        int parameter = controller.FindParameter(words[0], where);
        return parameter < 0 ? null : new Condition(parameter, compare, value);
    }
}
