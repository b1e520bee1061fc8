namespace Stage.Sound;

/// <summary>Says in a scene which init bank the sound engine starts with.</summary>
public sealed class InitBankHolder : Component
{
    public SoundBank? Bank;
}
