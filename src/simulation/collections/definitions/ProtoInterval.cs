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
}
