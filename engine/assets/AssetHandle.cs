namespace Stage.Assets;

/// <summary>
/// A claim on an asset. Each load has its own; the asset is shared, and goes when no handle and nothing else in the program refers
/// to it. One that is released while the load still runs ends as failed.
/// </summary>
public sealed class AssetHandle<T> : Operation<T> where T : class
{
    private readonly AssetLibrary _library;

    internal AssetHandle(AssetLibrary library, string key) => (_library, Key) = (library, key);

    public string Key { get; }

    /// <summary>Stands still until the load has ended, and gives the asset; null after a failure. Main thread only.</summary>
    public T? Wait()
    {
        _library.Steps.RunUntil(() => IsDone);
        return Result;
    }
}
