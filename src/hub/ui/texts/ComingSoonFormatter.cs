using System;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.Properties.ReleaseState;
using Stage;

namespace CV.Hub.UI;

/// <summary>Says when something comes, where that is known.</summary>
public class ComingSoonFormatter : EpisodeDetailsHubStringFormatter
{
    /// <summary>A date further away isn't meant seriously.</summary>
    public const int VALID_COMING_SOON_DAYS = 360;

    public string datetime_key = "hub_coming_soon_with_date", no_datetime_key = "hub_coming_soon";

    public override void SetCatalogEntry(ICatalogProviderEntry? entry)
    {
        base.SetCatalogEntry(entry);
        TimeSpan wait = entry is IReleaseDate { ReleaseDate: var date } ? date.ToUniversalTime() - DateTime.UtcNow : default;
        bool hasDate = wait > TimeSpan.Zero && wait < TimeSpan.FromDays(VALID_COMING_SOON_DAYS);
        SceneObject.Get<HubStringLocalizationEvent>()?.ManuallyLocalize(hasDate ? datetime_key : no_datetime_key);
    }
}
