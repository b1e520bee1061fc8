using System;
using System.IO;
using CV.Core;

namespace CV.Ivra;

/// <summary>Names a callback that is called at a later time. What is saved is the key: its owner registers the callback again.</summary>
public struct InvokableKey : ICVSerializableValue, IEquatable<InvokableKey>, IComparable<InvokableKey>
{
    private long _rawKey;

    public readonly bool Valid => _rawKey != 0;

    /// <summary>A key that no earlier start of the program has given away.</summary>
    public static InvokableKey GenerateTimeBasedKey() => new() { _rawKey = DateTime.UtcNow.Ticks };

    public readonly InvokableKey Next() => new() { _rawKey = _rawKey + 1 };

    public readonly void Serialize(BinaryWriter writer) => writer.Write(_rawKey);

    public void Deserialize(BinaryReader reader) => _rawKey = reader.ReadInt64();

    public readonly bool Equals(InvokableKey other) => _rawKey == other._rawKey;

    /// <summary>Later keys are greater.</summary>
    public readonly int CompareTo(InvokableKey other) => _rawKey.CompareTo(other._rawKey);

    public override readonly bool Equals(object? obj) => obj is InvokableKey key && Equals(key);

    public override readonly int GetHashCode() => _rawKey.GetHashCode();

    public static bool operator ==(InvokableKey a, InvokableKey b) => a.Equals(b);

    public static bool operator !=(InvokableKey a, InvokableKey b) => !a.Equals(b);
}
