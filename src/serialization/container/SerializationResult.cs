namespace CV.Core;

/// <summary>What a write or a read came to.</summary>
public readonly struct SerializationResult(object? object_, byte[]? bytes_, SerializationReport? report_)
{
    public readonly object? Object = object_;

    /// <summary>The container. None where an object was read from a stream, and none where the container was too old to be read.</summary>
    public readonly byte[]? Bytes = bytes_;

    public readonly SerializationReport? Report = report_;

    public static implicit operator byte[]?(SerializationResult result_) => result_.Bytes;
}
