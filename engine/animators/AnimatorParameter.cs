namespace Stage.Animation;

/// <summary>Something that decides which way an animator goes.</summary>
[Authored]
public sealed class AnimatorParameter
{
    public string Name = "";

    /// <summary>What an animator begins with; 1 for true.</summary>
    public float Default;

    [Authored]
    public ParameterKind Type { get; private set; } = ParameterKind.Bool;

    /// <summary>Stands for the name.</summary>
    public int Hash => Animator.Hash(Name);
}
