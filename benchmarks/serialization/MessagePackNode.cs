using MessagePack;

/// <summary>
/// The loose node for MessagePack, which writes a type's whole name with each object: in a namespace, two thirds of its bytes would be
/// that name.
/// </summary>
[MessagePackObject]
public class M
{
    [Key(0)] public object? Name;
    [Key(1)] public object? Number;
    [Key(2)] public object? Ratio;
    [Key(3)] public object? IsOpen;
    [Key(4)] public object? Left;
    [Key(5)] public object? Right;
}
