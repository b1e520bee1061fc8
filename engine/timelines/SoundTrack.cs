/*
 * Posts the sound events that lie between two times, in order of time, as the run moves forward.
 */
using System.Collections.Generic;
using System.Linq;
using Stage.Sound;

namespace Stage.Animation;

/// <summary>Posts sound events on its object, or on the player's where none is bound.</summary>
public sealed class SoundTrack : TimelineTrack
{
    public List<Moment> Events = [];

    /// <summary>
    /// A moment counts as a point, so a sound's own length doesn't make the track longer.
    /// </summary>
    private protected override IEnumerable<double> Ends => Events.Select(moment => moment.Time);

    internal override TrackRun Begin(TimelinePlayer player) => new Run(player, this);

    [Authored]
    public sealed class Moment
    {
        public double Time;
        public string Event = "";
    }

    private sealed class Run(TimelinePlayer player, SoundTrack track) : TrackRun(player, track)
    {
        /// <summary>
        /// A sorted copy made as the run begins; changing the list later doesn't alter this run.
        /// </summary>
        private readonly Moment[] _moments = [.. track.Events.OrderBy(moment => moment.Time)];

        public override void GoTo(double from, double to)
        {
            foreach (Moment moment in _moments)
            {
                // Going backwards posts nothing, so a jump from 5 to 2 is silent.
                if (from <= to && Playhead.Passes(from, to, moment.Time))
                    Engine.Current.Sound.Post(SoundEngine.EventId(moment.Event), BoundObject ?? Player.SceneObject);
            }
        }
    }
}
