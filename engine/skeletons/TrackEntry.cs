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

    /// <summary>None for an empty one.</summary>
    public SkeletonAnimation? Animation => IsAlive ? field : null;

    public bool IsEmpty => Animation is null;

    /// <summary>Switched off while it plays, it ends with the present pass.</summary>
    public bool Loop { get => IsAlive && field; set => Set(ref field, value); }

    /// <summary>How far it covers the tracks below.</summary>
    public float Alpha { get => IsAlive ? field : 0; set => Set(ref field, value); } = 1;

    /// <summary>
    /// Seconds from what played before to this. Without being set, they are those of an empty one in front, or else the character's own.
    /// </summary>
    public float MixDuration
    {
        get => !IsAlive ? 0 : _mixDuration ?? (Front is { IsEmpty: true, _mixDuration: { } given } ? given : _state.Skeleton.Data.DefaultMix);
        set => Set(ref _mixDuration, value);
    }

    /// <summary>The length of a pass.</summary>
    public float EndTime => (float)(Animation?.Length ?? 0);

    /// <summary>The moment of the animation that shows.</summary>
    public float Time => IsAlive ? (float)_time : 0;

    /// <summary>What comes after it on its track.</summary>
    public TrackEntry? Next { get => IsAlive ? field : null; internal set; }

    /// <summary>What stood before it on its track when it was asked for.</summary>
    internal TrackEntry? Front { get; set; }

    /// <summary>What it mixes with on its way in.</summary>
    internal TrackEntry? From { get; private set; }

    /// <summary>Seconds until it starts. None as long as that depends on the end of what is in front.</summary>
    internal double? Wait { get; set; }

    /// <summary>It was just started by a call: the next picture shows its beginning.</summary>
    internal bool Stands { get; set; }

    /// <summary>How far it turns each bone from what lies below.</summary>
    internal float[] Turns { get; private set; } = [];

    /// <summary>How far the mix has come.</summary>
    internal float Share => From is null || !(MixDuration > 0) ? 1 : (float)Math.Min(_mixed / MixDuration, 1);

    /// <summary>Seconds until its present pass ends.</summary>
    internal double Rest => Math.Max((Animation?.Length ?? 0) - _time, 0);

    private bool IsAlive => _state.Skeleton.IsAlive;

    /// <param name="from">What it mixes with on its way in.</param>
    /// <param name="late">By how much it comes after its time.</param>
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

    /// <summary>By itself: what it comes from has gone on already where it begins within a frame.</summary>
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
