using System;
using System.IO;
using System.Security.Cryptography;
using System.Text;
using System.Threading;

namespace Stage.Device;

/// <summary>
/// Texts that are stored so that only this user can read them, for any thread. The key lies apart from them: a copy of the program's
/// folder tells nothing.
/// </summary>
public static class Secrets
{
    /// <summary>Tells protected texts from plain ones.</summary>
    private const string Mark = "secret:";

    private const string KeyFile = "secrets.key";
    private const int KeySize = 32;
    private const int NonceSize = 12;
    private const int TagSize = 16;

    private static readonly Lock _lock = new();

    /// <summary>An empty text stays empty.</summary>
    /// <exception cref="IOException">The key can't be read or written.</exception>
    /// <exception cref="UnauthorizedAccessException">The key can't be read or written.</exception>
    public static string Protect(string text)
    {
        if (text.Length == 0) return "";
        byte[] plain = Encoding.UTF8.GetBytes(text);
        byte[] sealedText = new byte[NonceSize + TagSize + plain.Length];
        Span<byte> nonce = sealedText.AsSpan(0, NonceSize);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(FindKey() ?? MakeKey(), TagSize);
        cipher.Encrypt(nonce, plain, sealedText.AsSpan(NonceSize + TagSize), sealedText.AsSpan(NonceSize, TagSize));
        return Mark + Convert.ToBase64String(sealedText);
    }

    /// <summary>A text that isn't protected comes back as it is; null for one whose key is lost.</summary>
    public static string? Reveal(string text)
    {
        if (!text.StartsWith(Mark, StringComparison.Ordinal)) return text;
        try
        {
            byte[] sealedText = Convert.FromBase64String(text[Mark.Length..]);
            if (sealedText.Length < NonceSize + TagSize || FindKey() is not { } key) return null;
            byte[] plain = new byte[sealedText.Length - NonceSize - TagSize];
            using var cipher = new AesGcm(key, TagSize);
            cipher.Decrypt(sealedText.AsSpan(0, NonceSize), sealedText.AsSpan(NonceSize + TagSize),
                sealedText.AsSpan(NonceSize, TagSize), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception error) when (error is FormatException or CryptographicException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static byte[]? FindKey()
    {
        lock (_lock)
        {
            string path = Path.Combine(Application.KeyFolder, KeyFile), former = Path.Combine(Application.PersistentFolder, KeyFile);
            return ReadKey(path) ?? (former == path ? null : MoveKey(former, path));
        }
    }

    private static byte[] MakeKey()
    {
        lock (_lock)
        {
            // Another thread may have been first.
            if (FindKey() is { } found) return found;
            byte[] key = RandomNumberGenerator.GetBytes(KeySize);
            Files.Write(Path.Combine(Application.KeyFolder, KeyFile), key, isPrivate: true);
            return key;
        }
    }

    private static byte[]? ReadKey(string path) => Files.Read(path) is { Length: KeySize } key ? key : null;

    /// <summary>Earlier programs kept the key beside what it protects. Where it can't leave, it still serves.</summary>
    private static byte[]? MoveKey(string former, string path)
    {
        if (ReadKey(former) is not { } key) return null;
        try
        {
            Files.Write(path, key, isPrivate: true);
            File.Delete(former);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The key to the program's secrets can't be moved to {path}: {error.Message}");
        }

        return key;
    }
}
