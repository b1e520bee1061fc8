using System;
using System.Collections.Generic;
using CV.Core.SaveService;
using CV.Hub.App.FlowStates;
using CV.Hub.App.FlowStates.Episode.Common;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Praxel;
using Stage.Device;
using Stage.Input;
using Stage.Platform;
using Xunit;

namespace Lyrra.Tests.Hub;

/// <summary>Whatever is pressed, and whatever fails: the player always gets on.</summary>
[Collection("Engine")]
public class RandomPressTests : RehearsalHub
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Two_minutes_of_presses_leave_a_hub_that_works(int seed)
    {
        var random = new Random(seed);
        Neighbour[] neighbours = [Screens, Servers, SignIn, Slots.Cloud];
        for (int frame = 0; frame < 120 * Second; frame++)
        {
            Engine.Run(frames: 1);
            // From one page to another there would be no way back to the catalog.
            Assert.False(State == "CatalogDetails" && HubFlow.Instance.GetPreviousFlowStateRequest(0)?.FlowStateType == typeof(CatalogDetailsFlowState));
            if (random.Next(5 * Second) == 0)
            {
                Neighbour chosen = neighbours[random.Next(neighbours.Length)];
                chosen.Answering = chosen.Answering == Answering.AtOnce ? (Answering)random.Next(1, 4) : Answering.AtOnce;
            }

            if (random.Next(20 * Second) == 0) Slots.HasChangedElsewhere = true;
            if (random.Next(15 * Second) == 0) Slots.IsFull = !Slots.IsFull;
            if (random.Next(40 * Second) == 0) Restart();
            if (random.Next(10 * Second) == 0) Application.IsReachable = random.Next(4) > 0;
            if (random.Next(Second / 2) > 0 || Choices() is not { Count: > 0 } choices) continue;
            Action press = choices[random.Next(choices.Count)];
            press();
            for (int more = random.Next(4); more > 0; more--)
            {
                Engine.Run(frames: random.Next(10));
                press();
            }
        }

        foreach (Neighbour neighbour in neighbours) neighbour.Answering = Answering.AtOnce;
        Application.IsReachable = true;
        Slots.IsFull = false;
        // The longest limit, and whatever was still on its way.
        for (int i = 0; i < 80; i++) Wait(seconds: 10);
        for (int i = 0; i < 20 && State != "CatalogLanding"; i++)
        {
            if (HubFlow.Instance.CurrentFlowState is IEpisodeFlowState) Do("episode.userexit");
            else Do("navigate.back");
            Wait(seconds: 15);
        }

        Assert.Equal("CatalogLanding", State);
        Do("navigate.playepisode", Episodes[0]);
        Wait(seconds: 15);
        Assert.Equal(("PlayingEpisode", true), (State, Simulation is not null));
        Do("episode.userexit");
        Wait(seconds: 15);
        Assert.Equal(("CatalogLanding", null), (State, Simulation));
        Assert.Contains("ListingsCard", Dialogs);
        Assert.DoesNotContain("Loading", Dialogs);
        Wait(seconds: 30);
        Assert.True(SaveService.FlushQueues().IsCompleted);
    }

    /// <summary>A patient player reads, and answers what is asked.</summary>
    private void Wait(int seconds)
    {
        for (int i = 0; i < seconds; i++)
        {
            Run(seconds: 1);
            foreach (DialogBase dialog in (DialogBase[])[.. Shown<DialogBase>()])
            {
                if (dialog is HubErrorDialog { OkButton: { SceneObject.IsActive: true } ok }) ok.Press();
                else if (dialog is HubConfirmDialog question) question.CancelButton!.Press();
                else if (dialog is HubAuthLandingDialog) BeSignedIn("ann");
            }
        }
    }

    /// <summary>Everything that can be pressed now, also in dialogs that come or go.</summary>
    private List<Action> Choices()
    {
        List<Action> choices = [PressEscape];
        foreach (DialogBase dialog in Shown<DialogBase>())
        {
            choices.AddRange((ReadOnlySpan<Action>)(dialog switch
            {
                ListingsDialog =>
                [
                    () => Do("navigate.playepisode", Series), () => Do("navigate.playepisode", Episodes[1]), () => Do("navigate.playepisode", Episodes[3]),
                    () => Do("navigate.settings"), () => Do("episode.restartseries", Series, null),
                    () => Do("navigate.episodedetails", Series), () => Do("navigate.episodedetails", Episodes[1]),
                ],
                EpisodeDetailsDialog => [() => Do("navigate.back"), () => Do("navigate.home"), () => Do("navigate.playepisode", Series)],
                HubHudDialog => [() => Do("navigate.cataloglanding")],
                HubSettingsDialog => [() => Do("navigate.back"), () => Do("navigate.home")],
                EpisodePlayHudDialog =>
                [
                    () => Do("episode.userexit"), () => Do("episode.completed"), () => Do("episode.restartseries"),
                    () => Tell(EpisodeEvents.EpisodeEndEventName), () => Tell(EpisodeEvents.HideGlobalUIEventName),
                ],
                EpisodeCompleteDialog => [() => Do("episode.userexit"), PlayNext, () => Do("episode.restartseries")],
                HubErrorDialog { OkButton: { SceneObject.IsActive: true } ok } => [ok.Press],
                HubAuthLandingDialog => [static () => BeSignedIn("ann")],
                HubConfirmDialog question => [() => question.CancelButton!.Press(), () => question.ConfirmButton!.Press()],
                _ => [],
            }));
        }

        return choices;
    }

    private static void PlayNext()
    {
        if (HubFlow.Instance.CurrentFlowState is IEpisodeFlowState { EpisodeEntry: { } episode }) Do("episode.nextepisode", episode, episode.GetNextEpisode());
    }

    private void PressEscape()
    {
        Platform.Send(new PlatformEvent(PlatformEventKind.KeyDown, (long)Key.Escape));
        Engine.Run(frames: 1);
        Platform.Send(new PlatformEvent(PlatformEventKind.KeyUp, (long)Key.Escape));
    }
}
