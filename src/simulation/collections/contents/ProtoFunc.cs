using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a function that scripts call.</summary>
public class ProtoFunc : ProtoValue
{
    public Expression? Exp;

    /// <summary>Whether results are kept for each set of arguments.</summary>
    public Expression? Cached;

    /// <summary>Local values, made anew for each call.</summary>
    public ProtoValueCollection? Values;

    public List<Effect>? Effects;

    /// <summary>The parameters in their order, with their defaults. One without a default is required.</summary>
    public Dictionary<string, Expression?>? Args;

    public static new readonly StoredMembers<ProtoFunc> Stored = new(ProtoValue.Stored)
    {
        { "Args", "args", proto => ref proto.Args },
        { "Cached", "cached", proto => ref proto.Cached },
        { "Effects", "effects", proto => ref proto.Effects },
        { "Exp", "exp", proto => ref proto.Exp },
        { "Values", "values", proto => ref proto.Values },
        new ScriptMembers<ProtoFunc>().Value<object?>("args_expression", _ => null),
    };

    protected override StoredMembers Members => Stored;
}
