using System;
using System.Collections.Generic;
using System.Text.RegularExpressions;
using CV.Ivra;

namespace CV.Core;

/// <summary>
/// A text for the player, by its id in the string tables. Its arguments stand in order, or have the names that the text of the selected
/// language uses.
/// </summary>
public sealed partial class LocalizedStringExpression : Expression, IScriptInspectable
{
    public static new readonly StoredMembers<LocalizedStringExpression> Stored = new(Expression.Stored)
    {
        { "_args", node => ref node._args },
        { "_id", "id", node => ref node._id },
        { "_namedArgs", node => ref node._namedArgs },
    };

    private string? _id;
    private Expression[]? _args;
    private Dictionary<string, Expression>? _namedArgs;

    protected override StoredMembers Members => Stored;

    public bool ScriptTryGet(object? key, out object? result) => Stored.Script.TryGet(this, key, out result);

    /// <summary>Never fails: arguments that do are left out.</summary>
    protected override bool TryEvaluateNode(IScriptInspectable? context, out object? result, List<string>? errors)
    {
        result = _args is { Length: > 0 } && _args.TryEvaluate(context, out object?[]? values, errors)
            ? new LocalizedString(_id, values)
            : new LocalizedString(_id, NamedArguments(context));
        return true;
    }

    private Dictionary<string, object?>? NamedArguments(IScriptInspectable? context)
    {
        Dictionary<string, object?>? arguments = null;
        foreach (Match match in Variable().Matches(LocalizedString.GetRawLocalizedText(_id)))
        {
            string name = match.Groups[1].Value;
            Expression? expression = _namedArgs?.GetValueOrDefault(name)
                ?? GameProtoData.LoadedData?.SharedICUVariables?.GetValueOrDefault(name);
            if (expression is null || !expression.TryEvaluateSafely(context, out object? value, null, unwrap: true)) continue;
            if (value is LocalizedStringExpression nested && nested.TryEvaluate(context, out string? text)) value = text;
            if (value is not null) (arguments ??= []).TryAdd(name, value);
        }
        return arguments;
    }

    /// <summary>Finds the variables of a text, also within the branches of plurals and selections.</summary>
    [GeneratedRegex(@"{(\b\w+\b)")]
    private static partial Regex Variable();

    /// <summary>Shows scripts a table of texts, each evaluated anew in the owner's scope.</summary>
    public class Evaluator : IScriptInspectable
    {
        private readonly Dictionary<string, Expression> _strings;
        private readonly IScriptInspectable _context;

        public Evaluator(Dictionary<string, Expression> strings_, IScriptInspectable context_)
        {
            ArgumentNullException.ThrowIfNull(strings_);
            ArgumentNullException.ThrowIfNull(context_);
            (_strings, _context) = (strings_, context_);
        }

        /// <summary>Null for a key without a text; what goes wrong is raised.</summary>
        public LocalizedString? this[string key] =>
            _strings.TryGetValue(key, out Expression? expression) ? expression.Evaluate<LocalizedString>(_context) : null;

        public bool ScriptTryGet(object? key, out object? result)
        {
            result = null;
            if (!ScriptConvert.TryConvert(key, out string? name) || name is null) return false;
            if (!_strings.TryGetValue(name, out Expression? expression)) return false;
            if (!expression.TryEvaluate(_context, out LocalizedString? text)) return false;
            result = text;
            return true;
        }
    }
}
