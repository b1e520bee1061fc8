using System.Threading.Tasks;

namespace CV.Core.SaveService;

/// <summary>Where slots are kept. Order, pauses between writes and second tries are the service's work.</summary>
public interface ISaveServiceImplementation
{
    Task<SaveServiceReadResult> Read(string key);

    Task<SaveServiceWriteResult> Write(string key, byte[]? data);

    Task<SaveServiceDeleteResult> Delete(string key);

    void ResolveConflict(string key, bool keepLocal);

    /// <summary>Keeps the slots of several players apart. An operation goes by what it is when the operation is called.</summary>
    string? GlobalKeyPrefix { get; set; }
}
