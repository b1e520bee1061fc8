namespace CV.Ivra;

/// <summary>A collection as a value of another.</summary>
public class NestedValueCollection(ValueCollection values_) : WrappedValueCollection(values_)
{
    public ProtoValueCollection? Proto => Get().Proto;
}
