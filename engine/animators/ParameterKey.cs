namespace Stage.Animation;

/// <summary>A parameter by its name or by the hash of that.</summary>
public readonly record struct ParameterKey(int Hash, string? Name)
{
    public static implicit operator ParameterKey(string name) => new(Animator.Hash(name), name);

    public static implicit operator ParameterKey(int hash) => new(hash, null);

    public override string ToString() => Name ?? Hash.ToString();
}
