namespace Stage;

/// <summary>For data assets and records that work something out from their authored values.</summary>
public interface IReadFromData
{
    /// <summary>All authored values are there: read from a file, or copied. Runs on the main thread.</summary>
    void WhenRead();
}
