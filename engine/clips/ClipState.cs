namespace Stage.Animation;

/// <summary>
/// How one clip plays on one object. It stays the clip's state for as long as the player has the clip; after that it reads as default
/// values and drops what is written to it.
/// </summary>
public sealed partial class ClipState
{
    private readonly ClipPlayer _player;
    private readonly Playhead _playhead;

    internal ClipState(ClipPlayer player, AnimationClip clip, string name) =>
        (_player, _playhead, Name) = (player, new Playhead(clip), name);

    public string Name { get; }

    public AnimationClip Clip => _playhead.Clip;

    public float Length => IsAlive ? (float)Clip.Length : 0;

    /// <summary>Whether it plays; one that stands still plays too.</summary>
    public bool Enabled
    {
        get => IsAlive && field;
        set
        {
            if (!IsAlive || field == value) return;
            field = value;
            if (value) Begin();
        }
    }

    /// <summary>In seconds. Where a clip goes on after its end, this does too.</summary>
    public float Time
    {
        get => IsAlive ? (float)_playhead.Time : 0;
        set
        {
            if (IsAlive) _playhead.Jump(value);
        }
    }

    /// <summary>1 at the end of the clip.</summary>
    public float NormalizedTime { get => Length > 0 ? Time / Length : 0; set => Time = value * Length; }

    public float Speed { get => IsAlive ? field : 0; set => Set(ref field, value); } = 1;

    /// <summary>In clips a second.</summary>
    public float NormalizedSpeed { get => Length > 0 ? Speed / Length : 0; set => Speed = value * Length; }

    /// <summary>Setting it ends a fade.</summary>
    public float Weight
    {
        get => IsAlive ? field : 0;
        set
        {
            Set(ref field, value);
            _fadeSpeed = 0;
        }
    } = 1;

    /// <summary>Higher ones cover lower ones.</summary>
    public int Layer { get => IsAlive ? field : 0; set => Set(ref field, value); }

    public BlendMode BlendMode { get => IsAlive ? field : default; set => Set(ref field, value); }

    public WrapMode WrapMode
    {
        get => IsAlive ? _playhead.WrapMode : default;
        set
        {
            if (IsAlive) _playhead.WrapMode = value;
        }
    }

    internal bool IsRemoved { get; set; }

    private bool IsAlive => !IsRemoved && _player.IsAlive;

    private void Set<T>(ref T stored, T value)
    {
        if (IsAlive) stored = value;
    }
}

public enum BlendMode
{
    /// <summary>Mixes with the others of its layer by weight.</summary>
    Blend = 0,
    /// <summary>Puts on top of the others what the clip changes since its first frame.</summary>
    Additive = 1,
}
