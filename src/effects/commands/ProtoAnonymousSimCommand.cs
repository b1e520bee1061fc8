using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>A command that stands where it is sent, and so has no name.</summary>
public class ProtoAnonymousSimCommand : ProtoSimCommand
{
    public static new readonly StoredMembers<ProtoAnonymousSimCommand> Stored = new(ProtoSimCommand.Stored, script: ClosedMembers);

    protected override StoredMembers Members => Stored;
}
