namespace CV.Core;

public interface IScoped
{
    /// <summary>Name of the layer that owns the value, for example "UX".</summary>
    string? Scope { get; set; }
}
