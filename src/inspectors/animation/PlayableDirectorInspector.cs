/*
 * Lets scripts read and steer a timeline player through a fixed table of members. The table
 * extends CommonMembers and works on Director, the inspected value cast back to its own type. Time
 * and speed are pairs of getter and setter over the live player, while bindings hands out a nested
 * inspector that looks up tracks by name and wraps each one's binding as a checked value.
 */
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Animation;

namespace CV.Praxel;

/// <summary>A timeline's player as scripts see it. While it doesn't play, its speed is 0 and can't be changed.</summary>
public sealed class PlayableDirectorInspector(TimelinePlayer? director) : BehaviourInspector(director)
{
    private static readonly ScriptMembers<PlayableDirectorInspector> _members = new ScriptMembers<PlayableDirectorInspector>(CommonMembers)
        .Value("game_object", it => it.Director is { IsAlive: true } director ? director.SceneObject : null)
        .Value("is_playing", it => it.Director is { IsAlive: true, State: PlayState.Playing })
        .Value("duration", it => it.Director is { IsAlive: true } director ? director.Duration : 0)
        .Kept("time", it => it.Director.Expose(director => director.Time, (director, time) => director.Time = time))
        .Kept("speed", it => it.Director.Expose(GetSpeed, SetSpeed))
        .Kept("bindings", it => new BindingsInspector(it.Director));

    protected override ScriptMembers Members => _members;

    private TimelinePlayer? Director => (TimelinePlayer?)Value;

    /// <summary>
    /// Needs a playing director with at least one root. Roots at speeds 1 and 2 read as 1, because
    /// only the first is asked.
    /// </summary>
    private static double GetSpeed(TimelinePlayer director) =>
        director is { State: PlayState.Playing, Roots: [var first, ..] } ? first.Speed : 0;

    private static void SetSpeed(TimelinePlayer director, double speed)
    {
        // Writes while stopped or paused are dropped, not remembered for the next start.
        if (director.State != PlayState.Playing) return;
        foreach (TimelineRoot root in director.Roots) root.Speed = speed;
    }

    /// <summary>The objects that the tracks of a timeline work on, by the names of the tracks.</summary>
    public sealed class BindingsInspector(TimelinePlayer? director) : IScriptInspectable
    {
        /// <summary>
        /// Filled on first request, so repeated lookups of a name share one value object.
        /// </summary>
        private readonly Dictionary<string, CheckedValue<EngineObject?>> _bindings = [];

        public bool ScriptTryGet(object? key, out object? result)
        {
            result = null;
            // This test also covers a null director, so Bind is reached only with one that exists.
            if (director?.Timeline is not { IsAlive: true } timeline || !ScriptConvert.TryConvert(key, out string? name) || name is null) return false;
            if (!_bindings.TryGetValue(name, out CheckedValue<EngineObject?>? binding))
            {
                // A name without a track may get one with another timeline.
                if (timeline.Tracks.FirstOrDefault(track => track.Name == name) is not { } track) return false;
                _bindings.Add(name, binding = Bind(track));
            }

            result = binding;
            return true;
        }

        private CheckedValue<EngineObject?> Bind(TimelineTrack track) => new(
            director,
            new GetterSetter<EngineObject?>(() => director!.GetBinding(track), bound => director!.SetBinding(track, bound), "UX", true));
    }
}
