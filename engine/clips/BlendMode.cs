namespace Stage.Animation;

public enum BlendMode
{
    /// <summary>Mixes with the others of its layer by weight.</summary>
    Blend = 0,
    /// <summary>Puts on top of the others what the clip changes since its first frame.</summary>
    Additive = 1,
}
