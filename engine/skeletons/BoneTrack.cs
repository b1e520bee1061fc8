namespace Stage.Skeletons;

/// <summary>What an animation does to a bone. Angles and places are added to the setup pose, scales are multiplied with it.</summary>
[Authored]
public sealed class BoneTrack
{
    public Curve? Rotation;
    public Curve? X;
    public Curve? Y;
    public Curve? ScaleX;
    public Curve? ScaleY;

    internal int Index { get; set; }

    internal Curve?[] Curves => [Rotation, X, Y, ScaleX, ScaleY];
}
