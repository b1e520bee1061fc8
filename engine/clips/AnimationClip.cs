using System;
using System.Collections.Generic;
using Stage.Tweens;

namespace Stage.Animation;

/// <summary>Values of named objects over time, and calls on the way.</summary>
public sealed class AnimationClip : DataAsset, IReadFromData
{
    [Authored]
    private Dictionary<string, Curve> _curves = [];

    [Authored]
    private List<ClipEvent> _events = [];

    private readonly List<Track> _tracks = [];
    private double _lastMoment;

    /// <summary>Up to the last key or event, where nothing else is said.</summary>
    [Authored]
    public double Length
    {
        get => !IsAlive ? 0 : field > 0 ? field : _lastMoment;
        set;
    }

    [Authored]
    public WrapMode WrapMode { get; set; }

    /// <summary>By time.</summary>
    public IReadOnlyList<ClipEvent> Events => _events;

    internal List<Track> Tracks => _tracks;

    /// <summary>
    /// Lets a curve move something: "Body/Arm:localRotation.z" is one number of a property of the object "Body/Arm". Without its last
    /// part all numbers of the property follow the curve; without an object it belongs to the one that plays the clip.
    /// </summary>
    public void Add(string target, Curve curve)
    {
        _curves[target] = curve;
        AddTrack(target, curve);
    }

    /// <summary>Turns an object by the four numbers of a quaternion, which needn't have a length of 1.</summary>
    internal void AddTurn(string path, ReadOnlySpan<Curve> numbers)
    {
        var track = new Track(path, Properties.Find("localRotation")!) { IsQuaternion = true };
        for (int i = 0; i < numbers.Length; i++) track.Set(i, numbers[i]);
        _tracks.Add(track);
        _lastMoment = Math.Max(_lastMoment, numbers[0][^1].Time);
    }

    public void Add(ClipEvent moment)
    {
        int index = _events.Count;
        while (index > 0 && _events[index - 1].Time > moment.Time) index--;
        _events.Insert(index, moment);
        _lastMoment = Math.Max(_lastMoment, moment.Time);
    }

    void IReadFromData.WhenRead()
    {
        foreach ((string target, Curve curve) in _curves) AddTrack(target, curve);
        ClipEvent[] events = [.. _events];
        _events.Clear();
        foreach (ClipEvent moment in events) Add(moment);
    }

    private void AddTrack(string target, Curve curve)
    {
        int colon = target.LastIndexOf(':'), dot = target.IndexOf('.', colon + 1);
        string path = target[..Math.Max(colon, 0)], name = target[(colon + 1)..(dot < 0 ? target.Length : dot)];
        int part = dot < 0 ? Track.AllParts : Track.Part(target.AsSpan(dot + 1));
        if (Properties.Find(name) is not { } property || part == Track.NoPart)
        {
            Log.Error($"The clip '{Name}' can't move '{target}': there is no such property.");
            return;
        }

        Track? track = _tracks.Find(track => track.Path == path && track.Property == property);
        if (track is null) _tracks.Add(track = new Track(path, property));
        track.Set(part, curve);
        if (curve.Count > 0) _lastMoment = Math.Max(_lastMoment, curve[^1].Time);
    }
}

/// <summary>The behaviour of a clip at its end.</summary>
public enum WrapMode
{
    /// <summary>Once.</summary>
    Default = 0,
    Once = 1,
    Clamp = Once,
    Loop = 2,
    PingPong = 4,
    /// <summary>Holds the last frame, and its time goes on.</summary>
    ClampForever = 8,
}
