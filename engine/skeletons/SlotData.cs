namespace Stage.Skeletons;

/// <summary>A place on a bone that shows one attachment at a time. The first slots are drawn first.</summary>
[Authored]
public sealed class SlotData
{
    public string Name = "";
    public string Bone = "";

    /// <summary>What it shows in the setup pose.</summary>
    public string? Attachment;

    public Colour Colour = Colour.White;

    internal int BoneIndex { get; set; }
}
