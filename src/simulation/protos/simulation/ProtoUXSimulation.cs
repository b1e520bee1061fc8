using CV.Core;

namespace CV.Ivra;

/// <summary>The definition of an episode's presentation, which runs a simulation of its own.</summary>
public class ProtoUXSimulation : ProtoUX
{
    public ProtoSimulation? Sim;

    /// <summary>Runs in each frame before the simulation goes on.</summary>
    public ProtoEffect? UpdateEffect;

    public static new readonly StoredMembers<ProtoUXSimulation> Stored = new(ProtoUX.Stored)
    {
        { "Sim", "sim", proto => ref proto.Sim },
        { "UpdateEffect", "update_effect", proto => ref proto.UpdateEffect },
    };

    protected override StoredMembers Members => Stored;
}
