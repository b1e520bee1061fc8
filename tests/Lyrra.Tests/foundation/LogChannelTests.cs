using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using Xunit;
using static CV.Core.CVDebug;

namespace Lyrra.Tests.Foundation;

/// <summary>The log's channels are shared by the whole process.</summary>
[Collection("Engine")]
public sealed class LogChannelTests
{
    [Fact]
    public void Entries_of_all_channels_come_back_in_order()
    {
        CVGameDebug.SetupChannels();
        Assert.Equal((18, "Telemetry", "Assets"), (LogChannels.Count, LogChannels[7].ChannelName, LogChannels[17].ChannelName));
        var shared = new LogHandler();
        int first = AddLogChannel("first", shared), second = AddLogChannel("second", new DevLogHandler(2)), third = AddLogChannel("third", shared);
        AddAllChannelsToFilter();
        int start = GetLastEntryID();
        CVDebug.Log(99, "nowhere", LogLevel.Error);
        CVDebug.Log(-1, "nowhere", LogLevel.Error);
        CVDebug.Log(first, "switched off");
        foreach ((int channel, string text, LogLevel level) in new[]
        {
            (first, "a", LogLevel.Message), (second, "gone", LogLevel.Message), (second, "b", LogLevel.Warning), (third, "c", LogLevel.Error),
            (second, "d", LogLevel.Message), (first, "e", LogLevel.Message),
        })
        {
            CVDebug.Log(channel, text, level);
        }

        Assert.Equal(start + 6, GetLastEntryID());
        Assert.Equal("a b c d e", Texts(GetLogEntries()));
        Assert.Equal("c d e", Texts(GetLogEntries(start + 3)));
        Assert.Equal([false, false, true], LogChannels.Skip(first).Select(channel => channel.HasError));
        Assert.True(RemoveChannelFromFilter(second));
        Assert.False(RemoveChannelFromFilter(second));
        RemoveLogLevelFromFilter(LogLevel.Error);
        Assert.Equal("a e", Texts(FilterLogEntries()));
        CVGameDebug.SetupChannels();
    }

    [Fact]
    public void A_file_begins_anew_and_grows_line_by_line()
    {
        string path = Path.GetTempFileName();
        File.WriteAllText(path, "old");
        var handler = new FileLogHandler(new FileReference(path, truncate: true));
        handler.Log(new CVLogEntry(0, 0, "x", LogLevel.Warning, TimeSpan.FromSeconds(3.5)));
        handler.Log(new CVLogEntry(1, 0, "y", LogLevel.Error, TimeSpan.FromSeconds(1234)));
        Assert.Equal([0xEF, 0xBB, 0xBF], File.ReadAllBytes(path)[..3]);
        Assert.Equal(["⚠ [003.500] x", "⛔ [1234.000] y"], File.ReadAllLines(path));
        File.Delete(path);
    }

    [Fact]
    public void Debuggers_are_told_once()
    {
        InitScriptDebugger();
        var debugger = new Debugger();
        AddScriptDebugger(debugger);
        AddScriptDebugger(debugger);
        SetDebuggedObject("it", null);
        RemoveScriptDebugger(debugger);
        Break();
        Assert.Equal(["it"], debugger.Told);
    }

    [Fact]
    public void Settings_stand_one_to_a_line()
    {
        var config = new CVUserConfig();
        foreach (string line in new[] { "IncludeDebugChannels=UI,Sound", "#ExcludeDebugChannels=x", "=x", "ExcludeDebugChannels =x", "" })
            config.ProcessLine(line);
        Assert.Equal(("UI,Sound", null), (config.mIncludeDebugChannels, config.mExcludeDebugChannels));
    }

    private static string Texts(IEnumerable<CVLogEntry> entries) => string.Join(' ', entries.Select(entry => entry.Message));

    private sealed class Debugger : IScriptDebugger
    {
        public List<object?> Told { get; } = [];

        public void SetDebuggedObject(object? instance, IScriptInspectable? context) => Told.Add(instance);

        public void Break() => Told.Add("break");
    }
}
