using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading.Tasks;
using Lyrra.Desktop.Publisher;
using Ormelle;
using Stage;
using Xunit;
using static Ormelle.OrmelleCloudSave;

namespace Lyrra.Desktop.Tests;

/// <summary>Saved games on the platform, as the program gets them through the bridge.</summary>
public sealed class SlotTests : PublisherTest
{
    [Theory]
    [InlineData(CloudSaveResolution.KeepLocal, "newest")]
    [InlineData(CloudSaveResolution.KeepRemote, "other's")]
    public void A_conflict_keeps_both_copies_until_one_is_chosen(CloudSaveResolution resolution, string kept)
    {
        Start("Ann");
        Save("a", "old");
        Platform.Slots.ChangeElsewhere("a", "other's"u8.ToArray());
        Assert.Equal("SlotConflict new/other's", Save("a", "new"));
        Assert.Equal("SlotConflict new/other's", Read("a"));
        Assert.Equal("SlotConflict newest/other's", Save("a", "newest"));
        Assert.Equal("SlotConflict newest/other's", Describe(Wait(DeleteSlot("a")).status, Wait(DeleteSlot("a")).conflictResolution));

        // The conflict waits for the player, however long that takes.
        Start();
        Assert.Equal("SlotConflict newest/other's", Read("a"));
        Assert.Equal(["a"], Wait(GetSlotIds()).slotIds);
        Assert.Equal(CloudSaveStatus.Ok, Wait(ResolveConflict("a", resolution)).status);
        Assert.Equal($"Ok {kept}", Read("a"));
        Assert.Equal(("Ok", "Ok next"), (Save("a", "next"), Read("a")));
        Assert.Equal(CloudSaveStatus.Ok, Wait(ResolveConflict("a", resolution)).status);
        Assert.Equal("Ok next", Read("a"));
    }

    [Fact]
    public void A_read_finds_what_another_device_has_saved()
    {
        Start("Ann");
        Platform.Slots.ChangeElsewhere("new", "other's"u8.ToArray());
        Assert.Equal("Ok other's", Read("new"));
        Save("a", "own");
        Platform.Slots.ChangeElsewhere("a", "other's"u8.ToArray());
        Assert.Equal("SlotConflict own/other's", Read("a"));
        Platform.Slots.ChangeElsewhere("a", "third"u8.ToArray());
        Assert.Equal("SlotConflict own/third", Read("a"));
    }

    [Fact]
    public void What_fails_says_why_and_changes_nothing()
    {
        Start("Ann");
        DateTime before = DateTime.UtcNow.AddSeconds(-2);
        Assert.Equal("Ok", Save("a", "1"));
        string stamp = Wait(ReadSlot("a")).slotInfo!.serverSyncTimestamp!;
        Assert.InRange(DateTime.ParseExact(stamp, "O", null).ToUniversalTime(), before, DateTime.UtcNow.AddSeconds(2));

        Platform.Slots.Fail("a", 2, (int)CloudSaveStatus.ErrorNetwork);
        Assert.Equal(("ErrorNetwork", "ErrorNetwork ", "Ok 1"), (Save("a", "2"), Read("a"), Read("a")));
        Assert.Equal(("ErrorValidation", "ErrorValidation", "ErrorValidation"), (Save("a", null), Save("a", ""), Save("", "2")));
        Assert.Equal(("ErrorUnknownSlotId ", CloudSaveStatus.ErrorUnknownSlotId), (Read("b"), Wait(DeleteSlot("b")).status));
        Directory.CreateDirectory(Path.Combine(Platform.Profiles.FolderOf(Platform.Player!.Id), "c.slot"));
        Assert.Equal(("ErrorIO ", "ErrorIO"), (Read("c"), Save("c", "2")));
        Assert.Equal(("Ok 1", CloudSaveStatus.Ok, "ErrorUnknownSlotId "), (Read("a"), Wait(DeleteSlot("a")).status, Read("a")));
        Assert.Equal(("save_failed", null), (Wait(Platform.ChangePlayer(null)), Wait(Platform.ChangePlayer(null))));
        Assert.Equal(("ErrorUserProfileNotSelected", "ErrorUserProfileNotSelected "), (Save("a", "2"), Read("a")));
    }

    /// <summary>The disk fills and empties at any time, also for one slot alone, and players go, or play on instead.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Players_are_told_once_of_all_that_they_lose(int seed)
    {
        var random = new Random(seed);
        string[] slots = ["a", "b"];
        Dictionary<string, string> played = [], saved = [], told = [];
        HashSet<string> full = [];
        List<string> story = [];
        Start("Ann");
        Profile[] players = [Platform.Player!, Platform.Profiles.Add("Bo", "")];
        // As the program does, with what it couldn't save so far.
        Engine.Current.AddLastWork(() => Task.WhenAll(slots.Where(IsAhead).Select(slot => SaveSlot(slot, new(Encoding.UTF8.GetBytes(played[slot]))))));
        for (int step = 0; step < 150; step++)
        {
            string slot = slots[random.Next(2)];
            switch (random.Next(4))
            {
                case 0:
                    story.Add($"{slot} is played");
                    played[slot] = $"{step}";
                    break;
                case 1 when IsAhead(slot):
                    story.Add($"{slot} is saved");
                    Assert.Equal(full.Contains(slot) ? "ErrorIO" : "Ok", Save(slot, played[slot]));
                    NoteSaves(slot);
                    break;
                case 2:
                    story.Add($"{slot} is full or has room again");
                    if (!full.Remove(slot)) full.Add(slot);
                    Platform.Slots.Fail(slot, full.Contains(slot) ? int.MaxValue : 0, (int)CloudSaveStatus.ErrorIO);
                    break;
                case 3:
                    Go();
                    break;
            }
        }

        void Go()
        {
            Profile last = Platform.Player!;
            string? answer;
            // The disk may be busy.
            do answer = Wait(Platform.ChangePlayer(players.Single(player => player != last)));
            while (answer == "not_saved");
            NoteSaves(slots);
            string[] news = [.. slots.Where(slot => IsAhead(slot) && told.GetValueOrDefault(slot) != played[slot])];
            story.Add($"{last.name} wants to go: {answer ?? "gone"}");
            Assert.True(answer == (news.Length > 0 ? "save_failed" : null), string.Join(", ", story));
            foreach (string slot in news) told[slot] = played[slot];
            if (answer is not null) return;
            string folder = Platform.Profiles.FolderOf(last.Id);
            Assert.All(saved, save => Assert.Equal(save.Value, File.ReadAllText(Path.Combine(folder, $"{save.Key}.slot"))));
            played.Clear();
            saved.Clear();
            OrmelleSdk.CheckUserAuth();
            Run();
        }

        bool IsAhead(string slot) => played.TryGetValue(slot, out string? content) && saved.GetValueOrDefault(slot) != content;

        void NoteSaves(params string[] tried)
        {
            foreach (string slot in tried.Where(IsAhead).Except(full).ToList()) saved[slot] = played[slot];
        }
    }

    [Fact]
    public void Quitting_waits_for_open_requests()
    {
        Start("Ann", Answering.OnSeveralThreads);
        Task<SaveSlotResult>[] saves = [.. Enumerable.Range(0, 20).Select(static i => SaveSlot($"{i}", new(new byte[100_000])))];
        Stage.Engine.Current.Quit();
        Stage.Engine.Current.Run();
        Assert.All(saves, static save => Assert.True(save.IsCompletedSuccessfully));
        Assert.Equal(20, Directory.GetFiles(Platform.Profiles.FolderOf(Platform.Player!.Id), "*.slot").Length);

        // An engine that ends without being run again waits for them, too.
        SaveSlot("last", new("1"u8.ToArray()));
        Start();
        Assert.Equal("Ok 1", Read("last"));
    }

    private string Save(string slot, string? content)
    {
        SaveSlotResult result = Wait(SaveSlot(slot, new(content is null ? null : Encoding.UTF8.GetBytes(content))));
        return result.conflictResolution is null ? $"{result.status}" : Describe(result.status, result.conflictResolution);
    }

    private string Read(string slot)
    {
        ReadSlotResult result = Wait(ReadSlot(slot));
        return result.conflictResolution is null ? $"{result.status} {TextOf(result.slotInfo)}" : Describe(result.status, result.conflictResolution);
    }

    private static string Describe(CloudSaveStatus status, ConflictResolution? conflict) => $"{status} {TextOf(conflict?.local)}/{TextOf(conflict?.remote)}";

    private static string TextOf(SlotInfo? slot) => slot?.data is { } content ? Encoding.UTF8.GetString(content) : "";
}
