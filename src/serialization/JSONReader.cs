/*
 * Loads JSON resources through the given function, parses them with Json.Read and picks typed
 * values out of the result. The lookups are lenient: a wrong shape, a missing key or a value that
 * won't convert gives a default and no error. Loading isn't, so failures of loadText or Json.Read
 * reach the caller.
 */
using System;
using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>Reads JSON as dictionaries, lists, texts, numbers and truth values.</summary>
/// <param name="loadText">Gives the text of a built-in resource by its path.</param>
public class JSONReader(Func<string, string> loadText) : IDataReader
{
    public object? GetDataFromFile(string jsonPath) => Json.Read(loadText(jsonPath));

    public List<object?> GetJSONs(string[] jsonPaths) => [.. jsonPaths.Select(GetDataFromFile)];

    /// <summary>Both indices are included.</summary>
    public List<object?> GetJSONs(string[] jsonPaths, int startingIndex, int endingIndex)
    {
        var values = new List<object?>();
        for (int i = startingIndex; i <= endingIndex; i++)
        {
            // The cast turns a negative index into a huge number, -1 into 4294967295, so that one
            // comparison covers both ends. A start beyond the end never gets here and gives an
            // empty list.
            if ((uint)i >= jsonPaths.Length)
                throw new IndexOutOfRangeException($"Index out of Range: {i}. Error type: {nameof(IndexOutOfRangeException)}");
            values.Add(GetDataFromFile(jsonPaths[i]));
        }
        return values;
    }

    public T? GetValueFromData<T>(object? data, string key) => ConvertOrDefault<T>(GetValue(data, key));

    /// <summary>
    /// Null means that there is no list under the key. Within a list each element converts by
    /// itself, so a bad one becomes the default and the others keep their places.
    /// </summary>
    public T?[]? GetArrayFromData<T>(object? data, string key) =>
        (GetValue(data, key) as List<object?>)?.Select(ConvertOrDefault<T>).ToArray();

    private static object? GetValue(object? data, string key) => (data as Dictionary<string, object?>)?.GetValueOrDefault(key);

    /// <summary>
    /// Only the three usual failures of a conversion are swallowed; any other exception passes
    /// through.
    /// </summary>
    private static T? ConvertOrDefault<T>(object? value)
    {
        try
        {
            return StoredMember.Convert<T>(value);
        }
        catch (Exception error) when (error is InvalidCastException or FormatException or OverflowException)
        {
            return default;
        }
    }
}
