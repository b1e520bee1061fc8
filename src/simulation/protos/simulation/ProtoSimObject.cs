using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of an object that lives in a simulation.</summary>
public class ProtoSimObject : ProtoIdentifiable
{
    /// <summary>Gives the parameters that the creator of an object leaves out.</summary>
    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<ProtoSimObject> Stored = new(ProtoIdentifiable.Stored)
    {
        { "Params", "params", proto => ref proto.Params },
    };

    protected override StoredMembers Members => Stored;

    public virtual SimObject Instantiate(SimObject? parent, Simulation sim, Dictionary<string, object?>? parameters) =>
        SimObject.Create(sim, parent, this, parameters);

    /// <summary>The default also stands in for an expression that fails.</summary>
    public T? Param<T>(string name, IScriptInspectable? context, T? defaultValue = default) =>
        Params.GetOrDefault(name).EvaluateAs(context, defaultValue);
}
