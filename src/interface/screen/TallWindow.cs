using Stage;
using Stage.Device;

namespace CV.Praxel;

/// <summary>
/// The layout of stories in a window that is too narrow for a stage with words before it: the stage lies above, and the words below it.
/// </summary>
public static class TallWindow
{
    /// <summary>Width by height: a window that is narrower is tall.</summary>
    public const float Widest = 4 / 3f;

    /// <summary>The part of the height that the stage has.</summary>
    public const float StageHeight = 0.65f;

    /// <param name="widest">For what covers the whole window, and can keep its wide form for longer.</param>
    public static bool IsOpen(float widest = Widest) => Screen.Area is var area && area.Width / area.Height < widest;
}
