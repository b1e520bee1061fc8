using System;

namespace Stage.Input;

/// <summary>The touches of this frame.</summary>
public static class Touches
{
    /// <summary>In the order in which they began, with those that ended in this frame.</summary>
    public static ReadOnlySpan<Touch> All => [];

    /// <summary>How many are on the screen.</summary>
    public static int Count => 0;

    /// <summary>Whether more than one counts at a time. What is on the screen already stays.</summary>
    public static bool AreMultiple { get; set; } = true;
}
