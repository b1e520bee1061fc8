using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <remarks>Functions that evaluate expressions, and show what values are.</remarks>
public static partial class ScriptFunctions
{
    private const int MaxEvaluations = 1000;

    /// <summary>The expression itself, to be evaluated later.</summary>
    public static Expression Exp(IScriptInspectable? scope, Expression expression) => expression;

    /// <summary>
    /// Evaluates until there is nothing more to evaluate, in the scope that the second expression gives, if any. That one hides the
    /// caller's names.
    /// </summary>
    public static object? Eval(IScriptInspectable? scope, Expression expression, Expression? newScope = null)
    {
        object? value = expression.Evaluate(scope);
        if (newScope is not null) scope = ToScope(newScope.Evaluate(scope)) ?? scope;
        for (int i = 0; value is not null && ScriptConvert.TryConvert(value, out IEvaluatable? evaluatable) && evaluatable is not null; i++)
        {
            if (i == MaxEvaluations) throw new InvalidOperationException($"{expression} never gives a plain value");
            value = evaluatable.Evaluate(scope);
        }
        return value is IReadOnlyDictionary<string, Expression> expressions ? expressions.Evaluate(scope) : value;
    }

    /// <summary>
    /// A plain value gets the root scope behind it. Of a dictionary, the entries come first, but the root's functions before those that
    /// every dictionary has.
    /// </summary>
    private static IScriptInspectable? ToScope(object? value)
    {
        var given = ScriptConvert.Convert<IScriptInspectable?>(value);
        if (given is null || given is Context) return given;
        return value.UnwrapGettable() is IDictionary && ScriptConvert.TryConvert(value, out Dictionary<string, object?>? entries)
            ? Context.Create(entries, Context, given)
            : Context.Create(given, Context);
    }

    /// <summary>Keeps a gettable, such as a function without parameters, from being read on the way.</summary>
    public static PreventGettableUnwrap? NoUnwrap(IScriptInspectable? scope, Expression? expression = null) =>
        expression is null ? null : new PreventGettableUnwrap(expression.Evaluate(scope));

    public static TagTest TagTest(IScriptInspectable? scope, Expression? test = null) => new(test);

    public static object? Get(object? value) => value.UnwrapGettable();

    public static long Hash(string? text) => text.GetDeterministicHashCode();

    public static Type? TypeOf(object? value) => value?.GetType();

    public static string ScriptTypeOf(object? value, bool full = false) =>
        value is Type type ? type.DeclarationName(full) : value.GetTypeDeclarationName(full);

    public static string B64Encode(object? value) =>
        CVSerializer.SerializeAndBase64Encode(ScriptValues.Plain(value), SerializableTypes.Instance);

    public static object? B64Decode(string? text) =>
        CVDeserializer.Base64DecodeAndDeserialize<object>(text, SerializableTypes.Instance);
}
