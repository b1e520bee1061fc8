namespace CV.Engine;

/// <summary>Catalogs of assets name these two.</summary>
public static class GoogleDadUtilities
{
    /// <summary>The folder of the catalogs and bundles that came with the program.</summary>
    public static string RuntimePath => Stage.Engine.Current.Assets.RuntimeFolder;
}

public class GoogleDadAssetBundleProvider;
