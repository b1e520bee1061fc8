using System;
using System.IO;
using System.Linq;
using System.Security.Cryptography;

namespace Stage.Assets;

/// <summary>The size and the hash that a catalog promises for a file.</summary>
/// <param name="Hash">SHA-256 in small hexadecimal digits.</param>
internal sealed record PackageCheck(long Size, string Hash)
{
    /// <summary>The hash becomes a file name, and it comes from outside.</summary>
    public bool IsSound => Size >= 0 && Hash is { Length: 64 } && Hash.All(char.IsAsciiHexDigitLower);

    public static PackageCheck Of(string path)
    {
        using FileStream file = File.OpenRead(path);
        return Of(file);
    }

    public static PackageCheck Of(Stream file)
    {
        file.Position = 0;
        return new PackageCheck(file.Length, Convert.ToHexStringLower(SHA256.HashData(file)));
    }
}
