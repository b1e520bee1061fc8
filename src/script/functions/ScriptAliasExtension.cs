using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>The other ways in which scripts may write a native name.</summary>
[Flags]
public enum Alias
{
    Normal = 0,

    /// <summary>darkred</summary>
    Lower = 1,

    /// <summary>dark_red</summary>
    CVML = 2,

    All = Lower | CVML,
}

public static class ScriptAliasExtension
{
    /// <summary>A new table in which each value also answers to its aliases. Of equal ones the last stays.</summary>
    public static Dictionary<string, T> WithScriptAliases<T>(this IReadOnlyDictionary<string, T> dictionary_, Alias include_)
    {
        var result = new Dictionary<string, T>();
        foreach ((string key, T value) in dictionary_)
        {
            result[key] = value;
            if (include_.HasFlag(Alias.Lower)) result[key.ToLowerInvariant()] = value;
            if (include_.HasFlag(Alias.CVML)) result[key.Scriptify()!] = value;
        }
        return result;
    }
}
