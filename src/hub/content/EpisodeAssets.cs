using Stage;

namespace CV.Hub.Core;

/// <summary>
/// The assets that an episode shows. Episodes name theirs as their entry point: fetching it fetches all that it refers to.
/// </summary>
public class EpisodeAssets : DataAsset
{
    public EngineObject?[] Assets = [];
}
