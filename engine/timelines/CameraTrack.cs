using System.Collections.Generic;
using System.Linq;

namespace Stage.Animation;

/// <summary>Says what the bound brain shows while one of its shots goes on. Shots that overlap blend.</summary>
public sealed class CameraTrack : TimelineTrack
{
    public List<Shot> Shots = [];

    private protected override IEnumerable<double> Ends => Shots.Select(shot => shot.End);

    internal override TrackRun Begin(TimelinePlayer player) => new Run(player, this);

    public sealed class Shot : Placed
    {
        /// <summary>A name among the player's bindings, or the path of an object below the player.</summary>
        public string Camera = "";
    }

    private sealed class Run : TrackRun
    {
        private readonly Shot[] _shots;

        public Run(TimelinePlayer player, CameraTrack track) : base(player, track)
        {
            _shots = [.. track.Shots.OrderBy(shot => shot.Start)];
            for (int i = 0; i < _shots.Length; i++)
            {
                if (Find(i) is not null) continue;
                Log.Error($"The track '{track.Name}' of '{player.Name}' finds no virtual camera '{_shots[i].Camera}'.");
            }
        }

        public override void GoTo(double from, double to) => Stay(to);

        /// <summary>The brain shows a shot for as long as it is asked to.</summary>
        public override void Stay(double time)
        {
            (int before, int now, float share) = Placed.At(_shots, time);
            if (now < 0 || !_shots[now].Has(time) || Find(now) is not { } camera) return;
            BoundObject?.Get<CameraBrain>()?.Take(before < 0 ? null : Find(before), camera, share);
        }

        private VirtualCamera? Find(int shot) => Player.Find<VirtualCamera>(_shots[shot].Camera);
    }
}
