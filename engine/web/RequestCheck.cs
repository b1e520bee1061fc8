using System;
using System.Buffers;
using System.Collections.Frozen;
using System.Collections.Generic;
using System.Linq;

namespace Stage.Web;

/// <summary>Checks requests before anything is sent.</summary>
internal static class RequestCheck
{
    private static readonly SearchValues<char> _nameCharacters =
        SearchValues.Create("!#$%&'*+-.^_`|~0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz");

    /// <summary>Headers that say how the message itself is built and where it goes: requests can't set them.</summary>
    private static readonly FrozenSet<string> _ownHeaders = FrozenSet.Create(StringComparer.OrdinalIgnoreCase,
        "Connection", "Content-Length", "Expect", "Host", "Keep-Alive", "TE", "Trailer", "Transfer-Encoding", "Upgrade");

    /// <summary>Why the request can't be sent; null where nothing is wrong.</summary>
    public static string? FindFault(string url, string method, IReadOnlyDictionary<string, string> headers) =>
        ParseUrl(url) is not { } address ? "Malformed URL"
        : !IsWeb(address) && SplitFile(address) is null ? "Unsupported Protocol"
        : !IsName(method) ? "Invalid HTTP Method"
        : !headers.Keys.All(IsName) ? "Header name contains invalid characters"
        : headers.Values.Any(value => value.Any(char.IsControl)) ? "Header value contains invalid characters"
        : headers.Keys.Any(_ownHeaders.Contains) ? "Cannot override system-specified headers"
        : null;

    /// <summary>A path alone is no address: it would open a local file where a host is missing.</summary>
    public static Uri? ParseUrl(string url) =>
        Uri.TryCreate(url, UriKind.Absolute, out Uri? address)
            && url.TrimStart().StartsWith(address.Scheme + ":", StringComparison.OrdinalIgnoreCase) ? address : null;

    public static bool IsWeb(Uri address) => address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps;

    /// <summary>The path of a local file, with the entry where that is a zip file; null for any other address.</summary>
    public static (string Path, string? Entry)? SplitFile(Uri address)
    {
        if (address.IsFile) return address.IsUnc ? null : (address.LocalPath, null);
        string text = address.OriginalString;
        int end = text.IndexOf("!/", StringComparison.Ordinal);
        if (address.Scheme != "jar" || end < 0) return null;
        return ParseUrl(text[4..end]) is { IsFile: true } archive ? (archive.LocalPath, Uri.UnescapeDataString(text[(end + 2)..])) : null;
    }

    private static bool IsName(string text) => text.Length > 0 && !text.AsSpan().ContainsAnyExcept(_nameCharacters);
}
