using System;
using System.Collections.Generic;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>Changes what the localized text on the same object shows.</summary>
public abstract class HubStringFormatter : ScriptBehaviour
{
    public abstract string? FormatText(StringTable? table, string? text);
}

/// <summary>Shows something of a catalog entry. It gets the entry of the page or tile that it lies in.</summary>
public interface IDisplayCatalogEntry
{
    void SetCatalogEntry(ICatalogProviderEntry? entry);
}

/// <summary>Fills texts with words like {{episode_number}}.</summary>
public static class HubDynamicLocStringUtil
{
    /// <summary>A word without a value stays as it is.</summary>
    public static string? ReplaceTokens(string? text, IReadOnlyDictionary<string, object?> data) =>
        throw new NotImplementedException("HubDynamicLocStringUtil.ReplaceTokens is missing");
}
