/*
 * Sends the markers that lie between two times to the bound object, in order of time, as the run
 * moves forward.
 */
using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>Calls methods of its object, or of the player's where none is bound.</summary>
public sealed class MarkerTrack : TimelineTrack
{
    public List<ClipEvent> Markers = [];

    private protected override IEnumerable<double> Ends => Markers.Select(marker => marker.Time);

    internal override TrackRun Begin(TimelinePlayer player) => new Run(player, this);

    private sealed class Run(TimelinePlayer player, MarkerTrack track) : TrackRun(player, track)
    {
        /// <summary>
        /// Sorted once as the run begins, so markers added to the list later wait for the next run;
        /// those of equal time keep their order.
        /// </summary>
        private readonly ClipEvent[] _markers = [.. track.Markers.OrderBy(marker => marker.Time)];

        public override void GoTo(double from, double to)
        {
            foreach (ClipEvent marker in _markers)
            {
                // Going backwards sends nothing.
                if (from <= to && Playhead.Passes(from, to, marker.Time)) marker.Send(BoundObject ?? Player.SceneObject);
            }
        }
    }
}
