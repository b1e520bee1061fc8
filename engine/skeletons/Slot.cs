namespace Stage.Skeletons;

/// <summary>A slot of one character, as it is at the moment.</summary>
public sealed class Slot
{
    private readonly Skeleton _skeleton;
    private readonly int _index;
    private string? _shownName;
    private Attachment? _shown;
    private int _shownVersion = -1;

    internal Slot(Skeleton skeleton, int index)
    {
        (_skeleton, _index) = (skeleton, index);
        SetToSetupPose();
    }

    public SlotData Data => _skeleton.Data.Slots[_index];

    public Colour Colour { get; set; }

    /// <summary>The skin decides what it looks like; none for an empty slot.</summary>
    public string? AttachmentName { get; set; }

    /// <summary>What the skin has under that name.</summary>
    public Attachment? Attachment
    {
        get
        {
            if (_shownVersion == _skeleton.SkinVersion && (object?)_shownName == AttachmentName) return _shown;
            (_shownVersion, _shownName) = (_skeleton.SkinVersion, AttachmentName);
            return _shown = AttachmentName is { } name ? _skeleton.Skin?.Find(_index, name) ?? _skeleton.Data.DefaultSkin?.Find(_index, name) : null;
        }
    }

    /// <summary>An animation has changed its colour or its attachment in the latest pose.</summary>
    internal bool IsColoured { get; set; }

    internal bool IsSwitched { get; set; }

    public void SetToSetupPose() => (Colour, AttachmentName) = (Data.Colour, Data.Attachment);
}
