using Stage;
using Stage.Sound;

namespace Gallery;

/// <summary>What the controls of the sound page call.</summary>
internal sealed class SoundBoard : ScriptBehaviour
{
    [Authored] private SoundBank? _bank = null;

    private static SoundEngine Sound => Engine.Current.Sound;

    public void Post(string name) => Sound.Post(SoundEngine.EventId(name), SceneObject);

    public void SetMusic(string value) => Sound.SetSwitch("music", value, SceneObject);

    public void SetAmbience(string value) => Sound.SetSwitch("ambience", value, SceneObject);

    public void SetMusicVolume(float value) => Sound.SetParameter("MusicVolume", value);

    public void SetSoundVolume(float value) => Sound.SetParameter("SoundVolume", value);

    protected override void WhenStarted()
    {
        Sound.Load(_bank!);
        Post("game_start");
        SetMusic("Title");
    }
}
