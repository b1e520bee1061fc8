using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Names what a server is to do. Nothing happens here.</summary>
public class ServerActionEffect : Effect
{
    public Expression? ActionName, ParamsExp, Dependent;
    public Dictionary<string, Expression>? Params;

    public static new readonly StoredMembers<ServerActionEffect> Stored = new(Effect.Stored)
    {
        { "ActionName", effect => ref effect.ActionName },
        { "Dependent", effect => ref effect.Dependent },
        { "Params", effect => ref effect.Params },
        { "ParamsExp", effect => ref effect.ParamsExp },
    };

    protected override StoredMembers Members => Stored;
}
