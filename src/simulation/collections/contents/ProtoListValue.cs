using CV.Core;

namespace CV.Ivra;

public class ProtoListValue : ProtoValue
{
    public Expression? Value;

    public static new readonly StoredMembers<ProtoListValue> Stored = new(ProtoValue.Stored)
    {
        { "Value", "value", proto => ref proto.Value },
    };

    protected override StoredMembers Members => Stored;
}
