using System;

namespace CV.Core.Hashing;

/// <summary>
/// Folds values into a 32-bit hash that is the same on every run and machine. Each operation changes the hasher and returns it.
/// </summary>
public struct FNVHasher
{
    public const uint Prime = 16_777_619, Offset = 2_166_136_261;

    private uint _hash;

    public static FNVHasher Create() => new() { _hash = Offset };

    public readonly int Hash => (int)_hash;

    public FNVHasher Combine(byte val)
    {
        _hash = (_hash ^ val) * Prime;
        return this;
    }

    public FNVHasher Combine(byte[] vals)
    {
        foreach (byte val in vals) Combine(val);
        return this;
    }

    /// <summary>Takes the highest byte first.</summary>
    public FNVHasher Combine(int val)
    {
        for (int shift = 24; shift >= 0; shift -= 8) Combine((byte)(val >> shift));
        return this;
    }

    public FNVHasher Combine(int[] vals)
    {
        foreach (int val in vals) Combine(val);
        return this;
    }

    /// <summary>Takes the hash code of each value.</summary>
    public FNVHasher Combine<T>(T[]? vals) where T : notnull
    {
        foreach (T val in vals ?? []) Combine(val.GetHashCode());
        return this;
    }

    /// <summary>Takes each character as a 32-bit integer.</summary>
    public FNVHasher Combine(string? str)
    {
        foreach (char c in str.AsSpan()) Combine((int)c);
        return this;
    }
}

/// <summary>The hash code of several values together.</summary>
public static class HashingUtils
{
    public static int Combine<T1, T2>(T1 a, T2 b) where T1 : notnull where T2 : notnull =>
        FNVHasher.Create().Combine(a.GetHashCode()).Combine(b.GetHashCode()).Hash;

    public static int Combine<T1, T2, T3>(T1 a, T2 b, T3 c) where T1 : notnull where T2 : notnull where T3 : notnull =>
        FNVHasher.Create().Combine(a.GetHashCode()).Combine(b.GetHashCode()).Combine(c.GetHashCode()).Hash;

    public static int Combine<T>(params T[] vals) where T : notnull => FNVHasher.Create().Combine<T>(vals).Hash;
}

public static class HashingExt
{
    public static int FNVHash(this string? str) => FNVHasher.Create().Combine(str).Hash;
}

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
