namespace Stage.Drawing;

/// <summary>The order in which materials are drawn. They may have any number between these.</summary>
public static class RenderQueue
{
    public const int Background = 1000;
    public const int Solid = 2000;
    public const int CutOut = 2450;

    public const int Transparent = 3000;

    public const int Overlay = 4000;

    /// <summary>Below this number near things are drawn first and hide what lies behind them; from here on far ones are, and hide nothing.</summary>
    internal const int FarToNear = 2501;
}
