using Corvane.Kelvar;
using CV.Engine;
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

    public void SetSoundHandler(SoundEffectHandler? handler, string? protoName) => (UXSoundHandler, ForProtoUX) = (handler, protoName);

    public void PostSoundEvent(string? eventName)
    {
        if (UXSoundHandler is not null) UXSoundHandler.PlaySound(PlaybackId, eventName);
        else CVAudioManager.PostEvent(eventName, SceneObject.Get<Stage.Sound.SoundEmitter>() is null ? null : SceneObject);
    }

    public void Post2DSoundEvent(string? eventName) => CVAudioManager.PostEvent(eventName);

    public void RagdollStart() => SceneObject.Get<CVRagdoll>()?.ActivateRagdoll();
}
