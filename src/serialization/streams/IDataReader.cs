namespace CV.Core;

/// <summary>Reads trees of data, whatever they are written in.</summary>
public interface IDataReader
{
    object? GetDataFromFile(string filePath);

    /// <summary>The type's default where the key is missing or holds something else.</summary>
    T? GetValueFromData<T>(object? data, string key);

    /// <summary>Null where the key is missing or holds something else.</summary>
    T?[]? GetArrayFromData<T>(object? data, string key);
}
