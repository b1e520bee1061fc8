using System;
using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>Plays a timeline on the objects that are bound to its tracks.</summary>
public sealed class TimelinePlayer : Behaviour, IMover
{
    /// <summary>By the names of tracks; also virtual cameras by the names that shots give them.</summary>
    [Authored]
    private Dictionary<string, EngineObject?> _bindings = [];

    private readonly Dictionary<TimelineTrack, EngineObject?> _bound = [];
    private TimelineRoot[] _roots = [];
    private double _startTime;

    /// <summary>Raised once for each run, however it ends.</summary>
    public event Action<TimelinePlayer>? Stopped;

    [Authored]
    public Timeline? Timeline { get => IsAlive ? field : null; set; }

    /// <summary>Whether it begins when it is switched on.</summary>
    [Authored]
    public bool PlayAutomatically { get; set; } = true;

    /// <summary>Whether it goes on while scaled time stands.</summary>
    [Authored]
    public bool RunsInRealTime { get; set; }

    public PlayState State { get; private set; }

    /// <summary>In seconds. Set while it doesn't play, it says where it will begin.</summary>
    public double Time
    {
        get => !IsAlive ? 0 : _roots.Length > 0 ? _roots[0].Time : _startTime;
        set
        {
            _startTime = Math.Max(value, 0);
            foreach (TimelineRoot root in _roots) root.Jump(_startTime);
        }
    }

    public double Duration => Timeline?.Duration ?? 0;

    /// <summary>One, unless the file groups its tracks; none while it is stopped.</summary>
    public IReadOnlyList<TimelineRoot> Roots => _roots;

    /// <summary>Begins, or goes on after a pause.</summary>
    public void Play()
    {
        if (State == PlayState.Playing || Timeline is not { } timeline) return;
        if (!IsActiveAndEnabled)
        {
            Log.Warning($"The timeline of '{Name}' can't play while it is switched off.");
            return;
        }

        if (State == PlayState.Stopped)
            _roots = [.. timeline.Tracks.GroupBy(track => track.Group).Select(group => new TimelineRoot(this, _startTime, group))];
        State = PlayState.Playing;
    }

    public void Pause()
    {
        if (State == PlayState.Playing) State = PlayState.Paused;
    }

    /// <summary>Goes back to the beginning. What the tracks have done stays.</summary>
    public void Stop()
    {
        if (State == PlayState.Stopped) return;
        TimelineRoot[] roots = _roots;
        (State, _roots, _startTime) = (PlayState.Stopped, [], 0);
        foreach (TimelineRoot root in roots) root.End();
        Guarded.Raise(Stopped, this);
    }

    /// <summary>The object that the track works on: the one that was set here, or else the scene's.</summary>
    public EngineObject? GetBinding(TimelineTrack? track)
    {
        if (track is null || !IsAlive) return null;
        return _bound.TryGetValue(track, out EngineObject? bound) ? bound : _bindings.GetValueOrDefault(track.Name);
    }

    public void SetBinding(TimelineTrack? track, EngineObject? target)
    {
        if (track is not null && IsAlive) _bound[track] = target;
    }

    public void ClearBinding(TimelineTrack? track) => SetBinding(track, null);

    /// <summary>A component that a track asks for by name: on a bound object, or on one below this player.</summary>
    internal T? Find<T>(string name) where T : Component
    {
        EngineObject? found = _bindings.GetValueOrDefault(name) ?? Transform.Find(name);
        return found as T ?? (found as SceneObject ?? (found as Component)?.SceneObject)?.Get<T>();
    }

    void IMover.Move()
    {
        TimelineRoot[] roots = _roots;
        if (State != PlayState.Playing)
        {
            foreach (TimelineRoot root in roots) root.Stay();
            return;
        }

        double duration = Duration;
        bool isOver = true;
        foreach (TimelineRoot root in roots)
        {
            root.Advance(RunsInRealTime ? Stage.Time.RealDelta : Stage.Time.Delta, duration);
            isOver &= root.Time >= duration;
        }

        if (isOver && _roots == roots) Stop();
    }

    protected override void WhenEnabled()
    {
        Engine.Current.Movers.Add(MoveOrder.Timelines, this);
        if (PlayAutomatically) Play();
    }

    protected override void WhenDisabled()
    {
        Engine.Current.Movers.Remove(MoveOrder.Timelines, this);
        Stop();
    }
}

public enum PlayState
{
    Stopped,
    Paused,
    Playing,
}
