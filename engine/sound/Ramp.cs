namespace Stage.Sound;

/// <summary>A value on its way to another.</summary>
internal readonly record struct Ramp(float From, float To, double Start, float Seconds)
{
    public float Value => Seconds > 0 && Time.ExactRealNow < Start + Seconds
        ? From + (To - From) * (float)((Time.ExactRealNow - Start) / Seconds)
        : To;
}
