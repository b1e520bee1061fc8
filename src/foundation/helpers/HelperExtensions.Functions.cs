using System;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

public static partial class HelperExtensions
{
    /// <summary>Runs the first and then the second. When one is missing, the other is the result itself.</summary>
    [return: NotNullIfNotNull(nameof(action)), NotNullIfNotNull(nameof(that))]
    public static Action? Append(this Action? action, Action? that) => action + that;

    [return: NotNullIfNotNull(nameof(action)), NotNullIfNotNull(nameof(that))]
    public static Action? Prepend(this Action? action, Action? that) => that + action;

    [return: NotNullIfNotNull(nameof(action)), NotNullIfNotNull(nameof(that))]
    public static Action<T>? Append<T>(this Action<T>? action, Action<T>? that)
    {
        if (action == null) return that;
        if (that == null) return action;
        // Not "action + that": an Action<object> that stands in for an Action<string> can't be added to one.
        return value =>
        {
            action(value);
            that(value);
        };
    }

    [return: NotNullIfNotNull(nameof(action)), NotNullIfNotNull(nameof(that))]
    public static Action<T>? Prepend<T>(this Action<T>? action, Action<T>? that) => that.Append(action);

    /// <summary>A number from <paramref name="min"/> up to, but not including, <paramref name="max"/>.</summary>
    public static double NextDouble(this System.Random random, double min, double max) =>
        (max - min) * random.NextDouble() + min;
}
