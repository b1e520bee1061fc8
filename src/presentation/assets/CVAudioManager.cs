using System;
using Stage;
using Stage.Sound;

namespace CV.Engine;

/// <summary>Plays the events of sound banks.</summary>
public static class CVAudioManager
{
    /// <summary>Where sounds play that belong to no object. Both the emitter and its listener outlive all scenes.</summary>
    public static SceneObject DefaultEmitter
    {
        get
        {
            if (field is { IsAlive: true }) return field;
            field = new SceneObject("Default Emitter");
            field.Add<SoundEmitter>().Listeners.Add(field.Add<SoundListener>());
            Stage.Engine.Current.Scenes.Keep(field);
            return field;
        }
    }

    /// <summary>Gives the number under which it plays, or 0.</summary>
    /// <param name="callback_">Called once: when all is over, or at once with 0 where nothing plays. Not for an event without a name.</param>
    public static uint PostEvent(string? eventName_, SceneObject? fromObject_ = null, Action<uint>? callback_ = null)
    {
        uint eventId = SoundEngine.EventId(eventName_);
        if (eventId == 0) return 0;
        uint playingId = Stage.Engine.Current.Sound.Post(eventId, Living(fromObject_), callback_);
        if (playingId == 0) callback_?.Invoke(0);
        return playingId;
    }

    /// <param name="fadeDuration_">In milliseconds.</param>
    public static void StopPlayingID(uint playingID_, int fadeDuration_ = 0) => Stage.Engine.Running?.Sound.Stop(playingID_, fadeDuration_);

    public static void SetSwitch(string group_, string state_, SceneObject? forObject_ = null) =>
        Stage.Engine.Current.Sound.SetSwitch(group_, state_, Living(forObject_));

    private static SceneObject Living(SceneObject? object_) => object_ is { IsAlive: true } ? object_ : DefaultEmitter;
}
