/*
 * Turns the query of a URI into a dictionary, gathering the values of each name in a list before
 * joining them.
 */
using System;
using System.Collections.Generic;

namespace CV.Core;

public static class UriExtensions
{
    private static readonly char[] AMPERSAND_SEMICOLON = ['&', ';'];
    private static readonly char[] EQUAL_SIGN = ['='];

    /// <summary>Parameters in the order of their first occurrence, still escaped; values of the same name are joined with commas.</summary>
    public static Dictionary<string, string> DecodeQueryParameters(this Uri uri)
    {
        ArgumentNullException.ThrowIfNull(uri);

        var values = new Dictionary<string, List<string>>();
        // Query throws for a relative URI, so only absolute ones work.
        foreach (string piece in uri.Query.TrimStart('?').Split(AMPERSAND_SEMICOLON, StringSplitOptions.RemoveEmptyEntries))
        {
            string[] parts = piece.Split(EQUAL_SIGN, StringSplitOptions.RemoveEmptyEntries);
            // A piece made only of equal signs has no name.
            if (parts.Length == 0) continue;
            if (!values.TryGetValue(parts[0], out List<string>? ofName)) values.Add(parts[0], ofName = []);
            // Puts back equal signs inside the value: a=1=2 splits into a, 1, 2 and gives 1=2. A
            // name alone gets an empty string.
            ofName.Add(string.Join('=', parts, 1, parts.Length - 1));
        }

        var result = new Dictionary<string, string>(values.Count);
        // For a=1&b=2&a=3 this gives 1,3 under a and 2 under b.
        foreach ((string name, List<string> ofName) in values) result.Add(name, string.Join(',', ofName));
        return result;
    }
}
