using System;

namespace CV.Core;

public static class LazyExtensions
{
    /// <summary>The value if it has been made already. Never makes it.</summary>
    public static T? ValueOrDefault<T>(this Lazy<T> lazy_, T? default_ = default) => lazy_.IsValueCreated ? lazy_.Value : default_;
}
