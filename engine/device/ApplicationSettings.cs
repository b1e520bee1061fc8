using System;
using System.IO;

namespace Stage.Device;

/// <summary>What the program says about itself.</summary>
public sealed record ApplicationSettings
{
    public string Version { get; init; } = "0.0.0";

    /// <summary>The kind of device that the program stands for.</summary>
    public string PlatformName { get; init; } = "Desktop";

    /// <summary>Where the files that came with the program lie.</summary>
    public string DataFolder { get; init; } = AppContext.BaseDirectory;

    /// <summary>Where the program keeps its files. By default an empty folder, which goes when the engine does.</summary>
    public string? PersistentFolder { get; init; }

    /// <summary>The address that the program was opened with.</summary>
    public string LaunchLink { get; init; } = "";

    /// <summary>By default they come and go as they should, but aren't shown.</summary>
    public INotifications Notifications { get; init; } = new MemoryNotifications();

    public IPushMessages PushMessages { get; init; } = new NoPushMessages();

    /// <summary>The usual place on this machine for the files that a program keeps for its user.</summary>
    public static string UserFolder(string program) => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), program);
}
