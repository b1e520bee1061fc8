using System;
using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>Movements, sounds and events of several objects over time.</summary>
public sealed class Timeline : DataAsset
{
    /// <summary>In the order in which they work.</summary>
    public List<TimelineTrack> Tracks = [];

    /// <summary>In seconds; where the file doesn't say it, until every track is through.</summary>
    [Authored]
    public double Duration
    {
        get => field > 0 ? field : Tracks.Select(track => track.End).DefaultIfEmpty().Max();
        set;
    }
}
