namespace CV.Engine;

/// <summary>Catalogs of assets name these two.</summary>
public static class GoogleDadUtilities
{
    /// <summary>Where the catalogs and bundles lie that came with the program.</summary>
    public static string RuntimePath => Stage.Engine.Current.Assets.RuntimeFolder;
}

public class GoogleDadAssetBundleProvider;
