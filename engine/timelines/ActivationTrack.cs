/*
 * Switches the bound object on or off by asking the spans about the time that is reached, whatever
 * time it came from.
 */
using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>Switches its object on for some times, and off between them.</summary>
public sealed class ActivationTrack : TimelineTrack
{
    public List<Span> Active = [];

    /// <summary>
    /// A span without a duration counts only up to its start.
    /// </summary>
    private protected override IEnumerable<double> Ends => Active.Select(span => span.Start + (span.Duration ?? 0));

    internal override TrackRun Begin(TimelinePlayer player) => new Run(player, this);

    [Authored]
    public sealed class Span
    {
        public double Start;

        /// <summary>Without one the object stays on.</summary>
        public double? Duration;

        /// <summary>
        /// Start belongs to the span, its end doesn't: from 2 for 3 seconds is on at 2 and off at
        /// 5. Without a duration the comparison with null is false, so the span never ends.
        /// </summary>
        internal bool Has(double time) => time >= Start && !(time >= Start + Duration);
    }

    private sealed class Run(TimelinePlayer player, ActivationTrack track) : TrackRun(player, track)
    {
        public override void GoTo(double from, double to)
        {
            bool isActive = false;
            foreach (Span span in track.Active) isActive |= span.Has(to);
            BoundObject?.SetActive(isActive);
        }
    }
}
