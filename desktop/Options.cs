using System;
using System.Globalization;
using Stage.Device;

namespace Lyrra.Desktop;

/// <summary>Tells that the command line makes no sense. The message says why.</summary>
internal sealed class UsageException(string message) : Exception(message);

/// <summary>The options on the program's command line.</summary>
internal sealed class Options
{
    public const string Help = """
        Lyrra shows a catalog of interactive stories and plays them.

          LINK                opens the program by its address, like lyrra://home
          --scene ADDRESS     opens a scene of the content folder, like demo/core
          --frames N          ends N frames after the scene has come, and keeps nothing
          --screenshot FILE   writes the last frame as a PNG picture
          --record-sound FILE writes what is heard as a WAV file, and plays nothing
          --size WxH          opens a window of this size, like 800x600
          --device NAME       shows what a device would: phone, tall-phone, small-phone, tablet, or a size like 1080x1920
          --profile NAME      lets the player of this name go on, or a new one, without asking
          --without-hub NAME  plays a story, or a chapter like marrowfen/night_2, without the catalog, a player and saves
          --developer         opens the developers' menu, which F1 closes and opens, and prints the whole log
          --help              shows this text
        """;

    private (int Width, int Height)? _size;

    public long Frames { get; private set; } = long.MaxValue;

    /// <summary>A number of frames is for trying something out: that must not touch what a player keeps.</summary>
    public bool IsTrial => Frames < long.MaxValue;

    /// <summary>The address that the program was opened with.</summary>
    public string? Link { get; private set; }

    public string? Scene { get; private set; }

    public string? Screenshot { get; private set; }

    /// <summary>A device is shown upright, unless a size says otherwise.</summary>
    public (int Width, int Height) Size => _size ?? (Device is { } device ? (720 * device.Width / device.Height, 720) : (1280, 720));

    public SimulatedDevice? Device { get; private set; }

    public string? Recording { get; private set; }

    /// <summary>The name of the player who is signed in from the start.</summary>
    public string? Profile { get; private set; }

    /// <summary>The story or chapter that is played without the catalog.</summary>
    public string? Story { get; private set; }

    public bool IsForDevelopers { get; private set; }

    public bool WantsHelp { get; private set; }

    public static Options Parse(string[] arguments)
    {
        var options = new Options();
        for (int i = 0; i < arguments.Length; i++)
        {
            string option = arguments[i];
            string Value() => ++i < arguments.Length ? arguments[i] : throw new UsageException($"{option} needs a value.");
            switch (option)
            {
                case "--frames":
                    options.Frames = Number(option, Value(), long.MaxValue);
                    break;
                case "--scene":
                    options.Scene = Value();
                    break;
                case "--screenshot":
                    options.Screenshot = Value();
                    break;
                case "--record-sound":
                    options.Recording = Value();
                    break;
                case "--size":
                    string[] sides = Value().Split('x');
                    if (sides.Length != 2) throw new UsageException($"{option} needs a width and a height, like 800x600.");
                    options._size = ((int)Number(option, sides[0], 8192), (int)Number(option, sides[1], 8192));
                    break;
                case "--device":
                    string name = Value();
                    options.Device = SimulatedDevices.Find(name) ?? throw new UsageException($"There is no device \"{name}\". See --help.");
                    break;
                case "--profile":
                    options.Profile = Value();
                    break;
                case "--without-hub":
                    options.Story = Value();
                    break;
                case "--developer":
                    options.IsForDevelopers = true;
                    break;
                case "--help" or "-h":
                    options.WantsHelp = true;
                    break;
                case var link when link.Contains("://") && Uri.TryCreate(link, UriKind.Absolute, out _):
                    options.Link = link;
                    break;
                default:
                    throw new UsageException($"There is no option {option}. See --help.");
            }
        }

        return options;
    }

    private static long Number(string option, string text, long most) =>
        long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out long number) && number > 0 && number <= most
            ? number
            : throw new UsageException($"{option} needs a whole number above 0{(most < long.MaxValue ? $" and up to {most}" : "")}, not \"{text}\".");
}
