using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using System.Reflection;
using System.Text.RegularExpressions;
using CV.Core;

namespace Lyrra.Workshop;

/// <summary>Makes the nodes of expressions, each with its text in the notation that messages show.</summary>
internal static partial class Notation
{
    public static T Node<T>(string? source, params ReadOnlySpan<(string Member, object? Value)> members) where T : Expression, new() =>
        Fill<T>([.. members, ("Source", source)]);

    /// <summary>Makes an object as stored data do. Terms stand for their nodes, and members without a value are left out.</summary>
    public static T Fill<T>(params ReadOnlySpan<(string Member, object? Value)> members) where T : ICVSerializable, new()
    {
        var result = new T();
        foreach ((string member, object? value) in members)
        {
            if (value is not null) result.Deserialize(result.VERSION, member, value is Term term ? (Expression)term : value);
        }
        result.PostObjectDeserialize();
        return result;
    }

    /// <summary>Fractions become fixed-point numbers: any others would be read as whole ones.</summary>
    public static Term Literal(object? value) => new(Node<LiteralExpression>(
        null, ("_value", value is double or float or decimal ? FixedPointNumber.Create(Convert.ToDouble(value)) : value)));

    public static Expression[] Nodes(ReadOnlySpan<Term> terms)
    {
        var nodes = new Expression[terms.Length];
        for (int i = 0; i < nodes.Length; i++) nodes[i] = terms[i];
        return nodes;
    }

    public static string Join(ReadOnlySpan<Term> terms) => string.Join(", ", terms.ToArray());

    public static Dictionary<Expression, Expression> Map(ReadOnlySpan<(Term Case, Term Result)> cases)
    {
        var map = new Dictionary<Expression, Expression>();
        foreach ((Term test, Term result) in cases) map.Add(test, result);
        return map;
    }

    /// <summary>The result of a C# function for names like those of its parameters.</summary>
    public static (string[] Names, Term Result) Apply(Delegate function)
    {
        string[] names = function.Method.GetParameters().Select(parameter => parameter.Name!).ToArray();
        if (names.Contains(Context.THIS)) throw new ArgumentException($"{Context.THIS} is reserved: no parameter can have that name");
        object?[] terms = names.Select(name => (object?)Terms.Name(name)).ToArray();
        MethodInfo invoke = function.GetType().GetMethod("Invoke")!;
        return (names, (Term)invoke.Invoke(function, BindingFlags.DoNotWrapExceptions, null, terms, null)!);
    }

    /// <summary>The text of a key that can stand without quotation marks.</summary>
    public static string? NameIn(Term key) =>
        (Expression)key is LiteralExpression { Value: string text } && Identifier().IsMatch(text) ? text : null;

    public static string LiteralText(object? value) => value switch
    {
        null => "null",
        bool flag => flag ? "true" : "false",
        string text => $"'{text.Replace("\\", "\\\\").Replace("'", "\\'").Replace("\n", "\\n")}'",
        // As many decimals as count: 0.1 is stored as the next number with 24 fraction bits.
        FixedPointNumber number => number.ToString("0.#######"),
        _ => Convert.ToString(value, CultureInfo.InvariantCulture)!,
    };

    [GeneratedRegex(@"^[A-Za-z_]\w*$")]
    private static partial Regex Identifier();
}
