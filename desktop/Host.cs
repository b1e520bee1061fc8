using System;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Reflection;
using System.Runtime;
using System.Runtime.InteropServices;
using CV.Core;
using CV.Core.SaveService;
using CV.Engine;
using CV.Hub.Core.DataProviders.CVOrmelle;
using CV.Hub.Core.Util;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Desktop.Publisher;
using Lyrra.Source.Hub.Behaviours;
using Ormelle;
using Stage;
using Stage.Device;
using Stage.Drawing;
using Stage.Platform;
using Stage.Text;
using Tmds.DBus.Protocol;

namespace Lyrra.Desktop;

/// <summary>Runs the engine in a window, as the command line asks for it.</summary>
internal static partial class Host
{
    /// <summary>SIGXFSZ, by its number on Linux and macOS.</summary>
    private const int FileSizeSignal = 25;

    /// <summary>
    /// Where the processor draws, a story is smooth with as many for each core. A single one gets twice as many: fewer would look too coarse.
    /// </summary>
    private const float ScenePixelsPerCore = 260_000;

    /// <summary>Looks like the first scene. The workshop draws its pictures.</summary>
    internal static readonly LaunchPicture Launch = new(Path.Combine(AppContext.BaseDirectory, "content/hub/launch"), new Colour32(0x14, 0x11, 0x1F));

    /// <param name="components">Where scenes find components besides the program's own.</param>
    /// <returns>The exit code: every mistake is one line on the error output.</returns>
    public static int Run(string[] arguments, params Assembly[] components) => Run(arguments, static window => window, null, components);

    /// <param name="look">Gives what the engine sees in place of the window.</param>
    /// <param name="folder">Where the program keeps its files, if it isn't the user's own place for that.</param>
    /// <inheritdoc cref="Run(string[], Assembly[])"/>
    internal static int Run(string[] arguments, Func<SdlPlatform, IPlatform> look, string? folder, params Assembly[] components)
    {
        // Numbers in data read alike everywhere; only what the player sees follows the player's language.
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
        // Errors on other threads end the program without passing here.
        AppDomain.CurrentDomain.UnhandledException += (_, failure) => ShowError(((Exception)failure.ExceptionObject).Message);
        try
        {
            Options options = Options.Parse(arguments);
            if (options.WantsHelp) ShowHelp();
            else Play(options, look, folder, components);
            return 0;
        }
        catch (Exception error) when (Report(error))
        {
            Console.Error.WriteLine($"Lyrra: {(IsExplained(error) ? error.Message.ReplaceLineEndings(" ") : error)}");
            ShowError(error.Message);
            return error is UsageException ? 2 : 1;
        }

        static bool IsExplained(Exception error) => error is UsageException or PlatformException
            or InvalidDataException or IOException or UnauthorizedAccessException;

        // As a filter it runs while the engine, which knows where reports go, is still there.
        static bool Report(Exception error)
        {
            if (!IsExplained(error)) CrashReporter.Current?.Send(error);
            return true;
        }

        // Without a terminal the player would see nothing at all. A trial must not wait for a button.
        void ShowError(string message)
        {
            bool hasTerminal = !Console.IsInputRedirected || !Console.IsOutputRedirected || !Console.IsErrorRedirected;
            if (!hasTerminal && !arguments.Contains("--frames")) SdlPlatform.ShowError("Lyrra", message);
        }
    }

    private static void ShowHelp()
    {
        const int parentProcess = -1;
        // On Windows a program with a window has no terminal of its own, but may join the one that it was started from.
        if (OperatingSystem.IsWindows() && Console.OpenStandardOutput() == Stream.Null) AttachConsole(parentProcess);
        Console.WriteLine(Options.Help);
    }

    [LibraryImport("kernel32.dll")]
    private static partial int AttachConsole(int process);

    private static void Play(Options options, Func<SdlPlatform, IPlatform> look, string? folder, Assembly[] components)
    {
        Log.PrintsAll |= options.IsForDevelopers;
        SingleStory? story = options.Story is { } name ? SingleStory.Find(name) : null;
        var window = new WindowSettings
        {
            Title = "Lyrra",
            Icon = Path.Combine(AppContext.BaseDirectory, "content/hub/icon.png"),
            Width = options.Size.Width,
            Height = options.Size.Height,
        };
        using var signals = new QuitSignals();
        // A write that goes beyond a limit on the size of files fails, as on a full disk. Unheard, the signal would end the program.
        using PosixSignalRegistration? limit = OperatingSystem.IsWindows()
            ? null
            : PosixSignalRegistration.Create((PosixSignal)FileSizeSignal, static context => context.Cancel = true);
        using var notifier = new SessionBusNotifier(() => OperatingSystem.IsLinux() && !options.IsTrial ? DBusAddress.Session : null);
        var device = new SdlPlatform();
        Picture? picture = null;
        string scene = options.Scene ?? (story is null ? HubBoot.BootSceneName : SingleStory.Scene);
        if (scene == HubBoot.BootSceneName) PlayHub();
        else PlayScene();

        // The player sees the program's name at once, while the engine is still being made and the first scene is read.
        void PlayHub()
        {
            Operation<Scene> load = null!;
            using Engine engine = Engine.Make(
                () =>
                {
                    Engine made = MakeEngine();
                    // A start notes beside the program what it compiles: the next one does that on another core before it is needed.
                    // Copies that don't get this far would leave short notes.
                    ProfileOptimization.SetProfileRoot(AppContext.BaseDirectory);
                    ProfileOptimization.StartProfile("start.profile");
                    made.Assets.WaitsForLoads = true;
                    load = Load(made);
                    made.ReadAhead();
                    return made;
                },
                () =>
                {
                    device.Open(window);
                    // Where another copy runs, there is no engine by now, and the window stays hidden.
                    if (Engine.Running is not null) device.Show(Launch);
                });
            using Display display = Show(engine);
            CountFrames(engine, display, load);
            // The scene with the program's name needs no services, and the hub waits for the second frame.
            engine.Run(frames: 1);
            using ContentServer? server = StartServices(engine, options.Profile);
            Prepare(engine);
            Run(engine, display, load);
        }

        void PlayScene()
        {
            using Engine engine = Engine.Make(MakeEngine, () => device.Open(window));
            using Display display = Show(engine);
            using ContentServer? server = StartServices(engine, options.Profile) ?? (story is null ? null : new ContentServer(engine.Assets.Folder));
            story?.Offer(server!);
            Prepare(engine);
            Operation<Scene> load = Load(engine);
            CountFrames(engine, display, load);
            Run(engine, display, load);
        }

        Engine MakeEngine() => new(new EngineSettings
        {
            Platform = look(device),
            Components = [typeof(StringTableManager).Assembly, typeof(Options).Assembly, .. components],
            Application = new ApplicationSettings
            {
                Version = typeof(Options).Assembly.GetName().Version!.ToString(3),
                // Stories and the publisher's services know phones alone. This is the one whose bridge the program answers itself.
                PlatformName = "Android",
                PersistentFolder = options.IsTrial ? null : folder ?? ApplicationSettings.UserFolder("Lyrra"),
                LaunchLink = options.Link ?? "",
                Notifications = new DesktopNotifications(notifier, device.AskAttention, device.ComeForward),
            },
        });

        Display Show(Engine engine)
        {
            Screen.Simulated = options.Device;
            var display = new Display(engine);
            // Low rates spare a phone's battery, and on a desktop they only stutter. But where the processor draws, each picture keeps it busy.
            engine.LowestFrameRate = display.Device.IsCard ? 60 : 30;
            // A trial's picture must not depend on the machine.
            if (!display.Device.IsCard && !options.IsTrial) display.MostScenePixels = ScenePixelsPerCore * Math.Max(2, Environment.ProcessorCount);
            return display;
        }

        Operation<Scene> Load(Engine engine)
        {
            Operation<Scene> load = engine.Scenes.Load(scene);
            load.Completed += _ =>
            {
                if (load.Error is not null) engine.Quit();
            };
            return load;
        }

        void CountFrames(Engine engine, Display display, Operation<Scene> load)
        {
            if (!options.IsTrial) return;
            long left = options.Frames;
            engine.Steps.Add(FrameSlot.End, int.MaxValue, () =>
            {
                if (!load.IsDone || --left != 0) return;
                if (options.Screenshot is not null) picture = display.Capture();
                engine.Quit();
            });
        }

        void Prepare(Engine engine)
        {
            if (engine.Assets.LoadBuiltIn<FontFamily>("fonts/default") is not { HasFirst: true })
                throw new InvalidDataException("The first font of fonts/default can't be read: there would be no texts.");
            if (options.IsForDevelopers) HubDeveloperTools.Start(engine);
            if (options.Recording is { } recording) engine.Sound.RecordTo(recording);
            // Pictures must not depend on how fast the disk is.
            engine.Assets.WaitsForLoads = options.IsTrial;
        }

        void Run(Engine engine, Display display, Operation<Scene> load)
        {
            engine.Run();
            if ((load.Error ?? HubBoot.Error) is { } error) throw new InvalidDataException(error.Message, error);
            if (options.Screenshot is { } file) Save(picture ?? display.Capture(), file);
            if (options.Recording is not null) engine.Sound.EndRecording();
        }
    }

    /// <summary>All that surrounds the hub. It is there before the first scene.</summary>
    /// <param name="player">Signed in from the start.</param>
    internal static ContentServer? StartServices(Engine engine, string? player)
    {
        ContentServer? server = ContentServer.StartIfNeeded(engine.Assets);
        SceneLayers.SetNames();
        PublisherPlatform platform = PublisherPlatform.Start(engine, SaveService.FlushQueues);
        if (player is not null) platform.SignInAtStart(player);
        // From here on errors are reported, and the hub's own receiver is there before a scene's.
        ErrorLoggingUtil.SetErrorLoggingBreadcrumb($"Lyrra {Application.Version} starts");
        AddressablesManager.Start(engine);
        LogToFile.Initialize(Application.PersistentFolder);
        engine.Steps.Add(FrameSlot.End, int.MaxValue, LogToFile.Update);
        StringTableManager.Instance.Tables = new EngineStringTables(engine.Localizer);
        SaveService.Start(engine, new OrmelleSaveServiceImplementation(() => CVOrmelleManager.SDK, Telemetry.Publish));
        OutsideServices.Start(engine, new AttributionRecorder(), new SupportRecorder());
        // The application's root does this itself.
        engine.Steps.Add(FrameSlot.Input, int.MaxValue, static () =>
        {
            if (!GameManager.IsCreated) LoadManager.Instance.Update();
        });
        return server;
    }

    private static void Save(Picture picture, string file)
    {
        try
        {
            picture.SavePng(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new IOException($"The picture can't be written to {file}. {error.Message}");
        }
    }
}
