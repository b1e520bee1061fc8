using System.Collections;
using Stage;

namespace CV.Engine;

/// <summary>
/// Lets developers try out sounds, by the controls of a page. It loads its own bank, and unloads all in the end. Offered to developers'
/// scenes.
/// </summary>
public class CVAudioManagerTest : ScriptBehaviour
{
    [Authored] private string _commonBank = "common";

    private uint _lastFired;

    public void EventButtonNoCallback_OnClick(string name) => CVAudioManager.PostEvent(name);

    public void EventButton_OnClick(string name) => _lastFired = CVAudioManager.PostEvent(name, callback: id =>
    {
        if (id == _lastFired) _lastFired = 0;
        Log.Info($"FINISHED {id}");
    });

    public void MusicSwitchButton_OnClick(string name) => CVAudioManager.SetMusic(name);

    public void MusicOffButton_OnClick() => CVAudioManager.StopMusic();

    public void AmbientSwitchButton_OnClick(string name) => CVAudioManager.SetAmbience(name);

    public void AmbientOffButton_OnClick() => CVAudioManager.StopAmbience();

    public void StopEventButton_OnClick() => CVAudioManager.StopPlayingID(_lastFired);

    public void StopAllButton_OnClick() => CVAudioManager.StopAll();

    public void TimescaleSlider_ValueChanged(float value) => CVAudioManager.SetTimescale(value);

    public void MusicVolumeSlider_ValueChanged(float value) => CVAudioManager.SetMusicVolume(value);

    public void SoundVolumeSlider_ValueChanged(float value) => CVAudioManager.SetEffectsVolume(value);

    protected override void WhenStarted() => StartRoutine(LoadCommonBank());

    protected override void WhenDestroyed() => CVAudioManager.UnloadAllBanks(true);

    private IEnumerator LoadCommonBank()
    {
        yield return Wait.EndOfFrame;
        yield return Wait.EndOfFrame;
        if (string.IsNullOrEmpty(_commonBank)) yield break;
        float start = Time.RealNow;
        CVAudioManager.LoadBank(_commonBank, _ =>
        {
            Log.Info($"Loaded common bank in {Time.RealNow - start:F4} s");
            CVAudioManager.SetMusic("Title");
        }, null, null);
    }
}
