using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;

namespace CV.Hub.UI;

/// <summary>Names the chapter that a story goes on with, unless that is its first one.</summary>
public class PlayFormatter : EpisodeDetailsHubStringFormatter
{
    public override void SetCatalogEntry(ICatalogProviderEntry? entry)
    {
        base.SetCatalogEntry(entry);
        bool isFirst = entry is null || DetailsUtil.CreateDisplayData(entry)["episode_number"] is not > 1;
        SceneObject.Get<HubStringLocalizationEvent>()?.ManuallyLocalize(isFirst ? "hub_play" : "hub_play_chapter");
    }
}
