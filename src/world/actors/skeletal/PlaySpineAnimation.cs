/*
 * Evaluates its expressions against the script context each time it is executed, and sends the
 * results as one SpineTrackModel to the actor that Controller yields.
 */
using System;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;

namespace CV.Spine;

/// <summary>Plays an animation of a skeletal actor: on the lowest track and again and again, if nothing else is said.</summary>
public class PlaySpineAnimation : Effect
{
    /// <summary>The actor. Its scene object will do, too.</summary>
    public Expression? Controller;

    public Expression? Animation, Track, Loop, Blend, Delay, Queue;

    /// <summary>
    /// Ties each stored name to its field by reference; a new expression needs an entry here to be
    /// among the stored members.
    /// </summary>
    public static new readonly StoredMembers<PlaySpineAnimation> Stored = new(Effect.Stored)
    {
        { "Animation", effect => ref effect.Animation },
        { "Blend", effect => ref effect.Blend },
        { "Controller", effect => ref effect.Controller },
        { "Delay", effect => ref effect.Delay },
        { "Loop", effect => ref effect.Loop },
        { "Queue", effect => ref effect.Queue },
        { "Track", effect => ref effect.Track },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context)
    {
        base.Execute(context);
        if (Controller.EvaluateAs<ActorControllerSpine>(context) is not { IsAlive: true } actor)
        {
            // Only an OptionalExpression may come to nothing: it skips the effect with a warning,
            // while any other stops with an exception.
            if (Controller is not OptionalExpression) throw new InvalidOperationException($"Unable to find controller: {Controller}");
            Log.Warning("Missing controller.");
            return;
        }
        // With only Animation given as "walk", this asks for track 0, looping, blend 1, no delay
        // and no queueing.
        actor.PlayAnimation(new SpineTrackModel
        {
            Animation = Animation.EvaluateAs(context, "") ?? "",
            Track = Track.EvaluateAs(context, 0),
            Loop = Loop.EvaluateAs(context, true),
            Blend = Blend.EvaluateAs(context, 1f),
            Delay = Delay.EvaluateAs(context, 0f),
            Queue = Queue.EvaluateAs(context, false),
        });
    }
}
