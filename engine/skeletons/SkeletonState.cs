using System;
using System.Collections.Generic;
using Stage.Animation;

namespace Stage.Skeletons;

/// <summary>
/// The animations that a character plays: one after the other on each track, and higher tracks above the lower ones. An entry that was
/// handed out always stays that of its animation.
/// </summary>
public sealed class SkeletonState(Skeleton skeleton)
{
    private const double Tolerance = 1e-5;

    private readonly List<TrackEntry?> _tracks = [];
    private readonly List<ClipEvent> _happened = [];

    public Skeleton Skeleton => skeleton;

    /// <summary>Whether something was started since the latest pose.</summary>
    internal bool HasNews { get; private set; }

    /// <summary>The entry that plays on a track now.</summary>
    public TrackEntry? GetCurrent(int track) => track >= 0 && track < _tracks.Count ? _tracks[track] : null;

    /// <summary>Plays an animation in place of everything that plays or waits on the track.</summary>
    /// <exception cref="ArgumentException">There is none of that name.</exception>
    public TrackEntry SetAnimation(int track, string name, bool loop) => Set(track, new TrackEntry(this, Find(name), loop));

    /// <summary>
    /// Plays an animation after the last one that waits on the track. A delay above 0 counts from now; otherwise it starts when the one in
    /// front ends its present pass. None starts before the one in front of it.
    /// </summary>
    /// <exception cref="ArgumentException">There is none of that name.</exception>
    public TrackEntry AddAnimation(int track, string name, bool loop, float delay = 0) => Add(track, new TrackEntry(this, Find(name), loop), delay);

    /// <summary>Mixes what plays on the track out, and forgets what waits.</summary>
    public TrackEntry SetEmptyAnimation(int track, float mixDuration) =>
        Set(track, new TrackEntry(this, null, false) { MixDuration = mixDuration });

    /// <summary>As <see cref="AddAnimation"/>. Without a delay, the mix ends together with the pass of the one in front.</summary>
    public TrackEntry AddEmptyAnimation(int track, float mixDuration, float delay = 0) =>
        Add(track, new TrackEntry(this, null, false) { MixDuration = mixDuration }, delay);

    /// <summary>Shows the present moment on the skeleton. What nothing moves any more goes back to its setup pose.</summary>
    public void Apply()
    {
        HasNews = false;
        skeleton.ForgetAnimations();
        for (int i = 0; i < _tracks.Count; i++)
        {
            if (_tracks[i] is not { } newest) continue;
            float rest = 1;
            for (TrackEntry? entry = newest; entry is not null && rest > 0; entry = entry.From)
            {
                float share = entry.Share;
                Mix(entry, share * rest * Math.Clamp(entry.Alpha, 0, 1), isNewest: entry == newest);
                rest *= 1 - share;
            }

            skeleton.EndMix();
        }
    }

    internal void Advance(double seconds)
    {
        for (int i = 0; i < _tracks.Count; i++)
        {
            if (_tracks[i] is not { } current) continue;
            if (current.Stands)
            {
                current.Stands = false;
                current.From?.Advance(seconds);
                StartNext(i, 0);
                continue;
            }

            for (TrackEntry? waiting = current.Next; waiting is not null; waiting = waiting.Next) waiting.Wait -= seconds;
            current.Advance(seconds);
            StartNext(i, seconds);
        }
    }

    /// <summary>Notes the events of an animation between two moments.</summary>
    internal void Tell(TrackEntry entry, double from, double to)
    {
        if (entry.Animation is not { Events.Count: > 0 } animation) return;
        foreach (ClipEvent moment in animation.Events)
        {
            if (moment.Time > from && moment.Time <= to) _happened.Add(moment);
        }
    }

    /// <summary>Calls what has happened since the last time. What is started on such a call has its turn in the next frame.</summary>
    internal void SendEvents(SceneObject receiver)
    {
        int count = _happened.Count;
        for (int i = 0; i < count; i++) _happened[i].Send(receiver);
        _happened.RemoveRange(0, count);
    }

    private void Mix(TrackEntry entry, float share, bool isNewest)
    {
        if (entry.Animation is not { } animation || share <= 0 && !isNewest) return;
        // Pictures can't be mixed: those of the newest animation show from its start on.
        bool isShown = isNewest && entry.Alpha > 0;
        (IReadOnlyList<Bone> bones, float[] turns) = (skeleton.Bones, entry.Turns);
        foreach (BoneTrack track in animation.Bones) bones[track.Index].Mix(track, entry.Time, share, ref turns[track.Index]);
        foreach (SlotTrack track in animation.Slots)
        {
            Slot slot = skeleton.Slots[track.Index];
            slot.Mix(track, entry.Time, share);
            if (isShown && Latest(track.Attachments, entry.Time, static key => key.Time) is { } shown) slot.Now.AttachmentName = shown.Name;
        }

        if (isShown && Latest(animation.Order, entry.Time, static key => key.Time) is { } order) skeleton.SetOrder(order.Slots);
    }

    private static T? Latest<T>(List<T> keys, float time, Func<T, float> timeOf) where T : class
    {
        int count = keys.Count;
        while (count > 0 && timeOf(keys[count - 1]) > time) count--;
        return count > 0 ? keys[count - 1] : null;
    }

    private SkeletonAnimation Find(string name) => skeleton.Data.FindAnimation(name)
        ?? throw new ArgumentException($"The skeleton '{skeleton.Data.Name}' has no animation '{name}'.", nameof(name));

    private TrackEntry Set(int track, TrackEntry entry)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(track);
        while (_tracks.Count <= track) _tracks.Add(null);
        TrackEntry? before = _tracks[track];
        (entry.Front, entry.Stands, HasNews) = (before, true, true);
        if (before is not null) before.Next = null;
        // An animation that was replaced before it was drawn doesn't fade out.
        entry.Start(before is { Stands: true } ? before.From : before, 0);
        return _tracks[track] = entry;
    }

    private TrackEntry Add(int track, TrackEntry entry, float delay)
    {
        if (GetCurrent(track) is not { } last)
        {
            if (!(delay > 0)) return Set(track, entry);
            last = SetEmptyAnimation(track, 0);
        }

        while (last.Next is { } next) last = next;
        (last.Next, entry.Front) = (entry, last);
        if (delay > 0) entry.Wait = delay;
        else if (last == _tracks[track]) entry.Wait = WaitFor(last, entry);
        return entry;
    }

    /// <summary>Seconds until the entry in front ends its pass; an empty entry begins earlier, to be through by then.</summary>
    private static double WaitFor(TrackEntry front, TrackEntry entry) => Math.Max(front.Rest - (entry.IsEmpty ? entry.MixDuration : 0), 0);

    /// <summary>Starts what is due, one after the other where several are.</summary>
    private void StartNext(int track, double passed)
    {
        while (_tracks[track] is { Next: { Wait: <= Tolerance and { } wait } next } current)
        {
            double late = Math.Clamp(-wait, 0, passed);
            _tracks[track] = next;
            next.Start(current, late);
            if (next.Next is { Wait: null } following) following.Wait = WaitFor(next, following);
            passed = late;
        }
    }
}
