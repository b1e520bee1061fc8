using System;
using System.IO;

namespace CV.Core;

/// <summary>The program's log channels.</summary>
public static class CVGameDebug
{
    /// <summary>Code finds a channel by its place here.</summary>
    private static readonly string[] _channels =
    [
        "UXState", "SimEvents", "SimCommands", "Temp", "Sound", "Server", "Warnings", "Telemetry", "UI", "Combat", "Init", "PvP", "Chat",
        "Quests", "Store", "Mail", "Auth", "Assets",
    ];

    public static void SetupChannels()
    {
        CVDebug.Initialize();
        foreach (string channel in _channels) CVDebug.AddLogChannel(channel);
        CVDebug.AddAllChannelsToFilter();
        CVDebug.AddAllLogLevelsToFilter();
    }
}

/// <summary>A developer's own settings of the log.</summary>
public sealed class CVUserConfig
{
    public string? mExcludeDebugChannels { get; private set; }

    public string? mIncludeDebugChannels { get; private set; }

    /// <summary>Reads as far as it can: an empty line ends the file.</summary>
    public void LoadConfigFile()
    {
        try
        {
            foreach (string line in File.ReadLines("Assets/user.cfg"))
            {
                if (line.Length == 0) return;
                ProcessLine(line);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Most machines have no such file.
        }
    }

    /// <summary>A name, "=" and a value, without blanks around them. "#" begins a comment.</summary>
    public void ProcessLine(string line)
    {
        int equals = line.IndexOf('=');
        if (equals <= 0 || line[0] == '#') return;
        string value = line[(equals + 1)..];
        switch (line[..equals])
        {
            case "IncludeDebugChannels": mIncludeDebugChannels = value; break;
            case "ExcludeDebugChannels": mExcludeDebugChannels = value; break;
        }
    }
}
