using System;
using System.Collections.Generic;
using Stage;

namespace CV.Praxel;

/// <summary>Runs the transitions of a dialog, one operation at a time.</summary>
public class TransitionManager : ScriptBehaviour
{
    public List<DialogTransitionBase> Transitions = [];

    /// <summary>The names are in the events that stories hear.</summary>
    public enum TransitionState
    {
        lifecycle_hidden = 0,
        lifecycle_revealing = 1,
        revealed = 2,
        stack_hiding = 3,
        stack_hidden = 4,
        stack_revealing = 5,
        lifecycle_closing = 6,
        lifecycle_closed = 7,
    }

    [Authored(false)] public TransitionState CurrentTransitionState { get; set; }

    [Authored(false)] public TransitionState DesiredTransitionState { get; set; }

    /// <summary>False where there is nothing to do: then it doesn't call back, as below.</summary>
    public bool Reveal(Action? cb_) => throw new NotImplementedException("TransitionManager.Reveal is missing");

    public bool Close(Action? cb_) => throw new NotImplementedException("TransitionManager.Close is missing");

    /// <summary>Another dialog covers it.</summary>
    public bool StackHide(Action? cb_) => throw new NotImplementedException("TransitionManager.StackHide is missing");

    public void HideImmediate() => throw new NotImplementedException("TransitionManager.HideImmediate is missing");

    public void RevealImmediate() => throw new NotImplementedException("TransitionManager.RevealImmediate is missing");
}
