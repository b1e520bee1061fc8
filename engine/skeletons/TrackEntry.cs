using System;
using Stage.Animation;

namespace Stage.Skeletons;

/// <summary>
/// An animation that plays on a track, waits for its turn there, or has played. An empty one moves nothing: what lies below shows through.
/// When its view is gone it reads as default values and drops what is written to it.
/// </summary>
public sealed class TrackEntry
{
    private readonly SkeletonState _state;
    private float? _mixDuration;
    private double _time;
    private double _mixed;

    internal TrackEntry(SkeletonState state, SkeletonAnimation? animation, bool loop)
    {
        (_state, Animation, Loop) = (state, animation, loop);
    }

    /// <summary>Null for an empty entry.</summary>
    public SkeletonAnimation? Animation => IsAlive ? field : null;

    public bool IsEmpty => Animation is null;

    /// <summary>Whether the animation repeats. If this is switched off while it plays, it ends with the present pass.</summary>
    public bool Loop { get => IsAlive && field; set => Set(ref field, value); }

    /// <summary>How far the animation covers the tracks below, from 0 to 1.</summary>
    public float Alpha { get => IsAlive ? field : 0; set => Set(ref field, value); } = 1;

    /// <summary>
    /// Seconds of the mix from the animation before to this one. By default those of an empty entry in front, or else the character's own.
    /// </summary>
    public float MixDuration
    {
        get
        {
            if (!IsAlive) return 0;
            if (_mixDuration is { } own) return own;
            return Front is { IsEmpty: true, _mixDuration: { } given } ? given : _state.Skeleton.Data.DefaultMix;
        }
        set => Set(ref _mixDuration, value);
    }

    /// <summary>The length of a pass.</summary>
    public float EndTime => (float)(Animation?.Length ?? 0);

    /// <summary>The moment of the animation that is shown.</summary>
    public float Time => IsAlive ? (float)_time : 0;

    /// <summary>The entry that waits behind this one on its track.</summary>
    public TrackEntry? Next { get => IsAlive ? field : null; internal set; }

    /// <summary>The entry that was the last on the track when this one was added.</summary>
    internal TrackEntry? Front { get; set; }

    /// <summary>The entry that this one replaces, until the mix between them is over.</summary>
    internal TrackEntry? From { get; private set; }

    /// <summary>Seconds until the entry starts. Null as long as that depends on the end of the one in front.</summary>
    internal double? Wait { get; set; }

    /// <summary>Whether a call has just started the entry: the next picture shows its beginning.</summary>
    internal bool Stands { get; set; }

    /// <summary>The angle by which the entry turns each bone from the pose below.</summary>
    internal float[] Turns { get; private set; } = [];

    /// <summary>How far the mix has come, from 0 to 1.</summary>
    internal float Share => From is null || !(MixDuration > 0) ? 1 : (float)Math.Min(_mixed / MixDuration, 1);

    /// <summary>Seconds until the present pass ends.</summary>
    internal double Rest => Math.Max((Animation?.Length ?? 0) - _time, 0);

    private bool IsAlive => _state.Skeleton.IsAlive;

    /// <param name="from">The entry that it replaces.</param>
    /// <param name="late">Seconds by which the start comes after its time.</param>
    internal void Start(TrackEntry? from, double late)
    {
        _mixDuration = MixDuration;
        (From, Front) = (from, null);
        // Limbs go the short way from where they are.
        Turns = from is null ? new float[_state.Skeleton.Bones.Count] : [.. from.Turns];
        _state.Tell(this, -1, 0);
        // The code that has just started it may still say how long the mix takes.
        if (late > 0) GoOn(late);
    }

    internal void Advance(double seconds)
    {
        From?.Advance(seconds);
        GoOn(seconds);
    }

    /// <summary>Moves this entry alone. Where it begins within a frame, the one that it replaces has moved already.</summary>
    private void GoOn(double seconds)
    {
        _mixed += seconds;
        if (Share >= 1) From = null;
        if (Animation is not { Length: > 0 } || seconds <= 0) return;
        double before = _time, length = Animation.Length;
        _time += seconds;
        for (int passes = 0; Loop && _time >= length; passes++)
        {
            if (passes < ClipEvent.MostRepeats) _state.Tell(this, before, length);
            (before, _time) = (-1, passes < ClipEvent.MostRepeats ? _time - length : _time % length);
        }

        if (!Loop) _time = Math.Min(_time, length);
        _state.Tell(this, before, _time);
    }

    private void Set<T>(ref T stored, T value)
    {
        if (IsAlive) stored = value;
    }
}
