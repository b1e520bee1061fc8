using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Named expressions that give a map of their values. Each sees the values of those before it.</summary>
public class ExpressionMap : ProtoNamed, IEvaluatable, IGettable
{
    public Dictionary<string, IEvaluatable>? Evaluatables;

    public static new readonly StoredMembers<ExpressionMap> Stored = new(ProtoNamed.Stored)
    {
        { "Evaluatables", map => ref map.Evaluatables },
    };

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Evaluatables;

    public Dictionary<string, object?>? Evaluate(IScriptInspectable? context) => Evaluatables.Evaluate(context);

    /// <summary>The first expression that fails ends it.</summary>
    public bool TryEvaluate(IScriptInspectable? context, out Dictionary<string, object?>? result, List<string>? errors = null) =>
        Evaluatables.TryEvaluate(context, out result, errors);

    object? IEvaluatable.Evaluate(IScriptInspectable? context) => Evaluate(context);

    bool IEvaluatable.TryEvaluate(IScriptInspectable? context, out object? value, List<string>? errors)
    {
        bool succeeds = TryEvaluate(context, out Dictionary<string, object?>? result, errors);
        value = result;
        return succeeds;
    }

    /// <summary>The expressions, not their values.</summary>
    public object? Get() => Evaluatables;

    public override string ToString() => ScriptFunctions.Print(Evaluatables);
}
