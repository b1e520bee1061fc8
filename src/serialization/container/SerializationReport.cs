using System.Collections.Generic;

namespace CV.Core;

/// <summary>The sizes of a container's parts: in bytes after writing, in entries after reading.</summary>
public struct SerializationReport()
{
    public long HeaderByteCount;
    public long TypeByteCount;
    public long VersionByteCount;
    public long StringByteCount;
    public long ReferenceByteCount;
    public string[] Strings = [];
    public Dictionary<string, int> TypeCounts = [];

    public readonly long TotalByteCount =>
        HeaderByteCount + TypeByteCount + VersionByteCount + StringByteCount + ReferenceByteCount;

    public readonly Dictionary<string, object> ToDictionary() => new()
    {
        ["header_bytes"] = HeaderByteCount,
        ["type_bytes"] = TypeByteCount,
        ["version_bytes"] = VersionByteCount,
        ["string_bytes"] = StringByteCount,
        ["reference_bytes"] = ReferenceByteCount,
        ["total_bytes"] = TotalByteCount,
        ["strings"] = Strings,
        ["type_counts"] = TypeCounts,
    };
}

/// <summary>The outcome of a write or a read.</summary>
public readonly struct SerializationResult(object? instance, byte[]? bytes, SerializationReport? report)
{
    public readonly object? Object = instance;

    /// <summary>The container. None where an object was read from a stream, and none where the container was too old to be read.</summary>
    public readonly byte[]? Bytes = bytes;

    public readonly SerializationReport? Report = report;

    public static implicit operator byte[]?(SerializationResult result) => result.Bytes;
}
