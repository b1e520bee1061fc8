using System;
using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>
/// Plays clips on its object, in place of what its animator would do. Clips that overlap blend, and each holds its end until the next.
/// </summary>
public sealed class AnimationTrack : TimelineTrack
{
    public List<PlacedClip> Clips = [];

    private protected override IEnumerable<double> Ends => Clips.Select(clip => clip.End);

    internal override TrackRun Begin(TimelinePlayer player) => new Run(player, this);

    private sealed class Run(TimelinePlayer player, AnimationTrack track) : TrackRun(player, track)
    {
        private readonly PlacedClip[] _clips = [.. track.Clips.Where(clip => clip.Clip is not null).OrderBy(clip => clip.Start)];
        private SceneObject? _moved;
        private Pose? _pose;
        private ClipRun[] _runs = [];

        public override void GoTo(double from, double to)
        {
            (int before, int now, float share) = Placed.At(_clips, to);
            if (BoundObject != _moved) Begin(BoundObject);
            if (_pose is null || now < 0) return;
            for (int i = 0; i <= now; i++) _runs[i].GoTo(from, to);
            // A switched-off animator leaves its object to something else, such as a fall.
            Animator? animator = _moved!.Get<Animator>();
            if (animator is not null) animator.IsTakenOver = true;
            if (animator is not { Enabled: false })
            {
                if (before >= 0) _runs[before].Show(1 - share);
                _runs[now].Show(share);
                _pose.EndLayer();
                _pose.Apply();
            }

            for (int i = 0; i <= now; i++) _runs[i].TellEvents(_moved);
        }

        public override void End() => Begin(null);

        /// <summary>Lets go of the object before, and takes another.</summary>
        private void Begin(SceneObject? target)
        {
            if (_moved?.Get<Animator>() is { } animator) animator.IsTakenOver = false;
            _moved = target;
            _pose = target is null ? null : new Pose(target.Transform);
            _runs = target is null ? [] : Array.ConvertAll(_clips, clip => new ClipRun(clip, _pose!.Bind(clip.Clip!)));
        }
    }

    private sealed class ClipRun
    {
        private readonly PlacedClip _placed;
        private readonly BoundClip _bound;
        private readonly Playhead _head;

        public ClipRun(PlacedClip placed, BoundClip bound)
        {
            (_placed, _bound, _head) = (placed, bound, new Playhead(placed.Clip!));
            if (_head.EndsItself) _head.WrapMode = WrapMode.ClampForever;
            _head.Jump(placed.Offset);
        }

        public void GoTo(double from, double to)
        {
            double time = _placed.Offset + Math.Clamp(to - _placed.Start, 0, _placed.End - _placed.Start) * _placed.Speed;
            if (from != to)
            {
                _head.GoTo(time);
                return;
            }

            _head.Jump(time);
            if (!_placed.Has(to)) _head.TellEvents(null);
        }

        public void Show(float weight) => _bound.Add(_head.Moment, weight);

        public void TellEvents(SceneObject receiver) => _head.TellEvents(receiver);
    }
}

/// <summary>A clip in a timeline. Without a duration it plays to its end.</summary>
public sealed class PlacedClip : Placed
{
    public AnimationClip? Clip;

    /// <summary>The moment of the clip with which it begins.</summary>
    public double Offset;

    public double Speed = 1;

    internal override double End => Duration > 0 || Clip is null || Speed <= 0 ? base.End : Start + (Clip.Length - Offset) / Speed;
}
