using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Keeps a value, or what effects do, in step with other values.</summary>
public class BindEffect : Effect
{
    /// <summary>One value or several. What can't tell of its changes is asked in each frame.</summary>
    public Expression? From;

    /// <summary>The value that follows.</summary>
    public Expression? To;

    /// <summary>What it is set to, if not to the value itself.</summary>
    public Expression? As;

    public Expression? ID;

    /// <summary>True, or the time between two looks at the value.</summary>
    public Expression? Poll;

    /// <summary>Ends the binding.</summary>
    public Expression? Token;

    /// <summary>Whether the binding acts at once, and not only at the first change. It does unless told otherwise.</summary>
    public Expression? Immediate;

    public List<Effect>? Effects;

    public static new readonly StoredMembers<BindEffect> Stored = new(Effect.Stored)
    {
        { "As", effect => ref effect.As },
        { "Effects", effect => ref effect.Effects },
        { "From", effect => ref effect.From },
        { "ID", effect => ref effect.ID },
        { "Immediate", effect => ref effect.Immediate },
        { "Poll", effect => ref effect.Poll },
        { "To", effect => ref effect.To },
        { "Token", effect => ref effect.Token },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("BindEffect.Execute is missing");
}

/// <summary>Ends bindings by their ids.</summary>
public class UnbindEffect : Effect
{
    public Expression? ID, IDs;

    public static new readonly StoredMembers<UnbindEffect> Stored = new(Effect.Stored)
    {
        { "ID", effect => ref effect.ID },
        { "IDs", effect => ref effect.IDs },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("UnbindEffect.Execute is missing");
}
