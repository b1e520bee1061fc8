namespace Stage.Animation;

/// <summary>A clip that shows alone where the parameter of its state has this value.</summary>
[Authored]
public sealed class BlendedClip
{
    public AnimationClip? Clip;
    public float At;
}
