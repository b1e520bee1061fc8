using System;

namespace Stage;

/// <summary>A number that stands for a name, today and in every later version: stored data and scripts may hold it.</summary>
internal static class NameHash
{
    public static uint Of(ReadOnlySpan<char> name)
    {
        uint hash = 2166136261;
        foreach (char letter in name) hash = (hash ^ letter) * 16777619;
        return hash;
    }
}
