using System;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace CV.Core;

internal static class Argument
{
    /// <summary>The argument itself, or the error that names it: for operations that only hand it on.</summary>
    public static T Required<T>([NotNull] T? argument, [CallerArgumentExpression(nameof(argument))] string? name = null) where T : class
    {
        ArgumentNullException.ThrowIfNull(argument, name);
        return argument;
    }
}
