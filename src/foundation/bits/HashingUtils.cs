namespace CV.Core.Hashing;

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
