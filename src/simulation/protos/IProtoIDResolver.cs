namespace CV.Ivra;

public interface IProtoIDResolver
{
    /// <summary>Raises a <see cref="ProtoNotFoundException"/> for an id that no definition has.</summary>
    IProtoIdentifiable GetProtoByID(int id);

    IProtoIdentifiable? GetOrDefaultProtoByID(int id);
}
