using System;

namespace Stage.Assets;

/// <summary>News of a bundle, or of a file from the web.</summary>
/// <param name="Key">The file's path or address.</param>
/// <param name="ShortKey">The file's name in the catalog.</param>
/// <param name="IsRemote">False for what lies on this machine already.</param>
/// <param name="Error">Why it failed.</param>
public sealed record AssetDownload(string Key, string ShortKey, bool IsRemote, AssetDownloadState State, string? Error = null);

public enum AssetDownloadState
{
    Begin,
    End,
    /// <summary>The file differs from what the catalog promises.</summary>
    Invalid,
    Failed,
    Timeout,
}

/// <summary>A file of an asset didn't come. What the web said about it is the inner error.</summary>
public sealed class AssetDownloadException(string url, Exception cause) :
    AssetException($"'{url}' can't be fetched: {cause.Message}", cause);
