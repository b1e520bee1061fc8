using Stage;

namespace CV.Engine;

/// <summary>Makes a sound at chosen moments of its object's life. Offered to stories.</summary>
public abstract class CVAudioComponent : ScriptBehaviour
{
    [Authored] private bool _onStart = false;
    [Authored] private bool _onEnable = false;
    [Authored] private bool _onDisable = false;
    [Authored] private bool _onDestroy = false;

    /// <summary>Whether the content says enough for a sound.</summary>
    public abstract bool IsValid();

    public abstract void InvokeAudio();

    protected override void WhenStarted()
    {
        if (_onStart) InvokeAudio();
    }

    protected override void WhenEnabled()
    {
        if (_onEnable) InvokeAudio();
    }

    protected override void WhenDisabled()
    {
        if (_onDisable) InvokeAudio();
    }

    protected override void WhenDestroyed()
    {
        if (_onDestroy) InvokeAudio();
    }
}

/// <summary>Sets a switch for sounds, for instance one that changes the music.</summary>
public class SetAudioSwitch : CVAudioComponent
{
    public string SwitchName = "";
    public string StateName = "";

    public override bool IsValid() => SwitchName.Length > 0 && StateName.Length > 0;

    public override void InvokeAudio() => CVAudioManager.SetSwitch(SwitchName, StateName);
}

public class TriggerAudioEvent : CVAudioComponent
{
    public string EventName = "";

    public override bool IsValid() => EventName.Length > 0;

    public override void InvokeAudio() => CVAudioManager.PostEvent(EventName);
}
