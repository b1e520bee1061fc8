using System;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace CV.Core;

/// <summary>Argument checks. Those without a kind of error do nothing: they are notes to the reader.</summary>
public static class Contract
{
    /// <summary>Raises a new error of the given kind with that kind's own message: <paramref name="userMessage"/> isn't used.</summary>
    public static void Requires<TException>([DoesNotReturnIf(false)] bool condition, string? userMessage = null)
        where TException : Exception, new()
    {
        if (!condition) throw new TException();
    }

    public static void RequiresNotNull<T>([NotNull] T? obj, string parameterName) where T : class =>
        ArgumentNullException.ThrowIfNull(obj, parameterName);

    public static void Requires(bool condition, string? userMessage = null) { }

    public static void Assert(bool condition, string? userMessage = null) { }

    public static void Assume(bool condition, string? userMessage = null) { }

    public static void Ensures(bool condition, string? userMessage = null) { }
}

internal static class Argument
{
    /// <summary>The argument itself, or the error that names it: for operations that only hand it on.</summary>
    public static T Required<T>([NotNull] T? argument, [CallerArgumentExpression(nameof(argument))] string? name = null) where T : class
    {
        ArgumentNullException.ThrowIfNull(argument, name);
        return argument;
    }
}
