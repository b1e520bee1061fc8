using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Stage.Localization;

namespace CV.Hub.UI;

/// <summary>Shows the program's version, also where the table has no text around it. Offered to the hub's templates.</summary>
public class AppVersionDisplay : DynamicVariableHubStringFormatter
{
    public string LocDynamicTextKey = "app_version";

    public override string? FormatText(StringTable? table, string? text) => base.FormatText(table, VersionText.OrJust(text, LocDynamicTextKey));
}

/// <summary>Shows the version of the episode that plays, from the moment on that one does. Offered to the hub's templates.</summary>
public class StoryVersionInformationDisplay : HubStringFormatter, IEventHandler
{
    public string LocDynamicTextKey = "story_version";

    private string version = "";

    public override string? FormatText(StringTable? table, string? text)
    {
        if (version.Length == 0 && EpisodeFlowStateHelper.CurrentEpisode is { } episode) version = episode.GetVersion();
        if (version.Length == 0) return "";
        return HubDynamicLocStringUtil.ReplaceTokens(
            VersionText.OrJust(text, LocDynamicTextKey), new Dictionary<string, object?> { [LocDynamicTextKey] = version });
    }

    public void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is not HubFlowStateEnterEvent { FlowState: IEpisodeFlowState { EpisodeEntry: { } episode } }) return;
        GameManager.UX?.Manager?.RemoveHandler(this);
        version = episode.GetVersion();
        if (SceneObject.Get<HubStringLocalizationEvent>() is { } text) text.ManuallyLocalize(text.EntryName);
    }

    protected override void WhenWoken()
    {
        if (EpisodeFlowStateHelper.CurrentEpisode is null) GameManager.UX?.Manager?.AddSubscriber<HubFlowStateEnterEvent>(this);
    }

    protected override void WhenDestroyed() => GameManager.UX?.Manager?.RemoveHandler(this);
}

file static class VersionText
{
    public static string OrJust(string? text, string key) => string.IsNullOrEmpty(text) || text == HubLocalizationEvent.NoLocMessage ? $"{{{{{key}}}}}" : text;
}
