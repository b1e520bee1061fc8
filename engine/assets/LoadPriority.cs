namespace Stage.Assets;

/// <summary>How much of a frame the main thread may give to loads, in milliseconds.</summary>
public enum LoadPriority
{
    Low = 2,
    BelowNormal = 4,
    Normal = 10,
    High = 50,
}
