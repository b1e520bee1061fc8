using System;
using System.Collections.Generic;
using System.Runtime.CompilerServices;
using CV.Core;

namespace CV.Ivra;

/// <summary>A block of effects in their order, with the parameters that they use.</summary>
public class ProtoEffect : ProtoBase, IExecutable, IScriptInspectable
{
    public string? Name;
    public ProtoEffect? Base;

    /// <summary>Gives the parameters that a caller leaves out.</summary>
    public Dictionary<string, Expression>? Params;

    /// <summary>The declared parameters, which are checked before the effects run.</summary>
    public ProtoParams? BlockParams;

    public List<IExecutable>? Effects;

    /// <summary>The effects of the blocks that this one derives from, the oldest first. The own ones call them as "base_effects".</summary>
    public List<List<IExecutable>>? BaseEffects;

    public static new readonly StoredMembers<ProtoEffect> Stored = new(ProtoBase.Stored)
    {
        { "Base", "base", effect => ref effect.Base },
        { "BaseEffects", effect => ref effect.BaseEffects },
        { "BlockParams", effect => ref effect.BlockParams },
        { "Effects", effect => ref effect.Effects },
        { "Name", "name", effect => ref effect.Name },
        { "Params", effect => ref effect.Params },
    };

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Params;

    /// <summary>Runs the effects at once, in a scope of their own.</summary>
    public void Execute(IScriptInspectable? context, Dictionary<string, object?>? parameters)
    {
        if (!RuntimeHelpers.TryEnsureSufficientExecutionStack())
            throw new InvalidOperationException($"ProtoEffect '{Name}' runs itself, or is nested too deep");
        Effects.ExecuteAll(BuildContext(context, parameters));
    }

    /// <param name="parameters">Names and values in turn.</param>
    public void Execute(IScriptInspectable? context, params object?[] parameters)
    {
        if (Effects is not null) Execute(context, parameters.ToNamedValues());
    }

    /// <summary>Runs the effects in their turn on the scope's task manager.</summary>
    public void Queue(IScriptInspectable? context, Dictionary<string, object?>? parameters) =>
        Effects.QueueAll(BuildContext(context, parameters));

    /// <inheritdoc cref="Execute(IScriptInspectable, object[])"/>
    public void Queue(IScriptInspectable? context, params object?[] parameters)
    {
        if (Effects is not null) Queue(context, parameters.ToNamedValues());
    }

    /// <summary>
    /// The parameters hide what the scope knows under their names. The block itself can be asked for them too, as "effect" or by its name.
    /// </summary>
    private Context BuildContext(IScriptInspectable? context, Dictionary<string, object?>? parameters)
    {
        parameters = parameters.Merged(Params, context);
        if (BlockParams is not null && !BlockParams.Validate(context, parameters, out parameters))
            throw new InvalidOperationException($"ProtoEffect('{this}') parameter validation failed.");

        Dictionary<string, object?> record = new() { ["name"] = Name, ["params"] = parameters };
        Context block = Context.Create(record.Merge(parameters));
        return Context.Create(parameters, context)
            .SetNamedEffect("base_effects", BaseEffects)
            .Set("effect", block)
            .Set(Name, block);
    }
}
