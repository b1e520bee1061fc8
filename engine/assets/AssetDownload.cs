namespace Stage.Assets;

/// <summary>News of a bundle, or of a file from the web.</summary>
/// <param name="Key">Its path or address.</param>
/// <param name="ShortKey">Its name in the catalog.</param>
/// <param name="IsRemote">False for what lies on this machine already.</param>
/// <param name="Error">Why it failed.</param>
public sealed record AssetDownload(string Key, string ShortKey, bool IsRemote, AssetDownloadState State, string? Error = null);
