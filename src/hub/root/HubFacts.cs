using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Managers.Localization;
using CV.Hub.Core.Managers.PlayerLevel;
using CV.Praxel.Data;
using Lyrra.Source.Hub.Core.Util;
using Ormelle;

namespace CV.Hub.App;

/// <summary>Looked up at each question: a hub that starts anew has others.</summary>
internal sealed class HubFacts : IHubFacts
{
    public string? SessionId => HubSessionsUtil.CurrentSessionID;

    public string? StorySessionId => HubSessionsUtil.CurrentStorySessionID;

    public double SecondsPlayed
    {
        get
        {
            HubSessionsUtil.GetInGameTimer(CV.Core.TimerConstants.Player_Story_Session_Time_Spent, out double seconds);
            return seconds;
        }
    }

    public ICatalogProviderEpisodeEntry? Episode => EpisodeFlowStateHelper.CurrentEpisode;

    public int PlayerLevel => PlayerLevelManager.Instance?.Level ?? 0;

    public string? Language => LocalizationManager.PresentCode;

    public string? ProfileId => CVOrmelleManager.SDKState?.CurrentProfile?.playerId;

    public (string Id, string? Handle)? Player =>
        CVOrmelleManager.SDK.GetCurrentPlayer() is { playerId: { } id } player ? (id, player.handle) : null;

    public int CompletionCount(string episode) => PlayerLevelManager.Instance?.EpisodeCompleteCount(episode) ?? 0;

    public void SendInGameEvent(string name, string json) => CVOrmelleManager.SDK.LogInGameEvent(new WrittenEvent(name, json));

    /// <summary>An event whose text is there already.</summary>
    private sealed class WrittenEvent(string name, string json) : InGameEvent(name)
    {
        public override string ToJson() => json;
    }
}
