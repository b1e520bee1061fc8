namespace CV.Core.Hashing;

/// <summary>Hashes of texts by multiplication.</summary>
public static class KnuthHash
{
    public static ulong Hash64(string input)
    {
        ulong hash = 3_074_457_345_618_258_791;
        foreach (char c in input) hash = (hash + c) * 3_074_457_345_618_258_799;
        return hash;
    }

    public static uint Hash32(string input)
    {
        uint hash = 2_654_435_761;
        foreach (char c in input) hash = (hash + c) * 2_654_435_761;
        return hash;
    }
}
