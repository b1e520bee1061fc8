using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Core.SaveService;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces.PlayerSpecific;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.Core.Managers.Player;
using CV.Hub.Core.SaveState;
using CV.Praxel;
using Stage.Tests;
using Xunit;
using static Lyrra.Tests.Hub.CatalogNodes;

namespace Lyrra.Tests.Hub;

/// <summary>Nothing that was played is lost, whatever the save slots do.</summary>
public class SavedProgressTests : EngineTest
{
    private const int Second = 60;
    private const string Key = HubContentProgress.SaveKey;

    private readonly MemorySlots _memory = new();
    private readonly RehearsalRecords _hub;
    private readonly ICatalogProviderEpisodeEntry[] _episodes;

    public SavedProgressTests()
    {
        _hub = new RehearsalRecords(_memory);
        _episodes = [.. Build(Root(Series("a", true, Season("s", 1, true, [.. Enumerable.Range(1, 5).Select(sort => Episode($"e{sort}", sort))]))))!.Episodes];
        Engine.Run(Second);
    }

    private static IHubProgressionProvider Progress => HubContentProgress.Instance;

    private string Saved => string.Join(' ', CountsIn(ContentHubSummaries.FromByteArray(_memory.Stored.GetValueOrDefault(Key))));

    public override void Dispose()
    {
        _memory.Next = StatusCode.Ok;
        Quit();
        GameManager.UX = null;
        base.Dispose();
    }

    [Fact]
    public void A_write_that_failed_comes_before_any_read()
    {
        Play(0);
        Assert.True(Save());
        _memory.Next = StatusCode.ErrorNetwork;
        Play(1);
        Assert.False(Save());
        _memory.Calls.Clear();
        Visit();
        Engine.Run(11 * Second);
        Assert.True(((IPlayerState)_episodes[1]).HasCompleted);
        _memory.Next = StatusCode.Ok;
        Visit();
        Engine.Run(11 * Second);
        Assert.Equal("1 1 0 0 0", Saved);
        Assert.DoesNotContain($"read {Key}", _memory.Calls);
        Visit();
        Assert.Contains($"read {Key}", _memory.Calls);
        Assert.Equal(2, TakeLog().Count(line => line == $"HUB: {Key} can't be saved yet. ErrorNetwork"));
    }

    [Fact]
    public void What_was_played_without_the_record_is_added_to_it()
    {
        Play(0);
        Assert.True(Save());
        Restart();
        _memory.Next = StatusCode.ErrorIO;
        Visit();
        Play(1);
        Play(2);
        Assert.False(Save());
        Assert.Equal("1 0 0 0 0", Saved);
        _memory.Next = StatusCode.Ok;
        Visit();
        Assert.Equal(("1 1 1 0 0", "e4"), (Saved, _episodes[0].SeasonEntry!.GetCurrentEpisode()!.Identifier));
        TakeLog();
    }

    /// <summary>A text of the last hub can come late, and asks how far the player is; one of the next hub can come early.</summary>
    [Theory]
    [InlineData(false, "ann")]
    [InlineData(true, null)]
    public void A_question_at_the_wrong_time_costs_the_next_player_nothing(bool isHubThere, string? player)
    {
        Play(0);
        Assert.True(Save());
        HubContentProgress.Cleanup();
        GameManager.UX = isHubThere ? _hub : null;
        _hub.PlayerId = player;
        Assert.False(((IPlayerState)_episodes[0]).HasCompleted);
        Engine.Run(Second);
        (GameManager.UX, _hub.PlayerId) = (_hub, "ann");
        Assert.True(((IPlayerState)_episodes[0]).HasCompleted);
        Play(1);
        Assert.True(Save());
        Assert.Equal("1 1 0 0 0", Saved);
    }

    [Fact]
    public void One_read_runs_at_a_time_and_keeps_what_is_played_meanwhile()
    {
        Play(0);
        Assert.True(Save());
        TaskCompletionSource hold = _memory.Hold = new();
        _memory.Calls.Clear();
        Task first = Progress.RequestUpdate(), second = Progress.RequestUpdate();
        Engine.Run(1);
        Play(1);
        Task<bool> save = Progress.Save();
        Engine.Run(Second);
        Assert.False(first.IsCompleted || second.IsCompleted || save.IsCompleted);
        _memory.Hold = null;
        hold.SetResult();
        Engine.Run(11 * Second);
        Assert.True(first.IsCompleted && second.IsCompleted && Outcome(save));
        Assert.Equal(("1 1 0 0 0", 1), (Saved, _memory.Calls.Count(call => call.StartsWith("read"))));
    }

    [Fact]
    public void The_copy_that_the_player_chose_stays()
    {
        Play(0);
        Assert.True(Save());
        Play(1);
        _memory.Next = StatusCode.SlotConflict;
        _hub.Settling = () => _memory.Next = StatusCode.Ok;
        Task<bool> save = Progress.Save(), waiting = Progress.Save();
        Engine.Run(25 * Second);
        Assert.True(save.IsCompleted && waiting.IsCompleted);
        Assert.Equal(("1 0 0 0 0", false), (Saved, ((IPlayerState)_episodes[1]).HasCompleted));
        Play(2);
        Assert.True(Save());
        Assert.Equal("1 0 1 0 0", Saved);
        TakeLog();
    }

    [Fact]
    public void Each_player_has_their_own()
    {
        Play(0);
        _memory.Next = StatusCode.ErrorNetwork;
        Assert.False(Save());
        _memory.Next = StatusCode.Ok;
        _memory.Stored.Clear();
        SignIn("bob");
        Assert.False(((IPlayerState)_episodes[0]).HasCompleted);
        Play(1);
        Assert.True(Save());
        Assert.Equal("0 1 0 0 0", Saved);
        _memory.Stored.Clear();
        SignIn("ann");
        Assert.True(Save());
        Assert.Equal("1 0 0 0 0", Saved);
        TakeLog();

        void SignIn(string player)
        {
            _hub.PlayerId = player;
            _hub.Manager.Publish(new ProfileChangeEvent(player, null), CV.Hub.Core.HubEventScope.Instance);
            Visit();
        }
    }

    /// <summary>Reads and writes fail and meet conflicts, while a player plays, comes back to the catalog and restarts the program.</summary>
    [Fact]
    public void The_slot_has_all_that_was_played_at_the_end()
    {
        for (int seed = 0; seed < 100; seed++)
        {
            var random = new Random(seed);
            _memory.Stored.Clear();
            HubContentProgress.Cleanup();
            Visit();
            int[] played = new int[_episodes.Length];
            // A save that meets another copy gives up what isn't in that one. A read meets none that differs.
            _hub.Settling = () =>
            {
                _memory.Next = StatusCode.Ok;
                if (!_hub.KeepsLocal) played = [.. CountsIn(ContentHubSummaries.FromByteArray(_memory.Stored.GetValueOrDefault(Key)))];
            };
            for (int step = 0; step < 30; step++)
            {
                _memory.Next = random.Next(3) switch { 0 => StatusCode.Ok, 1 => StatusCode.ErrorNetwork, _ => _memory.Next };
                switch (random.Next(5))
                {
                    case 0: Visit(); break;
                    case 1: Restart(); break;
                    case 2:
                        _hub.KeepsLocal = random.Next(2) == 0;
                        if (Save() && random.Next(2) == 0) _memory.Next = StatusCode.SlotConflict;
                        Save();
                        break;
                    default:
                        int episode = random.Next(_episodes.Length);
                        Play(episode);
                        played[episode]++;
                        _ = Progress.Save();
                        Engine.Run(random.Next(3) * 5 * Second);
                        break;
                }
            }
            _memory.Next = StatusCode.Ok;
            Quit();
            Assert.Equal($"{seed}: {string.Join(' ', played)}", $"{seed}: {Saved}");
            TakeLog();
        }
    }

    private int[] CountsIn(ContentHubSummaries? summaries) =>
        [.. _episodes.Select(episode => HubProgressUtil.GetSummary(episode, summaries)?.completes ?? 0)];

    private void Play(int episode)
    {
        ((IPlayThroughActions)_episodes[episode]).StartNewPlayThrough(false, false);
        ((IPlayThroughActions)_episodes[episode]).EndCurrentPlayThrough(false, false);
    }

    private void Visit() => Finish(Progress.RequestUpdate());

    private bool Save()
    {
        Task<bool> save = Progress.Save();
        Finish(save);
        return Outcome(save);
    }

    private static T Outcome<T>(Task<T> task) => task.Result;

    /// <summary>The program ends, once its slots answer again, and another run begins.</summary>
    private void Restart()
    {
        StatusCode next = _memory.Next;
        _memory.Next = StatusCode.Ok;
        Quit();
        _memory.Next = next;
        HubContentProgress.Cleanup();
        Visit();
    }

    private void Quit()
    {
        Save();
        Finish(_hub.Flush());
    }

    private void Finish(Task task)
    {
        for (int i = 0; i < 100 && !task.IsCompleted; i++) Engine.Run(Second);
        Assert.True(task.IsCompletedSuccessfully);
    }
}
