/*
 * Plays the timelines for crafting, fusion and ascension one at a time, each with its sound. A
 * request starts at once if no timeline runs, and otherwise joins a waiting list. When the running
 * timeline stops, PlayableFinished frees its place and starts the request that has waited longest.
 * The running player and the list are shared through one Queue, taken from the current engine.
 */
using System.Collections.Generic;
using CV.Engine;
using CV.Praxel;
using Stage;
using Stage.Animation;

namespace Corvane.Kelvar;

/// <summary>Plays what is seen when a weapon is made or changed, one after another. Offered to programs that build on this one.</summary>
public static class WeaponUIHelpers
{
    public const string cSoundEventGearCraftSequence = "Play_ui_gear_craft_sequence";
    public const string cSoundEventGearFusionSequence = "Play_ui_gear_fusion_sequence";

    private static readonly PerEngine<Queue> _queue = new(static () => new Queue());

    public enum WeaponUIHelperType
    {
        Weapon_Crafting = 0,
        Weapon_Fusion = 1,
        Weapon_Ascension = 2,
        None = 3,
    }

    /// <summary>
    /// A destroyed player counts as none, so a timeline that vanished while it played doesn't make
    /// new requests wait.
    /// </summary>
    public static TimelinePlayer? CurrentPlayableDirector => _queue.Current.Player is { IsAlive: true } player ? player : null;

    public static bool PlayableDirectorRunning() => CurrentPlayableDirector is not null;

    /// <summary>
    /// Plays a timeline, or lets it wait for the one that plays. One that can't be played keeps those behind it waiting for the next one
    /// that can.
    /// </summary>
    /// <param name="anchorObject">Holds the timelines.</param>
    /// <param name="camera">Changes nothing.</param>
    public static void QueuePlayableDirectorForHelperType(WeaponUIHelperType type, SceneObject? anchorObject, SceneObject? camera = null)
    {
        var request = new QueuedPlayableDirectorRequest(type, anchorObject, camera);
        if (PlayableDirectorRunning()) _queue.Current.Waiting.Add(request);
        else RunPlayableDirectorForHelperType(request);
    }

    /// <summary>
    /// Doesn't look whether a timeline already runs. Its callers see to that: one asks
    /// PlayableDirectorRunning first, the other has just cleared the player.
    /// </summary>
    public static void RunPlayableDirectorForHelperType(QueuedPlayableDirectorRequest request)
    {
        if (request.AnchorObject is not { IsAlive: true } anchor) return;
        (string? name, string sound) = request.HelperType switch
        {
            WeaponUIHelperType.Weapon_Crafting => ("GunDirector_Crafting", cSoundEventGearCraftSequence),
            WeaponUIHelperType.Weapon_Fusion => ("GunDirector_Fusion", cSoundEventGearFusionSequence),
            WeaponUIHelperType.Weapon_Ascension => ("GunDirector_Ascension", cSoundEventGearFusionSequence),
            _ => (null, ""),
        };
        // None, and numbers outside the enum, end here without a sound.
        if (name is null) return;
        SceneObject? child = Utility.GetNamedChild(anchor, name);
        // Crafting without its timeline stays silent, whereas fusion and ascension still sound
        // without theirs.
        if (child is null && request.HelperType == WeaponUIHelperType.Weapon_Crafting) return;
        if (child is not null) _queue.Current.Player = child.Get<TimelinePlayer>();
        if (child is not null && CurrentPlayableDirector is { } player)
        {
            // Attached before Play, so that a stop raised while Play runs is heard too.
            player.Stopped += PlayableFinished;
            player.Play();
        }
        CVAudioManager.PostEvent(sound);
    }

    public static void PlayableFinished(TimelinePlayer playable)
    {
        Queue queue = _queue.Current;
        // Only the player that holds the place may free it, so a late stop of another one doesn't
        // start the next request.
        if (queue.Player != playable) return;
        // Detached because the next request may find the same player and attach again, which would
        // otherwise call this twice for one stop.
        playable.Stopped -= PlayableFinished;
        queue.Player = null;
        if (queue.Waiting.Count == 0) return;
        QueuedPlayableDirectorRequest next = queue.Waiting[0];
        // Taken off the list before it runs, so it can't start twice. With B and C waiting, the
        // end of A starts B and leaves C for the end of B.
        queue.Waiting.RemoveAt(0);
        RunPlayableDirectorForHelperType(next);
    }

    public readonly record struct QueuedPlayableDirectorRequest(WeaponUIHelperType HelperType, SceneObject? AnchorObject, SceneObject? OverrideCamera);

    private sealed class Queue
    {
        public TimelinePlayer? Player { get; set; }

        public List<QueuedPlayableDirectorRequest> Waiting { get; } = [];
    }
}
