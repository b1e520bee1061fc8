/*
 * Reports swipes by comparing the handler's NetDelta with an authored direction. WhenWoken copies
 * the feature's tolerance into the records, because UXEvent.Invoke does the angle test by itself
 * and has no link back to the feature. OnPair inherits from UXEvent but overrides Invoke, and so
 * skips that test.
 */
using System;
using System.Numerics;
using Stage;

namespace CV.Praxel;

/// <summary>The object can be swiped, with events for each direction. Offered to stories.</summary>
public class InteractionSwipe : InteractionFeature<InteractionSwipe.AnimationFeatures, InteractionSwipe.UXEvent, InteractionSwipe.OnPair>
{
    /// <summary>How many degrees a swipe may be off its direction.</summary>
    [Authored]
    public float AngleForgiveness { get; set; } = 22.5f;

    protected override void WhenWoken()
    {
        // Both lists fit in one span because OnPair is a UXEvent. The records are classes, so the
        // tolerance is set on the authored objects themselves.
        foreach (UXEvent record in (ReadOnlySpan<UXEvent>)[.. UXEvents, .. OnEngineEvents]) record.AngleForgiveness = AngleForgiveness;
        TakeRecords(Interactions.Swipe);
        BindAnimation(AnimationFeatures.OnSwipe, On, (Interactions.Swipe, InteractionPhase.Start));
    }

    /// <summary>Y grows upwards. There is none for any direction.</summary>
    public static Vector2 DirectionOf(Direction direction) => direction switch
    {
        Direction.Up => new(0, 1),
        Direction.Down => new(0, -1),
        Direction.Left => new(-1, 0),
        Direction.Right => new(1, 0),
        Direction.UpRight => new(1, 1),
        Direction.DownRight => new(1, -1),
        Direction.UpLeft => new(-1, 1),
        Direction.DownLeft => new(-1, -1),
        _ => default,
    };

    /// <inheritdoc cref="InteractionTap.AnimationFeatures"/>
    [Flags]
    public enum AnimationFeatures
    {
        None = 0,
        OnSwipe = 1,
    }

    public enum Direction
    {
        Any = 0,
        Up = 1,
        Down = 2,
        Left = 3,
        Right = 4,
        UpRight = 5,
        DownRight = 6,
        UpLeft = 7,
        DownLeft = 8,
    }

    public class UXEvent : InteractionEventBase
    {
        public Direction Direction;
        public string EventName = "";

        /// <summary>The feature's.</summary>
        [Authored(false)]
        public float AngleForgiveness;

        public override void Invoke(InteractionHandler handler)
        {
            Vector2 delta = handler.NetDelta;
            if (Direction == Direction.Any)
            {
                handler.PublishEvent(EventName, "direction", "Any", "delta", delta);
                return;
            }

            // With 22.5 degrees, a delta of (100, 20) lies 11.3 degrees from Right and is
            // published there, but 33.7 from UpRight and is not. Neighbouring directions are 45
            // degrees apart, so a larger tolerance lets one swipe satisfy two of them.
            float angle = AngleBetween(DirectionOf(Direction), delta);
            if (angle < AngleForgiveness)
                handler.PublishEvent(EventName, "direction", Direction.ToString(), "delta", delta, "angle_from_target", angle);
        }

        private static float AngleBetween(Vector2 a, Vector2 b)
        {
            // One root gives the product of both lengths: for (1, 1) and (100, 20) it is the root
            // of 2 * 10400, about 144.2. The dot product 120 divided by that is 0.832, or 33.7
            // degrees.
            double lengths = Math.Sqrt((double)a.LengthSquared() * b.LengthSquared());
            // A delta of zero length has no angle and gives 0 instead of a division by zero. The
            // clamp matters because rounding can push the quotient just past 1, where Acos returns
            // NaN.
            return lengths < 1e-15 ? 0 : (float)(Math.Acos(Math.Clamp(Vector2.Dot(a, b) / lengths, -1, 1)) * (180 / Math.PI));
        }
    }

    /// <summary>Calls with the way of the swipe, whatever its direction.</summary>
    public class OnPair : UXEvent
    {
        public SceneEvent<Vector2> OnEvent = new();

        public override void Invoke(InteractionHandler handler) => OnEvent.Raise(handler.NetDelta);
    }
}
