using System;
using System.Numerics;
using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>Edges of the screen.</summary>
[Flags]
public enum SafeAreaSides
{
    None = 0,
    Left = 1,
    Right = 2,
    Horizontal = Left | Right,
    Top = 4,
    Bottom = 8,
    Vertical = Top | Bottom,
    All = Horizontal | Vertical,
}

/// <summary>The widths of the strips that a device covers at its edges, in pixels.</summary>
[Authored]
public record struct SafeAreaBorder(int Left, int Right, int Top, int Bottom);

/// <summary>Knows which part of a screen nothing covers. Rectangles count from its upper left corner, in pixels.</summary>
public interface ISafeAreaSource
{
    (int Width, int Height) GetScreenSize(ScreenOrientation orientation);

    /// <param name="sides">The edges that count.</param>
    Rect GetEffectiveScreenRect(ScreenOrientation orientation, SafeAreaSides sides);

    static SafeAreaBorder GetModifiedBorder(SafeAreaBorder border, SafeAreaSides sides) => new(
        sides.HasFlag(SafeAreaSides.Left) ? border.Left : 0, sides.HasFlag(SafeAreaSides.Right) ? border.Right : 0,
        sides.HasFlag(SafeAreaSides.Top) ? border.Top : 0, sides.HasFlag(SafeAreaSides.Bottom) ? border.Bottom : 0);

    static Rect GetEffectiveScreenRect(SafeAreaBorder safeBorder, (int Width, int Height) screenSize, SafeAreaSides sides = SafeAreaSides.All)
    {
        SafeAreaBorder border = GetModifiedBorder(safeBorder, sides);
        return new Rect(border.Left, border.Top, screenSize.Width - border.Left - border.Right, screenSize.Height - border.Top - border.Bottom);
    }
}

/// <summary>The safe areas of some models of devices.</summary>
public class SafeAreaProfile : DataAsset, ISafeAreaSource
{
    /// <summary>In pixels, held upright.</summary>
    [Authored]
    private Vector2 mScreenSize = new(1080, 1920);

    /// <summary>The devices' models, exactly.</summary>
    public string[] deviceModelNames = [];

    [Authored]
    private SafeAreaBorder portraitBorder, portraitFlippedBorder, landscapeLeftBorder, landscapeRightBorder;

    public (int Width, int Height) GetScreenSize(ScreenOrientation orientation)
    {
        (int width, int height) = ((int)mScreenSize.X, (int)mScreenSize.Y);
        return orientation is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown ? (width, height) : (height, width);
    }

    public Rect GetEffectiveScreenRect(ScreenOrientation orientation, SafeAreaSides sides) => ISafeAreaSource.GetEffectiveScreenRect(
        orientation switch
        {
            ScreenOrientation.PortraitUpsideDown => portraitFlippedBorder,
            ScreenOrientation.LandscapeLeft => landscapeLeftBorder,
            ScreenOrientation.LandscapeRight => landscapeRightBorder,
            _ => portraitBorder,
        },
        GetScreenSize(orientation), sides);

    public override string ToString() => $"{Name} ({mScreenSize.X}x{mScreenSize.Y})";
}

/// <summary>The safe area that the system reports, for the way in which the device is held.</summary>
public class SystemSafeAreaSource : ISafeAreaSource
{
    public (int Width, int Height) GetScreenSize(ScreenOrientation orientation) => (Screen.Width, Screen.Height);

    public Rect GetEffectiveScreenRect(ScreenOrientation orientation, SafeAreaSides sides)
    {
        (Rect safe, int width, int height) = (Screen.SafeArea, Screen.Width, Screen.Height);
        var border = new SafeAreaBorder((int)safe.X, (int)(width - safe.Max.X), (int)(height - safe.Max.Y), (int)safe.Y);
        return ISafeAreaSource.GetEffectiveScreenRect(border, (width, height), sides);
    }

    public override string ToString() => "System-Reported";
}
