using System;

namespace CV.Hub.Core.DataProviders.Catalog;

/// <summary>The words and formats that the program and the server agree upon, beside the keys that each kind of entry lists.</summary>
public static class CatalogConstants
{
    /// <summary>The platform whose assets are played.</summary>
    public const string Android = "android";

    /// <summary>UTC.</summary>
    public const string DateFormat = "yyyy-MM-ddTHH:mm:ss.fffZ";

    /// <summary>An older catalog is fetched anew when it is asked for.</summary>
    public static readonly TimeSpan CatalogCacheExpiration = TimeSpan.FromMinutes(5);
}
