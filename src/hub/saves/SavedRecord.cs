using CV.Core;

namespace CV.Hub.Core.SaveState;

/// <summary>A record that the hub saves as a whole.</summary>
public abstract class SavedRecord<T> : StoredObject where T : SavedRecord<T>
{
    /// <summary>Null for null.</summary>
    public static byte[]? ToByteArray(T? record) => record is null ? null : CVSerializer.Serialize(record, SerializableTypes.Instance);

    /// <summary>Null without bytes, or for bytes of another format. A record of another kind fails with the error of reading it.</summary>
    public static T? FromByteArray(byte[]? bytes) =>
        bytes is null or [] ? null : CVDeserializer.Deserialize<T>(bytes, SerializableTypes.Instance);
}
