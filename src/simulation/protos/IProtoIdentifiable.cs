namespace CV.Ivra;

/// <summary>A definition that others find by its id.</summary>
public interface IProtoIdentifiable
{
    /// <summary>0 means that it has none.</summary>
    int ProtoID { get; set; }
}
