namespace Stage.Tweens;

/// <summary>What tweens write to the log.</summary>
public enum TweenLog
{
    /// <summary>Warnings and errors.</summary>
    Default,
    /// <summary>Also what is harmless, as a target that has gone.</summary>
    Verbose,
    ErrorsOnly,
}
