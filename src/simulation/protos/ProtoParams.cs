using System.Collections.Generic;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>The parameters that an effect block or an action takes.</summary>
public class ProtoParams : ProtoBase, IScriptInspectable
{
    private ProtoParameterInfo? _wildParam;

    public Dictionary<string, ProtoParameterInfo>? Params;

    public static new readonly StoredMembers<ProtoParams> Stored = new(ProtoBase.Stored)
    {
        { "_wildParam", schema => ref schema._wildParam },
        { "Params", schema => ref schema.Params },
    };

    /// <summary>Gathers all parameters that aren't declared, as a map. Without it they are dropped.</summary>
    public ProtoParameterInfo? WildParam { get => _wildParam; set => _wildParam = value; }

    protected override StoredMembers Members => Stored;

    /// <summary>
    /// Checks and completes parameters in a new map. False when a required one is missing; then those declared after it aren't completed.
    /// </summary>
    public bool Validate(
        IScriptInspectable? context, Dictionary<string, object?>? parameters, out Dictionary<string, object?> validated)
    {
        validated = Select(parameters);
        // The expressions of each parameter see those that are completed already.
        Context scope = Context.Create(validated, context);
        bool isValid = true;
        foreach (ProtoParameterInfo info in Params?.Values ?? Enumerable.Empty<ProtoParameterInfo>())
        {
            isValid = info.ValidateAgainst(scope, validated);
            if (!isValid) break;
        }
        return WildParam is null ? isValid : WildParam.ValidateAgainst(scope, validated) && isValid;
    }

    /// <summary>The parameters that are declared or always pass, and the rest gathered in the wild parameter.</summary>
    private Dictionary<string, object?> Select(Dictionary<string, object?>? parameters)
    {
        var selected = new Dictionary<string, object?>((parameters?.Count ?? 0) + (Params?.Count ?? 0));
        Dictionary<string, object?>? wild = null;
        foreach ((string name, object? value) in parameters ?? [])
        {
            if (Params?.ContainsKey(name) == true || name is "action" or "action_stack")
            {
                selected.Add(name, value);
                continue;
            }
            if (WildParam is null) continue;
            if (wild is null) selected[WildParam.Name!] = wild = [];
            if (name != WildParam.Name) wild.Add(name, value);
            else wild.Merge(ScriptConvert.Convert<Dictionary<string, object?>?>(value));
        }
        return selected;
    }
}

public class ProtoParameterInfo : ProtoNamed
{
    /// <summary>Converts a value, which it reads as "initial_value".</summary>
    public Expression? As;

    /// <summary>The value of a parameter that isn't given.</summary>
    public Expression? Default;

    /// <summary>Does the work of <see cref="As"/> where that is missing.</summary>
    public Expression? Exp;

    public bool Required;
    public bool Wild;

    public static new readonly StoredMembers<ProtoParameterInfo> Stored = new(ProtoNamed.Stored, script: ProtoBase.Stored.Script)
    {
        { "As", info => ref info.As },
        { "Default", info => ref info.Default },
        { "Exp", info => ref info.Exp },
        { "Required", info => ref info.Required },
        { "Wild", info => ref info.Wild },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>Completes the parameter among the others. False when it is required and missing.</summary>
    public bool ValidateAgainst(IScriptInspectable? scope, Dictionary<string, object?> parameters)
    {
        bool isGiven = parameters.TryGetValue(Name!, out object? value);
        if (!isGiven && Required) return false;
        if (!isGiven) value = Default?.Evaluate(scope);
        if ((As ?? Exp) is { } conversion) value = conversion.Evaluate(scope.With("initial_value", value));
        else if (Default is null) return true;
        parameters[Name!] = value;
        return true;
    }
}
