using System;

namespace CV.Ivra;

/// <summary>Finds the definitions that saved state refers to by id, in the current data set alone.</summary>
public static class ProtoIDResolver
{
    /// <summary>An id that never names a definition.</summary>
    public const int InvalidProtoID = -1;

    public static IProtoIDResolver? Resolver { get; internal set; }

    public static T? GetProtoByID<T>(int id) where T : class => (T?)Current.GetProtoByID(id);

    /// <summary>Null for an id that no definition has.</summary>
    public static T? GetOrDefaultProtoByID<T>(int id) where T : class => (T?)Current.GetOrDefaultProtoByID(id);

    private static IProtoIDResolver Current => Resolver ?? throw new InvalidOperationException("ProtoIDResolver.Resolver not set");
}

public interface IProtoIDResolver
{
    /// <summary>Raises a <see cref="ProtoNotFoundException"/> for an id that no definition has.</summary>
    IProtoIdentifiable GetProtoByID(int id);

    IProtoIdentifiable? GetOrDefaultProtoByID(int id);
}

public class ProtoNotFoundException(int protoID, Exception? inner = null) : Exception("Proto not found", inner)
{
    public int ProtoID { get; } = protoID;
}
