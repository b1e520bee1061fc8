using System.Linq;
using CV.Core;
using Lyrra.Content;

namespace Lyrra.Tests.Script;

/// <summary>Scripts around plain values, for tests that get both. All others are written with <see cref="Terms"/>.</summary>
internal static class Nodes
{
    /// <summary>The value as an expression, unless it is one.</summary>
    public static Expression Of(object? value) => Term(value);

    public static Expression Name(string name) => Terms.Name(name);

    public static Expression Member(object root, object key) => Term(root)[Term(key)];

    public static Expression Call(object function, params object?[] args) =>
        (function is string name ? Terms.Name(name) : Term(function)).Call(args.Select(Term).ToArray());

    public static Expression Infix(object? left, string symbol, object? right) => Term(left).Infix(symbol, Term(right));

    public static Expression List(params object?[] items) => Terms.List(items.Select(Term).ToArray());

    public static Expression Dictionary(params (object Key, object? Value)[] entries) =>
        Terms.Dict(entries.Select(entry => (Term(entry.Key), Term(entry.Value))).ToArray());

    internal static Term Term(object? value) => value as Term? ?? (value is Expression node ? node : Terms.Value(value));
}
