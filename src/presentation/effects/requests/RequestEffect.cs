using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Asks a server, and makes the caller wait for the answer.</summary>
public abstract class RequestEffect : Effect
{
    /// <summary>The scope's name for what makes its requests.</summary>
    public const string FactoryKey = "request_factory";

    /// <summary>The scope's name for what sends its requests.</summary>
    public const string ProcessorKey = "request_processor";

    /// <summary>Shown while the answer is on its way.</summary>
    public Expression? Message;

    /// <summary>How long it takes until the message is shown: 3 seconds if this doesn't say.</summary>
    public Expression? MessageDelay;

    /// <summary>Run when the answer is there. They know it as "response", or as "error".</summary>
    public List<Effect>? Effects;

    public static new readonly StoredMembers<RequestEffect> Stored = new(Effect.Stored)
    {
        { "Effects", effect => ref effect.Effects },
        { "Message", effect => ref effect.Message },
        { "MessageDelay", effect => ref effect.MessageDelay },
    };

    protected override StoredMembers Members => Stored;
}

/// <summary>Asks the game's server for data of the session.</summary>
public class FetchDataEffect : RequestEffect
{
    /// <summary>The arguments of each thing that is asked for.</summary>
    public Dictionary<string, ExpressionMap>? Fetch;

    public static new readonly StoredMembers<FetchDataEffect> Stored = new(RequestEffect.Stored)
    {
        { "Fetch", effect => ref effect.Fetch },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("FetchDataEffect.Execute is missing");
}
