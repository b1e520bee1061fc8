using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using static Stage.Device.ScreenOrientation;

namespace Stage.Device;

/// <summary>Devices to try the program on.</summary>
public static class SimulatedDevices
{
    /// <summary>Width, height, density, and what bars and notches take at the top and at the bottom while the device is upright.</summary>
    private static readonly (string Name, int Width, int Height, int Density, int Top, int Bottom)[] _table =
    [
        ("phone", 1080, 1920, 420, 63, 63),
        ("tall-phone", 1080, 2340, 400, 90, 60),
        ("small-phone", 720, 1280, 320, 48, 0),
        ("tablet", 1536, 2048, 264, 0, 0),
    ];

    public static IReadOnlyList<SimulatedDevice> All { get; } =
        [.. _table.Select(row => Make(row.Name, row.Width, row.Height, row.Density, row.Top, row.Bottom))];

    /// <summary>By name, or a plain one by its upright size, like "1080x1920". Null for anything else.</summary>
    public static SimulatedDevice? Find(string name)
    {
        if (All.FirstOrDefault(device => device.Model.Equals(name, StringComparison.OrdinalIgnoreCase)) is { } known) return known;
        return name.Split('x') is [var width, var height] && Side(width) is { } x && Side(height) is { } y
            ? Make(name, x, y, 320, 0, 0)
            : null;
    }

    /// <summary>Lying on a side, the device has its notch there; its lower bar stays below.</summary>
    private static SimulatedDevice Make(string name, int width, int height, int density, int top, int bottom)
    {
        var safeAreas = new Dictionary<ScreenOrientation, Rect>
        {
            [Portrait] = new(0, bottom, width, height - top - bottom),
            [PortraitUpsideDown] = new(0, top, width, height - top - bottom),
            [LandscapeLeft] = new(top, bottom, height - top, width - bottom),
            [LandscapeRight] = new(0, bottom, height - top, width - bottom),
        };
        return new SimulatedDevice(name, width, height, density) { SafeAreas = safeAreas };
    }

    private static int? Side(string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int side) && side is > 0 and <= 8192 ? side : null;
}

/// <summary>A device that the window stands for: its size is that of the upright device in pixels.</summary>
public sealed record SimulatedDevice(string Model, int Width, int Height, float Density)
{
    /// <summary>
    /// The part of the screen that no notch or system bar covers, in pixels from the lower left corner; everything where there is no entry.
    /// </summary>
    public IReadOnlyDictionary<ScreenOrientation, Rect> SafeAreas { get; init; } = new Dictionary<ScreenOrientation, Rect>();
}
