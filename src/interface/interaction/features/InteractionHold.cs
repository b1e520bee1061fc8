/*
 * Connects holds on the object to its animator and to authored events. WhenWoken does all the
 * wiring once: it hands over the records, passes the repeat rate to the handler and binds the
 * animator features, after which the handler's phases drive everything.
 */
using System;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>The object can be held. Offered to stories.</summary>
public class InteractionHold : InteractionFeature<InteractionHold.AnimationFeatures, InteractionHold.UXEvent, InteractionHold.OnPair>
{
    /// <summary>Seconds after which a hold is reported again.</summary>
    [Authored]
    public float HoldRepeatRate { get; set; } = 1;

    protected override void WhenWoken()
    {
        TakeRecords(Interactions.Hold);
        // The floor keeps the interval above zero: 0 or -1 becomes 0.01 seconds, while 1 stays 1.
        // The property takes the same value, so it agrees with the handler.
        InteractionHandler!.HoldRepeatRate = HoldRepeatRate = MathF.Max(HoldRepeatRate, 0.01f);

        // Idle is listed as well, so that the value is worked out again after the hold and falls
        // back to false.
        BindAnimation(AnimationFeatures.Hold, static handler => Boxed.Of(handler.CurrentInteraction == Interactions.Hold),
            (Interactions.Hold, null), (Interactions.Idle, null));
        BindAnimation(AnimationFeatures.OnHoldStart, On, (Interactions.Hold, InteractionPhase.Start));
        BindAnimation(AnimationFeatures.OnHoldWhile, On, (Interactions.Hold, InteractionPhase.While));
        BindAnimation(AnimationFeatures.OnHoldCancel, On, (Interactions.Hold, InteractionPhase.Cancel));
        BindAnimation(AnimationFeatures.OnHoldEnd, On, (Interactions.Hold, InteractionPhase.End));
        // Refreshed in all phases of a hold, and once more when Idle starts, to pick up the count
        // left then.
        BindAnimation(AnimationFeatures.HoldCount, static handler => Boxed.Of(handler.Count),
            (Interactions.Hold, null), (Interactions.Idle, InteractionPhase.Start));
    }

    /// <inheritdoc cref="InteractionTap.AnimationFeatures"/>
    [Flags]
    public enum AnimationFeatures
    {
        None = 0,
        Hold = 1,
        OnHoldStart = 2,
        OnHoldWhile = 4,
        OnHoldCancel = 8,
        OnHoldEnd = 16,
        HoldCount = 32,
    }

    public class UXEvent : InteractionEventBase
    {
        public string EventName = "";

        public override void Invoke(InteractionHandler handler) => handler.PublishEvent(EventName, "count", handler.Count);
    }

    public class OnPair : InteractionEventBase
    {
        public SceneEvent OnEvent = new();

        public override void Invoke(InteractionHandler handler) => OnEvent.Raise();
    }
}
