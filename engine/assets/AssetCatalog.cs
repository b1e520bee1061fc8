using System.Collections.Generic;

namespace Stage.Assets;

/// <summary>The keys that came with one catalog.</summary>
public sealed class AssetCatalog
{
    internal AssetCatalog(string source) => Source = source;

    /// <summary>The path or address that it was loaded from.</summary>
    public string Source { get; }

    public IReadOnlyCollection<string> Keys { get; } = [];
}
