using CV.Engine;
using Corvane.Kelvar;
using Stage;

namespace CV.Praxel;

/// <summary>Does what the clips of a model call for.</summary>
public class AnimListener : ScriptBehaviour
{
    private const string PlaybackId = "ANIMLISTENER";

    /// <summary>Plays the sounds, where the model belongs to a shown object.</summary>
    public SoundEffectHandler? UXSoundHandler { get; private set; }

    /// <summary>For people who look at the scene: the name of that object's definition.</summary>
    public string? ForProtoUX { get; private set; }

    public void SetSoundHandler(SoundEffectHandler? handler_, string? protoName_) => (UXSoundHandler, ForProtoUX) = (handler_, protoName_);

    public void PostSoundEvent(string? eventName_)
    {
        if (UXSoundHandler is not null) UXSoundHandler.PlaySound(PlaybackId, eventName_);
        else CVAudioManager.PostEvent(eventName_, SceneObject.Get<Stage.Sound.SoundEmitter>() is null ? null : SceneObject);
    }

    public void Post2DSoundEvent(string? eventName_) => CVAudioManager.PostEvent(eventName_);

    public void RagdollStart() => SceneObject.Get<CVRagdoll>()?.ActivateRagdoll();
}
