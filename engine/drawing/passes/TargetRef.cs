namespace Stage.Drawing;

/// <summary>What commands read or draw into: a texture, a temporary target by its name, or whatever is drawn into when they run.</summary>
public readonly record struct TargetRef
{
    /// <summary>The picture of the camera that the commands run for; the screen, where there is none.</summary>
    public static TargetRef Active => default;

    internal Texture? Texture { get; private init; }

    internal ShaderProperty Name { get; private init; }

    public static implicit operator TargetRef(Texture texture) => new() { Texture = texture };

    public static implicit operator TargetRef(ShaderProperty name) => new() { Name = name };

    public static implicit operator TargetRef(string name) => new() { Name = name };
}
