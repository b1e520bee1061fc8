namespace Stage.Skeletons;

/// <summary>A slot of one skeleton.</summary>
public sealed class Slot
{
    private readonly Skeleton _skeleton;
    private readonly int _index;

    internal Slot(Skeleton skeleton, int index, string name) => (_skeleton, _index, Name) = (skeleton, index, name);

    public string Name { get; }

    /// <summary>Tints what hangs there, unless an animation does.</summary>
    public Colour Colour
    {
        get => _skeleton.IsAlive ? _skeleton.Rest.ColourOf(_index) : default;
        set => _skeleton.SetColour(_index, value);
    }
}
