namespace Stage.Assets;

public enum AssetDownloadState
{
    Begin,
    End,
    /// <summary>What came isn't what the catalog promises.</summary>
    Invalid,
    Failed,
    Timeout,
}
