using System;
using System.Globalization;
using System.IO;
using Lyrra.Desktop;
using Stage;
using Stage.Drawing;
using Stage.Platform;

// Numbers in data read alike everywhere; only what the player sees follows the player's language.
CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
try
{
    Options options = Options.Parse(args);
    if (options.WantsHelp) Console.WriteLine(Options.Help);
    else Play(options);
    return 0;
}
catch (Exception error) when (error is UsageException or PlatformException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"Lyrra: {error.Message}");
    return error is UsageException ? 2 : 1;
}

static void Play(Options options)
{
    var window = new WindowSettings { Title = "Lyrra", Width = options.Size.Width, Height = options.Size.Height };
    using var engine = new Engine(new EngineSettings { Platform = new SdlPlatform(window) });
    if (options.Recording is { } recording) engine.Sound.RecordTo(recording);
    using var display = new Display(engine);
    using var title = new TitleScene(engine, display, Path.Combine(AppContext.BaseDirectory, "content"));
    engine.Run(options.Frames);
    if (options.Screenshot is { } file) Save(display.Capture(), file);
}

static void Save(Picture picture, string file)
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
