using System;
using CV.Praxel;
using Xunit;

namespace Lyrra.Tests.Hub;

/// <summary>Into a story, on, and back.</summary>
[Collection("Engine")]
public class EpisodeFlowTests : RehearsalHub
{
    public EpisodeFlowTests()
    {
        Run(seconds: 12);
        Assert.Equal("CatalogLanding", State);
    }

    [Fact]
    public void A_story_comes_and_goes()
    {
        Assert.Equal("HubBottomBarDialog HudCard ListingsCard", Dialogs);
        Do("navigate.playepisode", Series);
        Run(seconds: 1);
        Assert.Equal("EpisodeLoadingCard", Dialogs);
        Run(seconds: 9);
        Assert.Equal(("PlayingEpisode", "PlayHudCard", true), (State, Dialogs, Simulation is not null));
        Do("episode.userexit");
        Run(seconds: 12);
        Assert.Equal(("CatalogLanding", "HubBottomBarDialog HudCard ListingsCard", null), (State, Dialogs, Simulation));
        Assert.True(Slots.Stored.ContainsKey("a"));
    }
}
