using CV.Engine;
using Stage;
using Stage.Sound;

namespace CV.Praxel.UX;

/// <summary>Keeps a plain sound source as loud as the player wants sounds or music to be. Offered to stories.</summary>
public class LooseAudioSource : ScriptBehaviour
{
    private SoundSource? _audioSource;
    private float _originalVolume;

    public AudioTypeEnum AudioType;

    protected override void WhenWoken()
    {
        _audioSource = SceneObject.Get<SoundSource>();
        _originalVolume = _audioSource?.Volume ?? 0;
    }

    protected override void AfterFrame()
    {
        if (_audioSource is not { IsAlive: true } source) return;
        source.Volume = _originalVolume * AudioType switch
        {
            AudioTypeEnum.SoundEffect => CVAudioManager.GetEffectsVolume(),
            AudioTypeEnum.Music => CVAudioManager.GetMusicVolume(),
            _ => 1,
        };
    }

    public enum AudioTypeEnum
    {
        SoundEffect = 0,
        Music = 1,
    }
}
