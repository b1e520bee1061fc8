using System;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

public static partial class HelperExtensions
{
    /// <summary>Runs the first and then the second. When one is missing, the other is the result itself.</summary>
    [return: NotNullIfNotNull(nameof(this_)), NotNullIfNotNull(nameof(that_))]
    public static Action? Append(this Action? this_, Action? that_) => this_ + that_;

    [return: NotNullIfNotNull(nameof(this_)), NotNullIfNotNull(nameof(that_))]
    public static Action? Prepend(this Action? this_, Action? that_) => that_ + this_;

    [return: NotNullIfNotNull(nameof(this_)), NotNullIfNotNull(nameof(that_))]
    public static Action<T>? Append<T>(this Action<T>? this_, Action<T>? that_)
    {
        if (this_ == null) return that_;
        if (that_ == null) return this_;
        // Not "this_ + that_": an Action<object> that stands in for an Action<string> can't be added to one.
        return value =>
        {
            this_(value);
            that_(value);
        };
    }

    [return: NotNullIfNotNull(nameof(this_)), NotNullIfNotNull(nameof(that_))]
    public static Action<T>? Prepend<T>(this Action<T>? this_, Action<T>? that_) => that_.Append(this_);

    /// <summary>A number from <paramref name="min_"/> up to, but not including, <paramref name="max_"/>.</summary>
    public static double NextDouble(this System.Random random_, double min_, double max_) =>
        (max_ - min_) * random_.NextDouble() + min_;
}
