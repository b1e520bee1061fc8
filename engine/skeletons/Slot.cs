using System.Numerics;

namespace Stage.Skeletons;

/// <summary>A slot of one character, as it is at the moment.</summary>
public sealed class Slot
{
    private readonly Skeleton _skeleton;
    private readonly int _index;

    /// <summary>The slot's present look, and the one that it has without animations.</summary>
    private (Colour Colour, string? AttachmentName) _now, _rest;

    private Vector4 _change;
    private string? _shownName;
    private Attachment? _shown;
    private int _shownVersion = -1;

    internal Slot(Skeleton skeleton, int index)
    {
        (_skeleton, _index) = (skeleton, index);
        SetToSetupPose();
    }

    public SlotData Data => _skeleton.Data.Slots[_index];

    public Colour Colour { get => _now.Colour; set => _now.Colour = _rest.Colour = value; }

    /// <summary>The skin decides what it looks like; none for an empty slot.</summary>
    public string? AttachmentName { get => _now.AttachmentName; set => _now.AttachmentName = _rest.AttachmentName = value; }

    /// <summary>The skin's attachment of that name.</summary>
    public Attachment? Attachment
    {
        get
        {
            if (_shownVersion == _skeleton.SkinVersion && (object?)_shownName == AttachmentName) return _shown;
            (_shownVersion, _shownName) = (_skeleton.SkinVersion, AttachmentName);
            return _shown = AttachmentName is { } name ? _skeleton.Skin?.Find(_index, name) ?? _skeleton.Data.DefaultSkin?.Find(_index, name) : null;
        }
    }

    /// <summary>The look that animations change. Their changes are forgotten before the next pose, and those of others stay.</summary>
    internal ref (Colour Colour, string? AttachmentName) Now => ref _now;

    public void SetToSetupPose() => (Colour, AttachmentName) = (Data.Colour, Data.Attachment);

    internal void ForgetAnimations() => _now = _rest;

    /// <summary>Adds what an animation says to the mix of a track, as a bone does.</summary>
    internal void Mix(SlotTrack track, float time, float share)
    {
        Colour now = _now.Colour;
        if (track.Red is { } red) _change.X += (red.Evaluate(time) - now.R) * share;
        if (track.Green is { } green) _change.Y += (green.Evaluate(time) - now.G) * share;
        if (track.Blue is { } blue) _change.Z += (blue.Evaluate(time) - now.B) * share;
        if (track.Alpha is { } alpha) _change.W += (alpha.Evaluate(time) - now.A) * share;
    }

    internal void EndMix()
    {
        if (_change == default) return;
        Colour now = _now.Colour;
        _now.Colour = new Colour(now.R + _change.X, now.G + _change.Y, now.B + _change.Z, now.A + _change.W);
        _change = default;
    }
}
