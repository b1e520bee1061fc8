using System;
using System.Collections.Generic;

namespace Stage.Skeletons;

/// <summary>What a skeleton plays: one animation on each track, higher tracks over lower ones.</summary>
public sealed class SkeletonState
{
    /// <summary>Frame times are rounded: what is so near has come.</summary>
    private const double Tolerance = 1e-5;

    private readonly Skeleton _skeleton;

    /// <summary>One for each track that was ever used, from the lowest up.</summary>
    private readonly List<TrackEntry> _playing = [];

    internal SkeletonState(Skeleton skeleton) => _skeleton = skeleton;

    /// <summary>Plays an animation in place of what its track plays, and of all that waits there.</summary>
    public TrackEntry Set(int track, string animation, bool loop) => Begin(new TrackEntry(_skeleton, track, Find(animation), loop));

    /// <summary>Brings a track to rest by and by.</summary>
    public TrackEntry SetEmpty(int track, float mixDuration) => Begin(new TrackEntry(_skeleton, track, null, false) { MixDuration = mixDuration });

    /// <summary>Plays an animation after the last one of its track.</summary>
    /// <param name="track">Tracks with higher numbers cover lower ones.</param>
    /// <param name="animation">An error where there is none of that name.</param>
    /// <param name="loop">Whether it goes on until something else comes.</param>
    /// <param name="delay">Seconds from now; 0 or less for the end of the pass that the one before it is in.</param>
    public TrackEntry Add(int track, string animation, bool loop, float delay = 0) =>
        Queue(new TrackEntry(_skeleton, track, Find(animation), loop) { WaitsForPass = !(delay > 0), Wait = delay });

    /// <summary>Brings a track to rest after the last animation there. Without a delay it is at rest when that ends its pass.</summary>
    public TrackEntry AddEmpty(int track, float mixDuration, float delay = 0) =>
        Queue(new TrackEntry(_skeleton, track, null, false) { MixDuration = mixDuration, WaitsForPass = !(delay > 0), Wait = delay });

    /// <summary>Brings the skeleton into its present pose at once.</summary>
    public void Apply()
    {
        if (!_skeleton.IsAlive) return;
        _skeleton.Pose.CopyFrom(_skeleton.Rest);
        foreach (TrackEntry entry in _playing) entry.Show(_skeleton.Pose);
    }

    internal void Advance(double seconds)
    {
        for (int i = 0; i < _playing.Count; i++)
        {
            BeginNext(i, 0);
            TrackEntry entry = _playing[i];
            double step = entry.Stands ? 0 : seconds;
            entry.Advance(seconds);
            for (TrackEntry? next = entry.Next; next is not null; next = next.Next) next.Wait -= step;
            BeginNext(i, step);
        }
    }

    /// <summary>Whoever hears of an event may play something else.</summary>
    internal void TellEvents(SceneObject receiver)
    {
        for (int i = 0; i < _playing.Count; i++) _playing[i].TellEvents(receiver);
    }

    private SkeletonAnimation Find(string name) => _skeleton.Data.FindAnimation(name)
        ?? throw new ArgumentException($"The skeleton '{_skeleton.Data.Name}' has no animation '{name}'.");

    /// <summary>The place of a track, or where it belongs.</summary>
    private int IndexOf(int track)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(track);
        int index = 0;
        while (index < _playing.Count && _playing[index].Track < track) index++;
        return index;
    }

    private TrackEntry Begin(TrackEntry entry)
    {
        int index = IndexOf(entry.Track);
        TrackEntry? last = index < _playing.Count && _playing[index].Track == entry.Track ? _playing[index] : null;
        if (last is null) _playing.Insert(index, entry);
        else _playing[index] = entry;
        entry.Begin(last, last?.Shown, 0);
        _skeleton.HasChanged = true;
        return entry;
    }

    private TrackEntry Queue(TrackEntry entry)
    {
        int index = IndexOf(entry.Track);
        if (index == _playing.Count || _playing[index].Track != entry.Track) SetEmpty(entry.Track, 0);
        TrackEntry last = _playing[index];
        bool hasBegun = last.Next is null;
        while (last.Next is { } next) last = next;
        last.Next = entry;
        if (entry.WaitsForPass) entry.Wait = hasBegun ? last.RestOfPass : double.NaN;
        return entry;
    }

    /// <summary>Begins all whose turn has come.</summary>
    /// <param name="index">The track.</param>
    /// <param name="late">How long ago that can have been at most: none begins before the one in front of it.</param>
    private void BeginNext(int index, double late)
    {
        while (_playing[index] is { Next: { } next } entry && next.TimeUntilTurn <= Tolerance)
        {
            late = Math.Clamp(-next.TimeUntilTurn, 0, late);
            _playing[index] = next;
            next.Begin(entry, entry, late);
        }
    }
}
