namespace Stage.Animation;

/// <summary>A state of an animator at some moment. The path is its layer's name and its own, with a dot between them.</summary>
public readonly record struct StateInfo(string Name, string Path, float Length, float NormalizedTime)
{
    public int NameHash => Animator.Hash(Name ?? "");

    public int PathHash => Animator.Hash(Path ?? "");

    /// <summary>By its short name or its path.</summary>
    public bool Is(string name) => name == Name || name == Path;
}
