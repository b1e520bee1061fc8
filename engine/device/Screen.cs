using System;
using System.Numerics;
using Stage.Platform;

namespace Stage.Device;

/// <summary>
/// The picture that the program draws. It fills the window; what is made for upright screens keeps that shape, in the middle of a wide
/// window. Everything is in pixels from the lower left corner.
/// </summary>
public static class Screen
{
    private const float PlainDensity = 96;

    public static int Width => (int)MathF.Round(FullSize.X * Now.Share);

    public static int Height => (int)MathF.Round(FullSize.Y * Now.Share);

    /// <summary>Pixels to an inch.</summary>
    public static float Density => Now.Share * (Simulated?.Density ?? PlainDensity * Window.Density);

    /// <summary>The part of the picture that no notch or system bar covers.</summary>
    public static Rect SafeArea => Simulated is { } device && device.SafeAreas.TryGetValue(Orientation, out Rect area)
        ? new Rect(area.X * Now.Share, area.Y * Now.Share, area.Width * Now.Share, area.Height * Now.Share)
        : new Rect(0, 0, Width, Height);

    /// <summary>
    /// Turns the picture; a window keeps its shape, unless it stands for a device. <see cref="ScreenOrientation.Automatic"/> allows
    /// several, and then reads as the one that was set last. With all of them allowed, it is that of the window, whose shape the picture has.
    /// </summary>
    public static ScreenOrientation Orientation
    {
        get => Now.Last != ScreenOrientation.Unknown && !Now.IsFree ? Now.Last
            : Window.Width < Window.Height ? ScreenOrientation.Portrait : ScreenOrientation.LandscapeLeft;
        set
        {
            Now.IsAutomatic = value is ScreenOrientation.Automatic or ScreenOrientation.Unknown;
            if (!Now.IsAutomatic) Now.Last = value;
            Turn();
        }
    }

    /// <summary>The orientations that an automatic one may become.</summary>
    public static ScreenTurns AllowedTurns
    {
        get => Now.Turns;
        set
        {
            Now.Turns = value;
            Turn();
        }
    }

    /// <summary>The device that the window stands for; null where the window is what it is.</summary>
    public static SimulatedDevice? Simulated
    {
        get => Now.Simulated;
        set
        {
            Now.Simulated = value;
            Turn();
        }
    }

    /// <summary>Keeps the display from going dark while the player touches nothing.</summary>
    public static bool StaysAwake { get => Window.StaysAwake; set => Window.StaysAwake = value; }

    /// <summary>The part of the window that shows the picture, in pixels of the window.</summary>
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

    private static State Now => Engine.State.Screen;

    /// <summary>Size of the picture when no pixel is saved.</summary>
    private static Vector2 FullSize
    {
        get
        {
            bool isPortrait = IsPortrait(Orientation);
            if (Simulated is { } device) return isPortrait ? new(device.Width, device.Height) : new(device.Height, device.Width);
            (float width, float height) = (Window.Width, Window.Height);
            return !isPortrait || width <= height ? new(width, height) : new Vector2(height, width) * (height / width);
        }
    }

    /// <summary>Draws fewer pixels, which are then shown larger. The window keeps its size.</summary>
    public static void SetResolution(int width, int height) =>
        Now.Share = Math.Clamp(MathF.Sqrt((float)width * height / (FullSize.X * FullSize.Y)), 0.01f, 1);

    /// <summary>From a point in pixels of the window, as the platform reports it, to the picture.</summary>
    public static Vector2 FromWindow(Vector2 point)
    {
        Rect area = Area;
        return (point - area.Min) * new Vector2(Width, Height) / area.Size;
    }

    /// <summary>Turns a part of the picture into pixels of the window.</summary>
    public static Rect ToWindow(Rect part)
    {
        Rect area = Area;
        var size = new Vector2(Width, Height);
        return Rect.FromCorners(area.Min + part.Min * area.Size / size, area.Min + part.Max * area.Size / size);
    }

    private static bool IsPortrait(ScreenOrientation orientation) =>
        orientation is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown;

    /// <summary>Settles the orientation. A simulated device turns its window, which has a size for each of the two shapes.</summary>
    private static void Turn()
    {
        if (Now.IsAutomatic && Now.Turns != ScreenTurns.None && !Now.Turns.HasFlag(TurnOf(Orientation)))
            Now.Last = (ScreenOrientation)BitOperations.TrailingZeroCount((int)Now.Turns);
        if (Simulated is null) return;
        (int width, int height) = (Window.Width, Window.Height);
        if (width == height || width < height == IsPortrait(Orientation)) return;
        // Where somebody has changed the window by hand, the size before may have the shape of now.
        (int Width, int Height) size = Now.SizeBeforeTurn is { } before && before.Width < before.Height == height < width ? before : (height, width);
        if (Window.TryResize(size)) Now.SizeBeforeTurn = (width, height);
    }

    private static ScreenTurns TurnOf(ScreenOrientation orientation) => (ScreenTurns)(1 << (int)orientation);

    internal sealed class State
    {
        /// <summary>The orientation that was set last.</summary>
        public ScreenOrientation Last { get; set; }

        public bool IsAutomatic { get; set; } = true;

        public ScreenTurns Turns { get; set; } = ScreenTurns.All;

        /// <summary>Whether the picture has the window's shape.</summary>
        public bool IsFree => IsAutomatic && Turns == ScreenTurns.All;

        public SimulatedDevice? Simulated { get; set; }

        public (int Width, int Height)? SizeBeforeTurn { get; set; }

        /// <summary>How many of the pixels that could be shown in a row are drawn.</summary>
        public float Share { get; set; } = 1;
    }
}
