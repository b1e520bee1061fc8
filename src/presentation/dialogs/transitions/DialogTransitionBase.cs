using System;
using Stage;

namespace CV.Praxel;

/// <summary>Moves a part of a dialog while that comes and goes. Each operation calls back exactly once, with the transition itself.</summary>
public class DialogTransitionBase : ScriptBehaviour
{
    // The operations in which it takes part.
    public bool HandleOpen = true, HandleClose = true, HandleHide = true, HandleReshow = true;

    /// <summary>One that opens the dialog begins hidden.</summary>
    public void Initialize()
    {
        _Initialize();
        if (HandleOpen) HideImmediate();
    }

    protected virtual void _Initialize()
    {
    }

    public virtual void HideImmediate()
    {
    }

    public virtual void RevealImmediate()
    {
    }

    public virtual void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB_) => PostTransition(transitionCompleteCB_);

    public virtual void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB_) => PostTransition(transitionCompleteCB_);

    /// <summary>Another dialog covers it.</summary>
    public virtual void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB_) => PostTransition(transitionCompleteCB_);

    public virtual void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB_) => PostTransition(transitionCompleteCB_);

    protected void PostTransition(Action<DialogTransitionBase>? completeCB_) => completeCB_?.Invoke(this);
}
