using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>A part of a timeline that does something to one object. Players say which: their bindings belong to the track.</summary>
[Authored]
public abstract class TimelineTrack
{
    public string Name = "";

    /// <summary>Tracks of different groups can go at different speeds.</summary>
    public string Group = "";

    /// <summary>Until when it has something to do.</summary>
    internal double End => Ends.DefaultIfEmpty().Max();

    private protected abstract IEnumerable<double> Ends { get; }

    internal abstract TrackRun Begin(TimelinePlayer player);
}
