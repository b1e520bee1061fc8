using System;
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

/// <summary>Something that a track does from one time to another.</summary>
[Authored]
public abstract class Placed
{
    public double Start;
    public double Duration;

    internal virtual double End => Start + Duration;

    internal bool Has(double time) => time >= Start && time < End;

    /// <summary>
    /// The latest of a sorted list that has begun, and the one before it where they overlap: for that time the earlier one gives way.
    /// </summary>
    internal static (int Before, int Now, float Share) At<T>(IReadOnlyList<T> items, double time) where T : Placed
    {
        int now = items.Count - 1;
        while (now >= 0 && items[now].Start > time) now--;
        if (now < 1 || !items[now - 1].Has(time)) return (-1, now, 1);
        return (now - 1, now, (float)((time - items[now].Start) / Math.Max(items[now - 1].End - items[now].Start, double.Epsilon)));
    }
}
