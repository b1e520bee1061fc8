namespace Stage.Animation;

/// <summary>A clip in a timeline. Without a duration it plays to its end.</summary>
public sealed class PlacedClip : Placed
{
    public AnimationClip? Clip;

    /// <summary>The moment of the clip with which it begins.</summary>
    public double Offset;

    public double Speed = 1;

    internal override double End => Duration > 0 || Clip is null || Speed <= 0 ? base.End : Start + (Clip.Length - Offset) / Speed;
}
