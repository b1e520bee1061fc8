namespace Stage.Localization;

/// <summary>What becomes of a placeholder that can't be read or has no argument.</summary>
public enum BadPlaceholder
{
    Throw = 0,
    /// <summary>The error's text stands in its place.</summary>
    ShowError = 1,
    LeaveOut = 2,
    Keep = 3,
}
