using CV.Core;

namespace CV.Ivra;

public class ProtoDictionaryValue : ProtoValue
{
    public Expression? Value;

    public static new readonly StoredMembers<ProtoDictionaryValue> Stored = new(ProtoValue.Stored)
    {
        { "Value", "value", proto => ref proto.Value },
    };

    protected override StoredMembers Members => Stored;
}
