using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Skeletons;

namespace CV.Spine;

/// <summary>Plays the animations of a skeletal character, a track each, and dresses it.</summary>
public partial class SpineController
{
    public const string NullAnimation = "<none>";

    private readonly ISkeletonView? _view;

    /// <summary>Null for a character in a canvas.</summary>
    private readonly SkeletonView? _skeletonRenderer;
    private readonly Skeleton? _skeleton;
    private readonly SkeletonState? _animationState;

    /// <summary>The entry that this controller started last on each track.</summary>
    private readonly List<TrackEntry?> _trackEntries = [];
    private readonly List<TrackBlend> _trackBlends = [];

    private bool _hasWarned;

    public SpineController(SkeletonView? skeleton, List<ManagedMaterial>? managedMaterials)
        : this((ISkeletonView?)skeleton)
    {
        _skeletonRenderer = skeleton;
        SetUpMaterials(managedMaterials);
    }

    /// <summary>Plays and dresses a character in a canvas, which is drawn without materials of its own.</summary>
    public SpineController(SkeletonGraphic? skeleton)
        : this((ISkeletonView?)skeleton)
    {
    }

    private SpineController(ISkeletonView? view)
    {
        _view = view.MakeValid();
        _skeleton = _view?.Skeleton;
        _animationState = _view?.State;
    }

    // Seconds.
    public float MixInDuration { get; set; } = 0.2f;

    public float MixOutDuration { get; set; } = 0.2f;

    /// <summary>How long an animation that plays already takes to its new weight.</summary>
    public float MixBlendDuration { get; set; } = 0.2f;

    /// <summary>Whether the skeleton is there. It is another one once its view has been made anew.</summary>
    public bool Valid => _skeleton is not null && _view is { IsAlive: true } view && view.Skeleton == _skeleton;

    /// <summary>The weight of the request is limited to 0 to 1, and one that has to wait for a mix is marked as queued.</summary>
    public void PlayAnimation(SpineTrackModel request_)
    {
        if (_animationState is not { } state)
        {
            Log.Warning("No animation state.");
            return;
        }
        int track = request_.Track;
        ArgumentOutOfRangeException.ThrowIfNegative(track, nameof(request_.Track));
        while (_trackEntries.Count <= track)
        {
            _trackEntries.Add(null);
            _trackBlends.Add(new TrackBlend());
        }
        request_.Blend = Math.Clamp(request_.Blend, 0, 1);

        TrackEntry? entry = _trackEntries[track] = FindEntry(track);
        if (entry is { Animation: { } shown } && (request_.UpdateOnly || shown.Name == request_.Animation))
        {
            Update(entry, request_);
            if (request_.UpdateOnly || request_.Loop) return;
        }

        if (!string.IsNullOrEmpty(request_.Animation) && request_.Animation != NullAnimation) Start(request_, request_.Animation);
        else if (entry is { Animation: not null }) Stop(request_);
    }

    /// <summary>Mirrors the character.</summary>
    public void Flip(bool left)
    {
        if (Valid) _skeleton!.ScaleX = left ? -1 : 1;
        else if (!_hasWarned) Log.Warning("Skeleton missing.");
        _hasWarned = !Valid;
    }

    public void SetSlotColor(string? slotName, Colour color)
    {
        if (_skeleton?.FindSlot(slotName) is { } slot) slot.Colour = color;
    }

    public List<string> GetAnimationNames() => [NullAnimation, .. _skeleton?.Data.Animations.Select(animation => animation.Name) ?? []];

    /// <summary>
    /// The entry that plays or waits on a track. One that has played doesn't count, and the one that the view has begun with does.
    /// </summary>
    private TrackEntry? FindEntry(int track)
    {
        TrackEntry? current = _animationState!.GetCurrent(track);
        for (TrackEntry? at = current; at is not null; at = at.Next)
        {
            if (at == _trackEntries[track]) return at;
        }
        return current;
    }

    private void Update(TrackEntry entry, SpineTrackModel request)
    {
        if (!request.Loop && entry.Loop)
        {
            entry.Loop = false;
            _animationState!.AddEmptyAnimation(request.Track, MixOutDuration, entry.EndTime - MixOutDuration - entry.Time);
        }
        else if (request.Loop)
        {
            entry.Loop = true;
        }
        TrackBlend blend = _trackBlends[request.Track];
        (blend.Track, blend.MixTime) = (entry, request.UpdateOnly ? 0 : MixBlendDuration);
        blend.BlendTo(request.Blend);
    }

    private void Start(SpineTrackModel request, string name)
    {
        (SkeletonState state, int track) = (_animationState!, request.Track);
        if (_skeleton!.Data.FindAnimation(name) is null)
        {
            Log.Error($"Spine threw an error, likely a missing animation {name} \n The skeleton '{_skeleton.Data.Name}' doesn't have it.");
            return;
        }

        if (_trackEntries[track] is not { Animation: not null })
        {
            // The first one mixes in from what lies below.
            state.SetEmptyAnimation(track, 0).MixDuration = MixInDuration;
            request.Queue = true;
        }
        TrackEntry entry = request.Queue
            ? state.AddAnimation(track, name, request.Loop, request.Delay)
            : state.SetAnimation(track, name, request.Loop);
        _trackBlends[track].Stop();
        _trackEntries[track] = entry;
        entry.Alpha = request.Blend;
        if (!request.Loop) QueueBlendOut(track, entry).Forget();
    }

    private void Stop(SpineTrackModel request)
    {
        TrackEntry empty = request.Delay != 0
            ? _animationState!.AddEmptyAnimation(request.Track, MixOutDuration, request.Delay)
            : _animationState!.SetEmptyAnimation(request.Track, MixOutDuration);
        _trackEntries[request.Track] = empty;
        empty.Alpha = request.Blend;
    }

    /// <summary>An animation that plays once fades out with its end. One that is shorter than that plays whole.</summary>
    private async Task QueueBlendOut(int track, TrackEntry entry)
    {
        float wait = entry.EndTime - MixOutDuration;
        if (wait >= 0) await Frame.Seconds(MathF.Floor(wait * 1000) / 1000);
        else await Frame.Until(() => _trackEntries[track] != entry || entry.Loop || entry.Time >= entry.EndTime);
        if (_trackEntries[track] != entry || entry.Loop || entry.Next is { IsEmpty: false }) return;
        _trackEntries[track] = _animationState!.AddEmptyAnimation(track, MixOutDuration);
    }

    /// <summary>Takes the weight of an entry to another one, a bit in each frame.</summary>
    private sealed class TrackBlend
    {
        private bool _active;
        private bool _isRunning;
        private float _time, _start, _end;

        public TrackEntry? Track { get; set; }

        /// <summary>In seconds.</summary>
        public float MixTime { get; set; }

        /// <summary>A blend that runs already goes on to the new weight.</summary>
        public void BlendTo(float alpha)
        {
            if (Track is null) return;
            (_time, _start, _end) = (0, Track.Alpha, alpha);
            _active = MixTime > 0 && Math.Abs(_start - alpha) >= 0.1f;
            if (!_active) Track.Alpha = alpha;
            else if (!_isRunning) Run().Forget();
        }

        public void Stop() => _active = false;

        private static FrameAwait WaitFrame(int count) => Frame.Count(count);

        private async Task Run()
        {
            _isRunning = true;
            while (_active && _time < 1 && Track is { } track)
            {
                _time += Time.Delta / MixTime;
                track.Alpha = _start + Math.Clamp(_time, 0, 1) * (_end - _start);
                await WaitFrame(1);
            }
            if (Track is not null) Track.Alpha = _end;
            _isRunning = _active = false;
        }
    }
}

/// <summary>Asks for an animation on a track.</summary>
public sealed class SpineTrackModel
{
    /// <summary>Nothing and "&lt;none&gt;" stop the track.</summary>
    public string? Animation { get; set; }

    public int Track { get; set; }

    public bool Loop { get; set; }

    /// <summary>How far it covers the tracks below, 0 to 1.</summary>
    public float Blend { get; set; }

    /// <summary>Seconds, for one that is queued and for a stop.</summary>
    public float Delay { get; set; }

    /// <summary>Plays after what is on the track.</summary>
    public bool Queue { get; set; }

    /// <summary>Changes the loop and the weight of what plays, whatever its name.</summary>
    public bool UpdateOnly { get; set; }
}
