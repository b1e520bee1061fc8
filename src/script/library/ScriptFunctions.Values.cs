using System;
using System.Collections;
using System.Collections.Generic;

namespace CV.Core;

/// <remarks>Functions that evaluate expressions, and show what values are.</remarks>
public static partial class ScriptFunctions
{
    private const int MaxEvaluations = 1000;

    /// <summary>The expression itself, to be evaluated later.</summary>
    public static Expression Exp(IScriptInspectable? scope_, Expression expression_) => expression_;

    /// <summary>
    /// Evaluates until there is nothing more to evaluate, in the scope that the second expression gives, if any. That one hides the
    /// caller's names.
    /// </summary>
    public static object? Eval(IScriptInspectable? scope_, Expression expression_, Expression? newScope_ = null)
    {
        object? value = expression_.Evaluate(scope_);
        if (newScope_ is not null) scope_ = ToScope(newScope_.Evaluate(scope_)) ?? scope_;
        for (int i = 0; value is not null && ScriptConvert.TryConvert(value, out IEvaluatable? evaluatable) && evaluatable is not null; i++)
        {
            if (i == MaxEvaluations) throw new InvalidOperationException($"{expression_} never gives a plain value");
            value = evaluatable.Evaluate(scope_);
        }
        return value is IReadOnlyDictionary<string, Expression> expressions ? expressions.Evaluate(scope_) : value;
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
    public static PreventGettableUnwrap? NoUnwrap(IScriptInspectable? scope_, Expression? expression_ = null) =>
        expression_ is null ? null : new PreventGettableUnwrap(expression_.Evaluate(scope_));

    public static TagTest TagTest(IScriptInspectable? scope_, Expression? test_ = null) => new(test_);

    public static object? Get(object? value_) => value_.UnwrapGettable();

    public static long Hash(string? text_) => text_.GetDeterministicHashCode();

    public static Type? TypeOf(object? value_) => value_?.GetType();

    public static string ScriptTypeOf(object? value_, bool full_ = false) =>
        value_ is Type type ? type.DeclarationName(full_) : value_.GetTypeDeclarationName(full_);

    public static string B64Encode(object? value_) =>
        CVSerializer.SerializeAndBase64Encode(ScriptValues.Plain(value_), SerializableTypes.Instance);

    public static object? B64Decode(string? text_) =>
        CVDeserializer.Base64DecodeAndDeserialize<object>(text_, SerializableTypes.Instance);
}
