using System;
using System.IO;
using System.Threading;
using Stage.Device;
using Stage.Platform;
using Xunit;

namespace Stage.Tests.Device;

public class PreferencesTests : DeviceTest
{
    private string StoredFile => Path.Combine(Folder, "preferences.json");

    [Fact]
    public void Values_of_each_kind_outlive_the_program()
    {
        Begin();
        Preferences.SetFloat("volume", float.PositiveInfinity);
        Preferences.SetInt("level", 3);
        Preferences.SetText("name", "é\n\"");
        Preferences.SetInt("changes its kind", 1);
        Preferences.SetText("changes its kind", "one");
        Preferences.SetInt("gone", 1);
        Preferences.Delete("gone");

        Begin();
        Assert.Equal((float.PositiveInfinity, 3, "é\n\""),
            (Preferences.GetFloat("volume"), Preferences.GetInt("level"), Preferences.GetText("name")));
        Assert.Equal((7, "one", 0.5f), (Preferences.GetInt("changes its kind", 7), Preferences.GetText("changes its kind"),
            Preferences.GetFloat("level", 0.5f)));
        Assert.Equal((true, false), (Preferences.Has("level"), Preferences.Has("gone")));
        Preferences.DeleteAll();

        Begin();
        Assert.False(Preferences.Has("level"));
    }

    [Fact]
    public void A_change_is_written_two_seconds_later_and_when_the_program_rests_or_ends()
    {
        (string When, Action<Engine> Do)[] rows =
        [
            ("after two seconds", engine => engine.Run(frames: 1)),
            ("at a pause", engine =>
            {
                Platform.Send(new PlatformEvent(PlatformEventKind.Paused));
                engine.Run(frames: 1);
            }),
            ("at the end", engine => engine.Dispose()),
        ];
        foreach ((string when, Action<Engine> act) in rows)
        {
            Engine engine = Begin();
            File.Delete(StoredFile);
            engine.Run(frames: 2);
            Preferences.SetText("when", when);
            if (when == "after two seconds") engine.Run(frames: 3);
            Assert.False(File.Exists(StoredFile), when);
            act(engine);
            Assert.True(SpinWait.SpinUntil(() => File.Exists(StoredFile), 10_000), when);
        }
    }

    [Fact]
    public void A_write_that_fails_or_is_cut_off_leaves_the_old_values()
    {
        Begin();
        Preferences.SetInt("level", 1);
        Begin();
        string? failure = null;
        Log.Written += entry => failure = entry.Text;
        string draft = StoredFile + ".new";
        Directory.CreateDirectory(draft);
        Preferences.SetInt("level", 2);
        RunUntil(() => failure is not null);
        Assert.Contains(StoredFile, failure);
        Assert.Contains("\"level\": 1", File.ReadAllText(StoredFile));

        // The write that failed is tried again at the end. The half draft is that of a program that was cut off.
        Directory.Delete(draft);
        File.WriteAllText(draft, "{ \"Ints\": { \"lev");
        Begin();
        Assert.Equal(2, Preferences.GetInt("level"));
    }

    [Fact]
    public void Damaged_preferences_are_kept_aside()
    {
        File.WriteAllText(StoredFile, "{ \"Ints\": { \"level\": 1 }");
        Begin();
        Assert.False(Preferences.Has("level"));
        Assert.Equal("{ \"Ints\": { \"level\": 1 }", File.ReadAllText(StoredFile + ".damaged"));
    }
}
