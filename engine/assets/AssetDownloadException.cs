using System;

namespace Stage.Assets;

/// <summary>A file of an asset didn't come. What the web said about it is the inner error.</summary>
public sealed class AssetDownloadException(string url, Exception cause) :
    AssetException($"'{url}' can't be fetched: {cause.Message}", cause);
