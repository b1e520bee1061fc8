using System;
using System.Collections.Generic;
using System.IO;
using CV.Core.SaveService;
using CV.Hub.App.FlowStates;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Managers.Localization;
using Lyrra.Desktop.Publisher;
using Stage;
using Stage.Device;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>Several players in turns, in the program as it ships.</summary>
public sealed class HubTurnsTests : ShippedHubTest
{
    private static readonly (string Name, string Locale, string Language)[] _players = [("Ann", "fr-FR", "Français"), ("Bo", "de-DE", "Deutsch")];

    /// <summary>The next try has to come before the player goes, and in the time that players are made to wait.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_could_not_be_saved_at_first_is_saved_when_the_player_goes(bool anotherComes)
    {
        Start("Ann");
        Platform.Slots.Fail(HubContentProgress.SaveKey, int.MaxValue, (int)StatusCode.ErrorIO);
        RunUntil<CatalogLandingFlowState>();
        var episode = (IPlayThroughActions)FindSeries().GetFirstSeason()!.GetFirstEpisode()!;
        episode.StartNewPlayThrough(true, false);
        episode.EndCurrentPlayThrough(true, false);
        Assert.False(Wait(HubContentProgress.Instance.Save()));

        LetTheDiskAnswerAtOnce();
        Platform.Slots.Fail(HubContentProgress.SaveKey, 0, 0);
        if (anotherComes) Assert.Null(Wait(Platform.ChangePlayer(Platform.Profiles.Add("Bo", ""))));
        string slot = Path.Combine(Platform.Profiles.FolderOf(Platform.Profiles.FindByName("Ann")!.Id), $"{HubContentProgress.SaveKey}.slot");
        Engine.Current.Quit();
        Engine.Current.Run(frames: (long)(60 * new EngineSettings { Platform = Device }.LongestLastWork.TotalSeconds));
        Assert.True(File.Exists(slot));
        Engine.Current.Run();
        Start("Ann");
        RunUntilCatalog();
        Assert.Equal(1, ((IPlayerState)FindSeries().GetFirstSeason()!.GetFirstEpisode()!).CompletesCount);
    }

    /// <summary>The player was told that the disk is full, makes room, and goes.</summary>
    [Fact]
    public void Room_that_is_made_on_a_full_disk_saves_the_progress()
    {
        Start("Ann");
        RunUntilCatalog();
        Platform.Slots.Fail(HubContentProgress.SaveKey, int.MaxValue, (int)StatusCode.ErrorIO);
        var episode = (IPlayThroughActions)FindSeries().GetFirstSeason()!.GetFirstEpisode()!;
        episode.StartNewPlayThrough(true, false);
        episode.EndCurrentPlayThrough(true, false);
        Assert.False(Wait(HubContentProgress.Instance.Save()));
        LetTheDiskAnswerAtOnce();
        Assert.Equal("save_failed", Wait(Platform.ChangePlayer(null)));
        Platform.Slots.Fail(HubContentProgress.SaveKey, 0, 0);
        Assert.Null(Wait(Platform.ChangePlayer(null)));
        Engine.Current.Quit();
        Engine.Current.Run();
        Start("Ann");
        RunUntilCatalog();
        Assert.Equal(1, ((IPlayerState)FindSeries().GetFirstSeason()!.GetFirstEpisode()!).CompletesCount);
    }

    [Fact]
    public void A_full_disk_keeps_nobody_from_going()
    {
        Start("Ann");
        RunUntilCatalog();
        Platform.Slots.Fail(HubContentProgress.SaveKey, int.MaxValue, (int)StatusCode.ErrorIO);
        Assert.False(Wait(HubContentProgress.Instance.Save()));
        LetTheDiskAnswerAtOnce();
        Assert.Equal("save_failed", Wait(Platform.ChangePlayer(null)));
        // Ann plays on, and loses more.
        ((IPlayThroughActions)FindSeries().GetFirstSeason()!.GetFirstEpisode()!).StartNewPlayThrough(true, false);
        Assert.Equal(("save_failed", null), (Wait(Platform.ChangePlayer(null)), Wait(Platform.ChangePlayer(null))));
    }

    /// <summary>
    /// The next player comes while the last one is in the middle of something. Each finds all that they have played, also after another start of
    /// the program.
    /// </summary>
    [Theory]
    [InlineData(6)]
    [InlineData(8)]
    [InlineData(10)]
    [InlineData(23)]
    public void The_next_player_may_come_at_any_moment(int seed)
    {
        var random = new Random(seed);
        int[] played = [0, 0];
        List<string> moments = [];
        Start();
        foreach ((string name, string locale, _) in _players) Platform.Profiles.Add(name, locale);
        Start("Ann");
        for (int turn = 0; turn < 6; turn++)
        {
            int player = turn % 2, moment = random.Next(8), frames = random.Next(90);
            // Some are gone again before they see the catalog.
            if (moment < 6)
            {
                Look(player);
                Begin(moment, player);
            }

            moments.Add($"{moment}+{frames}");
            Engine.Current.Run(frames);
            Profile next = Platform.Profiles.FindByName(_players[1 - player].Name)!;
            while (Wait(Platform.ChangePlayer(next)) is not null)
            {
            }

            EngineTest.RunUntil(() => CVOrmelleManager.SDKState?.CurrentProfile?.playerId == next.Id, () => IsBusy);
        }

        Look(0);
        for (int player = 0; player < 2; player++)
        {
            Engine.Current.Quit();
            Engine.Current.Run();
            Start(_players[player].Name);
            Look(player);
            Assert.True(played[player] == 0 || File.Exists(Path.Combine(Platform.Profiles.FolderOf(Platform.Player!.Id), "content_hub_summaries.slot")));
        }

        void Look(int player)
        {
            RunUntilCatalog();
            var episode = (IPlayerState)Episode();
            Assert.Equal($"{string.Join(' ', moments)}: {_players[player].Name} {played[player]} {_players[player].Language}",
                $"{string.Join(' ', moments)}: {Platform.Player!.name} {episode.CompletesCount} {LocalizationManager.Instance!.GetLanguage()}");
        }

        void Begin(int moment, int player)
        {
            ICatalogProviderSeriesEntry series = FindSeries();
            // Played a little, and saved in the background.
            ((IPlayThroughActions)Episode()).StartNewPlayThrough(true, false);
            ((IPlayThroughActions)Episode()).EndCurrentPlayThrough(true, false);
            played[player]++;
            _ = HubContentProgress.Instance.Save();
            switch (moment)
            {
                case 0: _ = HubContentProgress.Instance.RequestUpdate(); break;
                case 1: HubFlow.Instance.RequestFlowState<SettingsFlowState>(); break;
                case 2: EpisodeFlowStateHelper.LoadEpisode(series); break;
                case 3: HubFlow.Instance.RequestFlowState<CatalogDetailsFlowState>(series); break;
                case 4:
                    Play(series);
                    EpisodeFlowStateHelper.ExitToHub(EpisodeFlowStateHelper.CurrentEpisode);
                    break;
                default:
                    Play(series);
                    Engine.Current.Run(frames: 60);
                    Leave();
                    break;
            }
        }

        ICatalogProviderEpisodeEntry Episode() => FindSeries("marrowfen").GetFirstSeason()!.GetFirstEpisode()!;
    }

    /// <summary>For what has to end in time: while a busy disk works, the program's clock would run ahead.</summary>
    private void LetTheDiskAnswerAtOnce()
    {
        Platform.Worker.Answering = Answering.InsideTheCall;
        EngineTest.RunUntil(static () => Preferences.Save().IsCompleted);
    }
}
