namespace Stage.Drawing;

/// <summary>What is drawn before what. Materials may have any number between these.</summary>
public static class RenderQueue
{
    public const int Background = 1000;
    public const int Solid = 2000;
    public const int CutOut = 2450;

    /// <summary>From here on things are drawn from far to near.</summary>
    public const int Transparent = 3000;

    public const int Overlay = 4000;
}
