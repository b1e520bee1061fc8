using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace Lyrra.Tests.Script;

/// <summary>
/// Small expression trees, filled the way stored data fill them. Texts and numbers stand for literals, and messages show the nodes in a
/// plain notation.
/// </summary>
internal static class Nodes
{
    public static T Node<T>(string? source, params (string Member, object? Value)[] members) where T : Expression, new()
    {
        ICVSerializable node = new T();
        foreach ((string member, object? value) in members)
        {
            if (value is not null) node.Deserialize(0, member, value);
        }
        if (source is not null) node.Deserialize(0, "Source", source);
        node.PostObjectDeserialize();
        return (T)node;
    }

    /// <summary>The value as a node, unless it is one.</summary>
    public static Expression Of(object? value) => value as Expression ?? Node<LiteralExpression>(null, ("_value", value));

    public static Expression Name(string name) => Node<PropertyExpression>(name, ("_key", Of(name)));

    public static Expression Member(object root, object key) =>
        Node<PropertyExpression>($"{root}.{key}", ("_root", Of(root)), ("_key", Of(key)));

    public static Expression Call(object function, params object?[] args) => Node<FunctionExpression>(
        $"{function}({Join(args)})", ("_func", function as Expression ?? Name((string)function)), ("_args", All(args)));

    public static Expression Infix(object? left, string symbol, object? right) => Node<FunctionExpression>(
        $"{left} {symbol} {right}", ("_func", Name("infix " + symbol)), ("_args", All([left, right])));

    public static Expression List(params object?[] items) => Node<ArrayExpression>($"[{Join(items)}]", ("_expressions", All(items)));

    public static Expression Dictionary(params (object Key, object? Value)[] entries) => Node<ArrayExpression>(
        $"{{{string.Join(", ", entries.Select(entry => $"{entry.Key}: {entry.Value}"))}}}",
        ("_expressions", entries.Select(entry => (Expression)new KeyValueExpression(Of(entry.Key), Of(entry.Value))).ToArray()),
        ("_isDictionary", true));

    /// <summary>Parameters are names, with a default in the second place where they have one.</summary>
    public static Expression Lambda(object body, params (string Name, object? Default)[] parameters) => Node<LambdaExpression>(
        $"({string.Join(", ", parameters.Select(parameter => parameter.Name))}) => {body}",
        ("_body", Of(body)),
        ("_args", parameters.ToDictionary(parameter => parameter.Name, parameter => parameter.Default is { } value ? Of(value) : null)));

    public static Expression Map(params (string Member, object? Value)[] members) => Node<MapExpression>("map", members);

    public static Dictionary<Expression, Expression> Cases(params (object? Test, object? Result)[] cases) =>
        cases.ToDictionary(entry => Of(entry.Test), entry => Of(entry.Result));

    private static Expression[] All(object?[] values) => values.Select(Of).ToArray();

    private static string Join(object?[] values) => string.Join(", ", values);
}
