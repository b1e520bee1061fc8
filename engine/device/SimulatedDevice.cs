using System.Collections.Generic;

namespace Stage.Device;

/// <summary>A device that the window stands for: its size is that of the upright device in pixels.</summary>
public sealed record SimulatedDevice(string Model, int Width, int Height, float Density)
{
    /// <summary>What no notch or system bar covers, in pixels from the lower left corner; everything where there is no entry.</summary>
    public IReadOnlyDictionary<ScreenOrientation, Rect> SafeAreas { get; init; } = new Dictionary<ScreenOrientation, Rect>();
}
