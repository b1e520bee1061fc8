using System;
using System.IO;

namespace Stage.Device;

/// <summary>The program's facts about itself: version, folders and the like.</summary>
public sealed record ApplicationSettings
{
    public string Version { get; init; } = "0.0.0";

    /// <summary>The kind of device that the program stands for.</summary>
    public string PlatformName { get; init; } = "Desktop";

    /// <summary>The folder with the files that came with the program.</summary>
    public string DataFolder { get; init; } = AppContext.BaseDirectory;

    /// <summary>The folder in which the program keeps its files. By default an empty one, which goes when the engine does.</summary>
    public string? PersistentFolder { get; init; }

    /// <summary>
    /// The folder with the key to the program's secrets. By default the user's configuration folder for the name of the persistent folder;
    /// where that is a temporary one, the key lies there, too.
    /// </summary>
    public string? KeyFolder { get; init; }

    /// <summary>The address that the program was opened with.</summary>
    public string LaunchLink { get; init; } = "";

    /// <summary>The device's notifications. By default they come and go as they should, but aren't shown.</summary>
    public INotifications Notifications { get; init; } = new MemoryNotifications();

    public IPushMessages PushMessages { get; init; } = new NoPushMessages();

    /// <summary>The usual place on this machine for the files that a program keeps for its user.</summary>
    public static string UserFolder(string program) => Path.Combine(Find(Environment.SpecialFolder.LocalApplicationData), program);

    /// <summary>The usual place on this machine for a user's settings, apart from the files that programs keep.</summary>
    internal static string ConfigurationFolder(string program) => OperatingSystem.IsMacOS()
        // Both kinds of files have one folder there.
        ? Path.Combine(Find(Environment.SpecialFolder.UserProfile), "Library", "Preferences", program)
        : Path.Combine(Find(Environment.SpecialFolder.ApplicationData), program);

    /// <summary>A special folder of the user, even if it doesn't exist yet: files must not land in the working directory instead.</summary>
    private static string Find(Environment.SpecialFolder folder) =>
        Environment.GetFolderPath(folder, Environment.SpecialFolderOption.DoNotVerify);
}
