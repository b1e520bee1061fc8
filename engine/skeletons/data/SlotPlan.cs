namespace Stage.Skeletons;

/// <summary>A place on a bone where a picture hangs, one at a time.</summary>
[Authored]
public sealed class SlotPlan
{
    public string Bone = "";

    /// <summary>What hangs there at first: the attachment of the slot's own name without this, nothing where it is empty.</summary>
    public string? Attachment;

    public Colour Colour = Colour.White;

    public string Name { get; internal set; } = "";
}
