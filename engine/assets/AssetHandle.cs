namespace Stage.Assets;

/// <summary>
/// A claim on an asset. Each load has its own; the asset is shared, and goes when no handle and nothing else in the program refers
/// to it.
/// </summary>
public sealed class AssetHandle<T> : Operation<T> where T : class
{
    internal AssetHandle(string key) => Key = key;

    public string Key { get; }

    /// <summary>Stands still until the load has ended, and gives the asset; null after a failure. Main thread only.</summary>
    public T? Wait() => Result;
}
