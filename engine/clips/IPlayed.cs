using System.Collections.Generic;

namespace Stage.Animation;

/// <summary>Something with a length and events on the way.</summary>
internal interface IPlayed
{
    float Length { get; }

    /// <summary>What happens at its end, unless whoever plays it says something else.</summary>
    WrapMode WrapMode { get; }

    /// <summary>By time.</summary>
    IReadOnlyList<ClipEvent> Events { get; }
}
