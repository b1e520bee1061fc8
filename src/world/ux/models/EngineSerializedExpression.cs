using System;
using System.Collections.Generic;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>An expression that an object in a scene carries.</summary>
[Authored]
public class EngineSerializedExpression : IEvaluatable
{
    /// <summary>The expression as people write it. The encoded form is the one that counts.</summary>
    [Authored]
    private string? _source;

    [Authored]
    private string? _encodedExpression;

    private Expression? _cachedExpression;

    public string? Source => _source;

    public bool IsValid => Exp is not null;

    /// <summary>Null where there is none, or none that can be read.</summary>
    public Expression? Exp => _cachedExpression ??= Decode();

    public object? Evaluate(IScriptInspectable? context) =>
        (Exp ?? throw new InvalidOperationException($"No expression: {_source}")).Evaluate(context);

    public bool TryEvaluate(IScriptInspectable? context, out object? result, List<string>? errors = null)
    {
        result = null;
        if (Exp is { } expression) return expression.TryEvaluate(context, out result, errors);
        errors?.Add($"No expression: {_source}");
        return false;
    }

    /// <summary>Changes the text alone.</summary>
    public void SetSource(string? source, List<string>? errors = null) => _source = source;

    private Expression? Decode()
    {
        if (string.IsNullOrEmpty(_encodedExpression)) return null;
        try
        {
            return CVDeserializer.Base64DecodeAndDeserialize<Expression>(_encodedExpression, SerializableTypes.Instance);
        }
        catch (Exception error)
        {
            Log.Error($"Failed to deserialize expression: {_source}\n{error.Message}");
            return null;
        }
    }
}
