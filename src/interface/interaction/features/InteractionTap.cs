/*
 * Reports taps, and the end of a run of taps, to the animator and to authored events. WhenWoken
 * translates the records' phases, passes DiscreteMultiTap to the handler and binds the features.
 * Count and EndCount share _multiTapCountInternal: the first stores the handler's count at a tap,
 * the second compares it when Idle starts to tell whether the run is over.
 */
using System;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>The object can be tapped.</summary>
public class InteractionTap : InteractionFeature<InteractionTap.AnimationFeatures, InteractionTap.UXEvent, InteractionTap.OnPair>
{
    /// <summary>The taps that were seen last. They are over when the handler has counted less.</summary>
    private int _multiTapCountInternal;

    /// <summary>Whether taps in a row are reported once, with their number.</summary>
    [Authored]
    public bool DiscreteMultiTap { get; set; }

    protected override void WhenWoken()
    {
        // Must come before TakeRecords, so that the records are handed over with the handler's
        // phase already set.
        foreach (UXEvent record in UXEvents) record.IPhase = PhaseOf(record.Phase);
        foreach (OnPair record in OnEngineEvents) record.IPhase = PhaseOf(record.Phase);
        TakeRecords(Interactions.Tap);
        InteractionHandler!.DiscreteMultiTap = DiscreteMultiTap;

        BindAnimation(AnimationFeatures.Pressed, static handler => Boxed.Of(handler.Pressed), (Interactions.Tap, null));
        BindAnimation(AnimationFeatures.OnPress, On, (Interactions.Tap, InteractionPhase.Start));
        BindAnimation(AnimationFeatures.OnTap, Count, (Interactions.Tap, InteractionPhase.Success));
        BindAnimation(AnimationFeatures.OnTapCancel, On, (Interactions.Tap, InteractionPhase.Cancel));
        BindAnimation(AnimationFeatures.OnTapEnd, Count, (Interactions.Tap, InteractionPhase.End));
        BindAnimation(AnimationFeatures.OnMultiTapEnd, EndCount, (Interactions.Idle, InteractionPhase.Start));
        // Read at a tap for the new number, and at the start of Idle to follow the handler's count
        // back down.
        BindAnimation(AnimationFeatures.MultiTapCount, static handler => Boxed.Of(handler.Count),
            (Interactions.Tap, InteractionPhase.Success), (Interactions.Idle, InteractionPhase.Start));
    }

    private static InteractionPhase PhaseOf(TouchPhases phase) => phase switch
    {
        TouchPhases.Press => InteractionPhase.Start,
        TouchPhases.Tap => InteractionPhase.Success,
        TouchPhases.Cancel => InteractionPhase.Cancel,
        _ => InteractionPhase.End,
    };

    /// <summary>
    /// Serves both OnTap and OnTapEnd; the animator value is constant, and storing the count is
    /// what EndCount depends on.
    /// </summary>
    private object Count(InteractionHandler handler)
    {
        _multiTapCountInternal = handler.Count;
        return Boxed.True;
    }

    /// <summary>
    /// After two taps the stored count is 2. If Idle starts while the handler still counts 2,
    /// another tap may follow and null is returned; if it counts 0, the run is over and True is
    /// returned.
    /// </summary>
    private object? EndCount(InteractionHandler handler)
    {
        if (handler.Count >= _multiTapCountInternal) return null;
        // Makes a run end once: at the next Idle, 0 >= 0 gives null until another tap is stored.
        _multiTapCountInternal = 0;
        return Boxed.True;
    }

    /// <summary>Each sets the animator's parameter of the same name.</summary>
    [Flags]
    public enum AnimationFeatures
    {
        None = 0,
        Pressed = 1,
        OnPress = 2,
        OnTap = 4,
        OnTapCancel = 8,
        OnTapEnd = 16,
        /// <summary>No other tap can follow. Needs one of the two that report taps.</summary>
        OnMultiTapEnd = 32,
        MultiTapCount = 64,
    }

    public enum TouchPhases
    {
        Press = 0,
        Tap = 1,
        Cancel = 2,
        End = 3,
    }

    public class UXEvent : InteractionEventBase
    {
        public TouchPhases Phase = TouchPhases.Tap;
        public string EventName = "";

        public override void Invoke(InteractionHandler handler) => handler.PublishEvent(EventName, "count", handler.Count);
    }

    public class OnPair : InteractionEventBase
    {
        /// <summary>
        /// Starts as Press, the zero value, whereas a UXEvent starts as Tap.
        /// </summary>
        public TouchPhases Phase;
        public SceneEvent OnEvent = new();

        public override void Invoke(InteractionHandler handler) => OnEvent.Raise();
    }
}
