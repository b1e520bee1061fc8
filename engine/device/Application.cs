using System;
using System.Globalization;
using System.IO;
using Stage.Platform;
using Stage.Web;

namespace Stage.Device;

/// <summary>The program that the engine runs. How it pauses, follows links and quits is told by <see cref="Engine"/>.</summary>
public static class Application
{
    public static string Version => Now.Settings.Version;

    public static string PlatformName => Now.Settings.PlatformName;

    /// <summary>The folder with the files that came with the program. No separator ends the path.</summary>
    public static string DataFolder => Path.TrimEndingDirectorySeparator(Now.Settings.DataFolder);

    /// <summary>The folder in which the program keeps its files. No separator ends the path.</summary>
    public static string PersistentFolder
    {
        get
        {
            if (Engine.Running is null) throw new InvalidOperationException("Only a running engine has a folder to keep files in.");
            return Now.Folder ??= Directory.CreateTempSubdirectory("stage-").FullName;
        }
    }

    /// <summary>The folder with the key to data that only this user may read.</summary>
    internal static string KeyFolder => Now.Settings.KeyFolder
        ?? (Now.Lock is null ? PersistentFolder : ApplicationSettings.ConfigurationFolder(Path.GetFileName(PersistentFolder)));

    /// <summary>The address that the program was opened with; empty where there was none.</summary>
    public static string LaunchLink => Now.Settings.LaunchLink;

    /// <summary>False while it is tried out what happens without a network: then web requests fail.</summary>
    public static bool IsReachable { get => Now.IsReachable; set => Now.IsReachable = value; }

    /// <summary>The English name of the language that the player's system speaks.</summary>
    public static string Language { get; } = LanguageOf(CultureInfo.CurrentUICulture);

    private static State Now => Engine.State.Application;

    public static INotifications Notifications => Now.Settings.Notifications;

    public static IPushMessages PushMessages => Now.Settings.PushMessages;

    /// <summary>
    /// Hands an address to the player's browser, or to the program that is registered for it. A file could be a program itself: it is
    /// refused and logged.
    /// </summary>
    public static bool OpenLink(string address)
    {
        if (RequestCheck.ParseUrl(address) is { IsFile: false } link) return Engine.Current.Platform.OpenLink(link);
        Log.Warning($"Only addresses outside of this machine are opened, not this one: {address}");
        return false;
    }

    internal static void Begin(Engine engine, ApplicationSettings settings)
    {
        Now.Settings = settings;
        if (settings.PersistentFolder is { } folder) Open(Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder)));
        engine.Steps.Add(FrameSlot.End, 0, Preferences.SaveWhenDue);
        engine.Paused += static _ => Preferences.Save();
        engine.AddLastWork(Preferences.Save);
    }

    internal static void End()
    {
        Preferences.Close();
        if (Now.Lock is null && Now.Folder is not null) Directory.Delete(Now.Folder, recursive: true);
        Now.Lock?.Dispose();
    }

    /// <summary>Two copies of the program would mix up their files, so that the second one can't start.</summary>
    /// <exception cref="PlatformException">The message says whether another copy has the folder or what else is wrong with it.</exception>
    private static void Open(string folder)
    {
        // Windows, Linux and macOS each have a number of their own for a file that another program has locked.
        const int windowsLocked = unchecked((int)0x80070020), linuxLocked = 11, macLocked = 35;
        try
        {
            if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
            else Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            // A scanner or a backup may be reading the file just now. Another copy of the program keeps it.
            string file = Path.Combine(folder, ".lock");
            Files.WhenFree(
                file, TimeSpan.FromSeconds(1), () => Now.Lock = new FileStream(file, FileMode.OpenOrCreate, FileAccess.Write, FileShare.None));
            Preferences.Open(Path.Combine(folder, "preferences.json"));
            Now.Folder = folder;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Now.Lock?.Dispose();
            Now.Lock = null;
            throw new PlatformException(error.HResult is windowsLocked or linuxLocked or macLocked
                ? "The program is running already."
                : $"The program can't use its folder {folder}. {error.Message}");
        }
    }

    private static string LanguageOf(CultureInfo culture) =>
        culture.Name.Length == 0 ? "English" : CultureInfo.GetCultureInfo(culture.TwoLetterISOLanguageName).EnglishName;

    internal sealed class State
    {
        public ApplicationSettings Settings { get; set; } = new();

        public string? Folder { get; set; }

        /// <summary>Open as long as the program uses its folder.</summary>
        public FileStream? Lock { get; set; }

        public bool IsReachable { get; set; } = true;
    }
}
