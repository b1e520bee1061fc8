using System;
using System.Numerics;
using Stage.Platform;

namespace Stage.Device;

/// <summary>
/// The picture that the program draws: it fills the window, or the middle of it where the window has another shape. Everything is in
/// pixels from the lower left corner.
/// </summary>
public static class Screen
{
    private const float PlainDensity = 96;

    private static ScreenOrientation s_last;
    private static bool s_isAutomatic = true;
    private static ScreenTurns s_turns = ScreenTurns.All;
    private static SimulatedDevice? s_simulated;
    private static (int Width, int Height)? s_sizeBeforeTurn;

    /// <summary>How many of the pixels that could be shown in a row are drawn.</summary>
    private static float s_share = 1;

    public static int Width => (int)MathF.Round(FullSize.X * s_share);

    public static int Height => (int)MathF.Round(FullSize.Y * s_share);

    /// <summary>Pixels to an inch.</summary>
    public static float Density => s_share * (Simulated?.Density ?? PlainDensity * Window.Density);

    /// <summary>What no notch or system bar covers.</summary>
    public static Rect SafeArea => Simulated is { } device && device.SafeAreas.TryGetValue(Orientation, out Rect area)
        ? new Rect(area.X * s_share, area.Y * s_share, area.Width * s_share, area.Height * s_share)
        : new Rect(0, 0, Width, Height);

    /// <summary>
    /// Setting the other orientation turns the window, unless it is maximised. <see cref="ScreenOrientation.Automatic"/> allows
    /// several, and then reads as the one that was set last.
    /// </summary>
    public static ScreenOrientation Orientation
    {
        get => s_last != ScreenOrientation.Unknown ? s_last
            : Window.Width < Window.Height ? ScreenOrientation.Portrait : ScreenOrientation.LandscapeLeft;
        set
        {
            s_isAutomatic = value is ScreenOrientation.Automatic or ScreenOrientation.Unknown;
            if (!s_isAutomatic) s_last = value;
            Turn();
        }
    }

    /// <summary>What an automatic orientation may become.</summary>
    public static ScreenTurns AllowedTurns
    {
        get => s_turns;
        set
        {
            s_turns = value;
            Turn();
        }
    }

    /// <summary>The device that the window stands for; null where the window is what it is.</summary>
    public static SimulatedDevice? Simulated
    {
        get => s_simulated;
        set
        {
            s_simulated = value;
            Turn();
        }
    }

    /// <summary>Keeps the display from going dark while nobody touches anything.</summary>
    public static bool StaysAwake
    {
        get => Window.StaysAwake;
        set => Window.StaysAwake = value;
    }

    /// <summary>Where the window shows the picture, in pixels of the window.</summary>
    public static Rect Area
    {
        get
        {
            Vector2 size = FullSize * MathF.Min(Window.Width / FullSize.X, Window.Height / FullSize.Y);
            Vector2 corner = (new Vector2(Window.Width, Window.Height) - size) / 2;
            return new Rect(MathF.Round(corner.X), MathF.Round(corner.Y), MathF.Round(size.X), MathF.Round(size.Y));
        }
    }

    private static IPlatform Window => Engine.Current.Platform;

    /// <summary>Size of the picture when no pixel is saved.</summary>
    private static Vector2 FullSize
    {
        get
        {
            bool isPortrait = IsPortrait(Orientation);
            if (Simulated is { } device) return isPortrait ? new(device.Width, device.Height) : new(device.Height, device.Width);
            (float width, float height) = (Window.Width, Window.Height);
            if (width == height || width < height == isPortrait) return new(width, height);
            return new Vector2(height, width) * MathF.Min(width / height, height / width);
        }
    }

    /// <summary>Draws fewer pixels, which are then shown larger. The window keeps its size.</summary>
    public static void SetResolution(int width, int height) =>
        s_share = Math.Clamp(MathF.Sqrt((float)width * height / (FullSize.X * FullSize.Y)), 0.01f, 1);

    /// <summary>From a point in pixels of the window, as the platform reports it, to the picture.</summary>
    public static Vector2 FromWindow(Vector2 point)
    {
        Rect area = Area;
        return (point - area.Min) * new Vector2(Width, Height) / area.Size;
    }

    /// <summary>Where a part of the picture lies in the window.</summary>
    public static Rect ToWindow(Rect part)
    {
        Rect area = Area;
        var size = new Vector2(Width, Height);
        return Rect.FromCorners(area.Min + part.Min * area.Size / size, area.Min + part.Max * area.Size / size);
    }

    internal static void Reset()
    {
        (s_last, s_isAutomatic, s_turns) = (ScreenOrientation.Unknown, true, ScreenTurns.All);
        (s_simulated, s_sizeBeforeTurn, s_share) = (null, null, 1);
    }

    private static bool IsPortrait(ScreenOrientation orientation) =>
        orientation is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown;

    /// <summary>Gives the window the shape of the orientation. Each of the two shapes keeps its size.</summary>
    private static void Turn()
    {
        if (s_isAutomatic && s_turns != ScreenTurns.None && !s_turns.HasFlag(TurnOf(Orientation)))
            s_last = (ScreenOrientation)BitOperations.TrailingZeroCount((int)s_turns);
        (int width, int height) = (Window.Width, Window.Height);
        if (width == height || width < height == IsPortrait(Orientation)) return;
        if (Window.TryResize(s_sizeBeforeTurn ?? (height, width))) s_sizeBeforeTurn = (width, height);
    }

    private static ScreenTurns TurnOf(ScreenOrientation orientation) => (ScreenTurns)(1 << (int)orientation);
}
