namespace Stage.Platform;

public sealed class WindowSettings
{
    public required string Title { get; init; }

    /// <summary>Size in units of the window system, so that it looks alike on displays of any density.</summary>
    public int Width { get; init; } = 1280;

    public int Height { get; init; } = 720;

    /// <summary>Draws without showing anything, even where there is a display.</summary>
    public bool Hidden { get; init; }
}
