using System.IO;

namespace CV.Core;

/// <summary>A value that writes and reads its own raw bytes. Reading consumes exactly what writing wrote.</summary>
public interface ICVSerializableValue
{
    void Serialize(BinaryWriter writer_);

    void Deserialize(BinaryReader reader_);
}
