using System;
using Stage.Animation;

namespace Stage.Skeletons;

/// <summary>
/// An animation that plays on a track, or waits for its turn there. An empty one brings the track to rest. It is never used again for
/// another animation; with its view gone it reads as default values and drops what is written to it.
/// </summary>
public sealed class TrackEntry
{
    /// <summary>Who starts an entry in every frame gets no more than so many that fade into each other.</summary>
    private const int MostFading = 32;

    private static readonly SkeletonAnimation s_nothing = new();

    private readonly Skeleton _skeleton;
    private readonly Playhead _playhead;

    /// <summary>What it fades in over; none where it has done so.</summary>
    private TrackEntry? _before;
    private double _mixTime;
    private float? _mix;
    private float _usualMix;

    /// <summary>For each of the two ways in which it is mixed; see <see cref="SkeletonPose.MixWith"/>.</summary>
    private float[]? _turnsBefore, _turnsBelow;

    internal TrackEntry(Skeleton skeleton, int track, SkeletonAnimation? animation, bool loops)
    {
        (_skeleton, Track, Animation) = (skeleton, track, animation);
        _playhead = new Playhead(animation ?? s_nothing) { WrapMode = loops ? WrapMode.Loop : WrapMode.ClampForever };
    }

    /// <summary>Null where it is empty.</summary>
    public SkeletonAnimation? Animation => _skeleton.IsAlive ? field : null;

    public bool IsEmpty => Animation is null;

    /// <summary>Without it, it holds the end of its present pass.</summary>
    public bool Loop
    {
        get => _skeleton.IsAlive && _playhead.WrapMode == WrapMode.Loop;
        set
        {
            if (_skeleton.IsAlive && value != Loop) _playhead.GoOnAs(value ? WrapMode.Loop : WrapMode.ClampForever);
        }
    }

    /// <summary>How far it covers the tracks below.</summary>
    public float Weight { get => _skeleton.IsAlive ? field : 0; set => Set(ref field, value); } = 1;

    /// <summary>
    /// In how many seconds it fades in over what its track played before. Unless it is set, an empty entry before it decides, and else
    /// the skeleton's data.
    /// </summary>
    public float MixDuration { get => _skeleton.IsAlive ? _mix ?? _usualMix : 0; set => Set(ref _mix, value); }

    public float Length => Animation?.Length ?? 0;

    /// <summary>The moment of the animation that shows.</summary>
    public float Time => _skeleton.IsAlive ? _playhead.Moment : 0;

    /// <summary>What waits for its turn after it.</summary>
    public TrackEntry? Next { get => _skeleton.IsAlive ? field : null; internal set; }

    internal int Track { get; }

    /// <summary>It has just begun, and moves on from the next frame.</summary>
    internal bool Stands => _playhead.Stands;

    /// <summary>Whether it waits for the end of a pass, not for some time.</summary>
    internal bool WaitsForPass { get; init; }

    /// <summary>How long it still waits; not a number while the one that it waits for hasn't begun.</summary>
    internal double Wait { get; set; }

    /// <summary>How long until its turn. An empty one comes early, so that the pass ends as it has faded in.</summary>
    internal double TimeUntilTurn => WaitsForPass && IsEmpty ? Wait - MixDuration : Wait;

    internal double RestOfPass => Math.Max(Length - _playhead.Moment, 0);

    /// <summary>What its track shows: not yet itself, where it is replaced in the very frame of its beginning.</summary>
    internal TrackEntry? Shown => Stands ? _before : this;

    /// <param name="last">What the track played last.</param>
    /// <param name="shown">What it fades in over.</param>
    /// <param name="late">How long ago its turn came.</param>
    internal void Begin(TrackEntry? last, TrackEntry? shown, double late)
    {
        _usualMix = last is { IsEmpty: true } ? last.MixDuration : _skeleton.Data.Mix;
        int fading = 0;
        for (TrackEntry? entry = shown; entry is not null; entry = entry._before) fading++;
        _before = fading < MostFading ? shown : null;
        _mixTime = late;
        _playhead.GoTo(late);
        if (last is not null) last.Next = null;
        if (Next is { WaitsForPass: true } next) next.Wait = RestOfPass;
    }

    internal void Advance(double seconds)
    {
        _before?.Advance(seconds);
        if (!Stands) _mixTime += seconds;
        _playhead.Advance(seconds);
        if (_mixTime >= MixDuration) _before = null;
    }

    /// <summary>Changes a pose that holds what lies below.</summary>
    internal void Show(SkeletonPose pose)
    {
        float share = _mixTime < MixDuration ? (float)(_mixTime / MixDuration) : 1;
        if (_before is null || share == 1)
        {
            ShowAlone(pose);
            return;
        }

        SkeletonPose before = _skeleton.Data.Take(pose);
        _before.Show(before);
        ShowAlone(pose);
        pose.MixWith(before, share, ref _turnsBefore);
        _skeleton.Data.GiveBack(before);
    }

    internal void TellEvents(SceneObject receiver)
    {
        _before?.TellEvents(receiver);
        _playhead.TellEvents(receiver);
    }

    private void ShowAlone(SkeletonPose pose)
    {
        if (Animation is not { } animation || !(Weight > 0)) return;
        if (Weight >= 1)
        {
            animation.Show(pose, Time);
            return;
        }

        SkeletonPose below = _skeleton.Data.Take(pose);
        animation.Show(pose, Time);
        pose.MixWith(below, Weight, ref _turnsBelow);
        _skeleton.Data.GiveBack(below);
    }

    private void Set<T>(ref T place, T value)
    {
        if (_skeleton.IsAlive) place = value;
    }
}
