namespace Stage.Sound;

/// <summary>Plays a single clip, without banks and events.</summary>
public sealed class SoundSource : Behaviour, IVoiceOwner
{
    public SoundClip? Clip;

    /// <summary>0 to 1. A change is heard at once.</summary>
    public float Volume = 1;

    public bool Loop;

    public bool PlayOnEnable = true;

    private Voice? _voice;

    public bool IsPlaying => _voice is not null;

    /// <summary>From the beginning, also while it plays.</summary>
    public void Play()
    {
        Stop();
        if (!IsActiveAndEnabled || Clip == null) return;
        SoundEngine sound = Engine.Current.Sound;
        sound.Open();
        _voice = sound.Voices.Start(this, null, Clip, Loop);
    }

    public void Stop()
    {
        _voice?.FadeOut(0);
        _voice = null;
    }

    protected override void WhenEnabled()
    {
        if (PlayOnEnable) Play();
    }

    protected override void WhenDisabled() => Stop();

    Tuning IVoiceOwner.Tune(Voice voice) => new(Volume);

    void IVoiceOwner.WhenOver(Voice voice)
    {
        if (_voice == voice) _voice = null;
    }
}
