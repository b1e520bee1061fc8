using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of a timer that runs effects at each tick.</summary>
public class ProtoInterval : ProtoValue
{
    /// <summary>The time between two ticks.</summary>
    public ProtoVarValue? Frequency;

    /// <summary>Whether the timer runs. Without a definition it does.</summary>
    public ProtoVarValue? Enabled;

    public ProtoEffect? OnTick;

    public static new readonly StoredMembers<ProtoInterval> Stored = new(ProtoValue.Stored)
    {
        { "Enabled", "enabled", proto => ref proto.Enabled },
        { "Frequency", "frequency", proto => ref proto.Frequency },
        { "OnTick", "on_tick", proto => ref proto.OnTick },
    };

    public override bool Lazy => false;

    protected override StoredMembers Members => Stored;

    /// <summary>The effects at each tick see the definition's parameters, and the timer as "interval".</summary>
    public override IGettable CreateValueInstance(IScriptInspectable? outer, string? scope, CallbackToken dependencyToken_)
    {
        if (Frequency is null) throw new InvalidOperationException($"The interval '{Name}' has no Frequency");
        Context context = Context.Create(Params.Evaluate(outer), outer);
        var value = new Interval(context, outer.ScriptGetOrDefault<ITimeProvider>("time_provider")) { Scope = scope };
        context.Set("interval", value);
        var parts = new PartFactory(context, scope, dependencyToken_);
        value.Frequency = parts.Make<TimeSpan>(Frequency);
        value.Enabled = Enabled is null ? new VarValue<bool>(true, scope) : parts.Make<bool>(Enabled);
        value.Init(this, context);
        return value;
    }
}
