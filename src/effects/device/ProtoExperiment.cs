/*
 * Adds a key, a start effect and a list of groups to a value collection, and makes them reachable
 * by name.
 */
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Values that differ from one group of players to another.</summary>
public class ProtoExperiment : ProtoValueCollection
{
    public string? Key;
    public ProtoEffect? StartSession;
    public string[]? Groups;

    /// <summary>
    /// The script part is taken from ProtoBase's table, not from that of the direct base.
    /// </summary>
    public static new readonly StoredMembers<ProtoExperiment> Stored = new(ProtoValueCollection.Stored, script: ProtoBase.Stored.Script)
    {
        { "Groups", "groups", proto => ref proto.Groups },
        { "Key", proto => ref proto.Key },
        { "StartSession", proto => ref proto.StartSession },
    };

    protected override StoredMembers Members => Stored;
}
