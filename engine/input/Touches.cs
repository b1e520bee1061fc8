using System;

namespace Stage.Input;

/// <summary>The touches of this frame.</summary>
public static class Touches
{
    /// <summary>In the order in which they began, with those that ended in this frame.</summary>
    public static ReadOnlySpan<Touch> All => Engine.Running?.Input is { IsTaken: false } input ? input.Touches.All : default;

    /// <summary>How many are on the screen.</summary>
    public static int Count
    {
        get
        {
            int count = 0;
            foreach (Touch touch in All) count += touch.IsOver ? 0 : 1;
            return count;
        }
    }

    /// <summary>Whether several count at a time. Without that, a finger is passed over while another one is on the screen.</summary>
    public static bool AreMultiple
    {
        get => Engine.Running?.Input.Touches.AreMultiple ?? true;
        set => Engine.Current.Input.Touches.AreMultiple = value;
    }
}
