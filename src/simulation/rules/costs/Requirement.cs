using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A condition, with the text that says why something can't be had while it doesn't hold.</summary>
public class Requirement : ProtoBreakIf, IScriptInspectable
{
    public Expression? Expression;
    public Expression? Log;
    public Expression? LogExp;
    public Expression? Message;
    public string? Name;
    public Dictionary<string, Expression>? Params;

    /// <summary>Gives the requirement that counts in place of this one.</summary>
    public Expression? Ref;

    /// <summary>How <see cref="Requirements"/> count beside <see cref="Expression"/>.</summary>
    public Op ReqOp;

    public List<Requirement>? Requirements;

    public static new readonly StoredMembers<Requirement> Stored = new(ProtoBreakIf.Stored)
    {
        { "Expression", requirement => ref requirement.Expression },
        { "Log", requirement => ref requirement.Log },
        { "LogExp", requirement => ref requirement.LogExp },
        { "Message", "message", requirement => ref requirement.Message },
        { "Name", "name", requirement => ref requirement.Name },
        { "Params", "params", requirement => ref requirement.Params },
        { "Ref", requirement => ref requirement.Ref },
        { "ReqOp", requirement => ref requirement.ReqOp },
        { "Requirements", "requirements", requirement => ref requirement.Requirements },
    };

    protected override StoredMembers Members => Stored;

    /// <param name="messages">Takes the texts that say what isn't met.</param>
    public virtual bool Evaluate(IScriptInspectable? context, List<LocalizedString>? messages) =>
        throw new NotSupportedException("Requirement.Evaluate is missing");

    public enum Op
    {
        And = 0,
        Or = 1,
    }
}
