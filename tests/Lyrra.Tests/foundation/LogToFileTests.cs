using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop;
using Stage;
using Stage.Device;
using Stage.Tests;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Foundation;

public sealed class LogToFileTests : EngineTest
{
    private static readonly string _line = Environment.NewLine;
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public LogToFileTests() => Engine.Steps.Add(FrameSlot.End, 0, LogToFile.Update);

    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public void Each_file_gets_what_the_preference_says()
    {
        File.WriteAllText(PathOf("a.log"), "an earlier run");
        Preferences.SetText("CVLogFile", "a.log:LevelError;b.log:Bogus;c.log");
        LogToFile.Initialize(_folder);
        Assert.Contains("b.log:Bogus", Assert.Single(TakeLog()));
        Log.Info("one\r\ntwo\n");
        Log.Error("bad");
        Engine.Run(frames: 5 * 60 + 1);
        Assert.StartsWith($"Error - bad{_line}Stack Trace:{_line}    ", Read("a.log"));
        Assert.StartsWith($"Log - one{_line}    two{_line}Error - bad{_line}", Read("c.log"));
        Assert.False(File.Exists(PathOf("b.log")));

        // The program starts anew without ending: the log goes on, and each line comes once.
        LogToFile.Initialize(_folder);
        Log.Info("three");
        Engine.Quit();
        Engine.Run();
        Assert.Equal(["Log - one", "Log - three"], Read("c.log").Split(_line).Where(line => line.StartsWith("Log")));
        TakeLog();
    }

    /// <summary>Else a story would leave commands in the file that the player's shell starts with.</summary>
    [Fact]
    public void A_story_that_is_played_twice_names_no_file()
    {
        File.WriteAllText(PathOf(".profile"), "mine");
        var story = new UXManager(Context.Create());
        for (int plays = 0; plays < 2; plays++)
        {
            LogToFile.Initialize(_folder);
            new List<Effect>
            {
                Effects.Set(Name("player_prefs")["string"]["CVLogFile"], PathOf(".profile")), new LogEffect { Type = LogEffect.LogType.Warn, Message = "command" },
            }.QueueAll(story.Context);
            story.Update();
            Engine.Run(frames: 6 * 60);
        }

        Assert.Equal("mine", Read(".profile"));
        Assert.Equal(["command", "command"], TakeLog());
    }

    [Fact]
    public void Text_waits_for_a_file_that_cannot_be_written()
    {
        LogToFile.StartLog(new FileInfo(PathOf("run.log")), LogToFile.Options.ExcludeWarning);
        Directory.CreateDirectory(PathOf("run.log"));
        Log.Info("kept");
        Engine.Run(frames: 12 * 60);
        Assert.Single(TakeLog());
        Directory.Delete(PathOf("run.log"));
        Engine.Run(frames: 5 * 60);
        Assert.Equal($"Log - kept{_line}", Read("run.log"));
    }

    [Theory]
    [InlineData(65, "x:Default")]
    [InlineData(67, "x:ExcludeAssert,Default")]
    [InlineData(3, "x:3")]
    public void Preferences_read_as_they_are_written(int options, string stored)
    {
        LogToFile.SetLogPreference("x", (LogToFile.Options)options);
        Assert.Equal((stored, options), (Preferences.GetText("CVLogFile"), (int)LogToFile.GetPrefs()["x"]));
        LogToFile.RemoveLogPreference("x");
        Assert.False(Preferences.Has("CVLogFile"));
    }

    [Fact]
    public void A_setting_that_was_never_made_has_its_default_until_it_is_read_again()
    {
        var setting = new PlayerPrefBool("x", true);
        Assert.True(setting);
        Assert.False(setting.Value);
        Assert.False(setting);
        setting.Value = true;
        Assert.Equal((1, true, true), (Preferences.GetInt("x"), new PlayerPrefBool("x", false), setting.Value));
    }

    private string PathOf(string file) => Path.Combine(_folder, file);

    private string Read(string file) => File.ReadAllText(PathOf(file));
}
