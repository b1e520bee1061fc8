using CV.Core;

namespace CV.Ivra;

public class ProtoIdentifiable : ProtoNamed, IProtoIdentifiable
{
    private int _protoID;

    public static new readonly StoredMembers<ProtoIdentifiable> Stored = new(ProtoNamed.Stored)
    {
        { "ProtoID", "proto_id", proto => ref proto._protoID },
    };

    public virtual int ProtoID { get => _protoID; set => _protoID = value; }

    protected override StoredMembers Members => Stored;
}

/// <summary>A definition that others find by its id.</summary>
public interface IProtoIdentifiable
{
    /// <summary>0 means that it has none.</summary>
    int ProtoID { get; set; }
}
