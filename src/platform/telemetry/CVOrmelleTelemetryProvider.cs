using System;
using System.Collections.Generic;
using CV.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Praxel.Data;

namespace CV.Praxel;

/// <summary>Takes everything and does nothing. Where it is registered, no other provider is needed.</summary>
public class CVNullTelemetryProvider : ICVTelemetryProvider
{
    public virtual TelemetryScope Scope => TelemetryScope.Unspecified;

    public void StartSession(string? newPlayerId)
    {
    }

    public void StopSession()
    {
    }

    public void PauseSession(bool isPaused)
    {
    }

    public virtual void Publish(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters)
    {
    }

    public void PublishImmediately(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters) =>
        Publish(name, data, commonParameters);

    public void PublishCachedEvents()
    {
    }

    public void ResetEventSequenceCount()
    {
    }

    public void Shutdown()
    {
    }

    public bool ScopeMatches(TelemetryScope scope) => (scope & Scope) == Scope;
}

/// <summary>The publisher only wants to know when a story is played, and when not.</summary>
public sealed class CVOrmelleTelemetryProvider : CVNullTelemetryProvider
{
    public const string OrmelleHubGameplayStartEventName = "game.inGame.HubGameplayStart";
    public const string OrmelleHubGameplayStopEventName = "game.inGame.HubGameplayStop";

    public enum StopReason
    {
        NONE,
        quit,
        inactive,
    }

    public override TelemetryScope Scope => TelemetryScope.Ormelle;

    public override void Publish(string name, Dictionary<string, object?>? data, Dictionary<string, object?> commonParameters)
    {
        if (data is null || Telemetry.Hub is not { } hub) return;
        switch (name)
        {
            case TelemetryConstants.Event_Story_Gameplay_Start: Start(hub, StoryOf(data)); break;
            case TelemetryConstants.Event_Chapter_Quit: Stop(hub, StoryOf(data), StopReason.quit); break;
            case TelemetryConstants.Event_App_State_Changed
                when data.GetValueOrDefault(TelemetryConstants.Param_App_Paused_Status) is bool isPaused && hub.Episode is { } episode:
                object? story = (episode.SeriesEntry as IProjectName)?.ProjectName;
                if (isPaused) Stop(hub, story, StopReason.inactive);
                else Start(hub, story);
                break;
        }
    }

    private static object? StoryOf(Dictionary<string, object?> data) => data.GetValueOrDefault(TelemetryConstants.Param_Story_Name);

    private static void Start(IHubFacts hub, object? story) =>
        hub.SendInGameEvent(OrmelleHubGameplayStartEventName, $$"""{"hubGameId": {{Quote(story)}} }""");

    private static void Stop(IHubFacts hub, object? story, StopReason reason) => hub.SendInGameEvent(OrmelleHubGameplayStopEventName,
        $$"""{"hubGameId": {{Quote(story)}}, "stopReason": {{Quote(reason)}}, "hubGameplaySessionId": {{Quote(hub.StorySessionId)}}, """
        + $"\"playDurationMs\": {Quote(hub.SecondsPlayed * 1000)}}}");

    private static string Quote(object? value) => Json.Write(FormattableString.Invariant($"{value}"));
}
