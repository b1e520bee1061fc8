using CV.Core;

namespace CV.Ivra;

/// <summary>Tells which assets it needs.</summary>
public interface IAssetQueryable
{
    void QueryAssets(IAssetQueryReport report);
}

/// <summary>Collects the assets that definitions need.</summary>
public interface IAssetQueryReport
{
    /// <summary>The starting point of the query.</summary>
    string? EntryPoint { get; }

    /// <summary>The scope in which definitions evaluate their expressions.</summary>
    IScriptInspectable? QueryContext { get; }

    /// <summary>Asks a further definition in its turn.</summary>
    void QueryProtoForAssetReferences(object? proto);

    void ReportAssetPath(string? path);
}
