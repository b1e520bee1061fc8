using System.IO;

namespace CV.Core;

/// <summary>An item that writes itself to a plain binary stream, without a container's tables.</summary>
public interface IStreamSerializable
{
    void Serialize(BinaryWriter writer_);

    void Deserialize(BinaryReader reader_);
}
