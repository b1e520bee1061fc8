using CV.Core;

namespace CV.Ivra;

/// <summary>Something that a simulation does at its time.</summary>
public class SimCommand : StoredObject
{
    public static readonly StoredMembers<SimCommand> Stored = new();

    protected override StoredMembers Members => Stored;

    public virtual void OnProcess(ISimCommandQueue sim_)
    {
    }
}
