using System.Collections.Generic;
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
    public ProtoParameterInfo? WildParam
    {
        get => _wildParam;
        set => _wildParam = value;
    }

    protected override StoredMembers Members => Stored;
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

    public static new readonly StoredMembers<ProtoParameterInfo> Stored = new(ProtoNamed.Stored, script_: ProtoBase.Stored.Script)
    {
        { "As", info => ref info.As },
        { "Default", info => ref info.Default },
        { "Exp", info => ref info.Exp },
        { "Required", info => ref info.Required },
        { "Wild", info => ref info.Wild },
    };

    protected override StoredMembers Members => Stored;
}
