using System;
using System.IO;
using System.Security.Cryptography;
using System.Text;

namespace Stage.Device;

/// <summary>Texts that are stored so that only this user can read them. The key lies in a file of its own.</summary>
public static class Secrets
{
    /// <summary>Tells protected texts from plain ones.</summary>
    private const string Mark = "secret:";

    private const int KeySize = 32;
    private const int NonceSize = 12;
    private const int TagSize = 16;

    public static string Protect(string text)
    {
        byte[] plain = Encoding.UTF8.GetBytes(text);
        byte[] sealedText = new byte[NonceSize + TagSize + plain.Length];
        Span<byte> nonce = sealedText.AsSpan(0, NonceSize);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(Key(), TagSize);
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
            if (sealedText.Length < NonceSize + TagSize) return null;
            byte[] plain = new byte[sealedText.Length - NonceSize - TagSize];
            using var cipher = new AesGcm(Key(), TagSize);
            cipher.Decrypt(sealedText.AsSpan(0, NonceSize), sealedText.AsSpan(NonceSize + TagSize),
                sealedText.AsSpan(NonceSize, TagSize), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            return null;
        }
    }

    private static byte[] Key()
    {
        string path = Path.Combine(Application.PersistentFolder, "secrets.key");
        if (Files.Read(path) is { Length: KeySize } stored) return stored;
        byte[] key = RandomNumberGenerator.GetBytes(KeySize);
        Files.Write(path, key, isPrivate: true);
        return key;
    }
}
