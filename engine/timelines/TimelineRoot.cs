using System;
using System.Linq;

namespace Stage.Animation;

/// <summary>The tracks of a timeline that go together, while a player plays them.</summary>
public sealed class TimelineRoot
{
    private readonly TrackRun[] _runs;

    /// <summary>The time was just set: the next picture shows exactly that.</summary>
    private bool _stands = true;

    internal TimelineRoot(TimelinePlayer player, double time, IGrouping<string, TimelineTrack> tracks) =>
        (Time, _runs) = (time, [.. tracks.Select(track => track.Begin(player))]);

    public double Speed { get; set; } = 1;

    internal double Time { get; private set; }

    internal void Jump(double time) => (Time, _stands) = (time, true);

    internal void Advance(double seconds, double duration)
    {
        double from = Time, to = _stands ? from : Math.Clamp(from + seconds * Speed, 0, duration);
        if (from == to && !_stands)
        {
            Stay();
            return;
        }

        (Time, _stands) = (to, false);
        foreach (TrackRun run in _runs) Guarded.Run(static step => step.run.GoTo(step.from, step.to), (run, from, to));
    }

    internal void Stay()
    {
        foreach (TrackRun run in _runs) Guarded.Run(static step => step.run.Stay(step.Time), (run, Time));
    }

    internal void End()
    {
        foreach (TrackRun run in _runs) Guarded.Run(run.End);
    }
}
