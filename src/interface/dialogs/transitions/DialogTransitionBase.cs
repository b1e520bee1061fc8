using System;
using Stage;
using Stage.Tweens;

namespace CV.Praxel;

/// <summary>Moves a part of a dialog while that comes and goes. Each operation calls back exactly once, with the transition itself.</summary>
public class DialogTransitionBase : ScriptBehaviour
{
    private Tween _running;

    // The operations in which it takes part.
    public bool HandleOpen = true, HandleClose = true, HandleHide = true, HandleReshow = true;

    /// <summary>Prepares the transition. One that opens the dialog begins hidden.</summary>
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

    public virtual void TransitionOpen(Action<DialogTransitionBase>? transitionCompleteCB) => PostTransition(transitionCompleteCB);

    public virtual void TransitionClose(Action<DialogTransitionBase>? transitionCompleteCB) => PostTransition(transitionCompleteCB);

    /// <summary>Called when another dialog covers this one.</summary>
    public virtual void TransitionHide(Action<DialogTransitionBase>? transitionCompleteCB) => PostTransition(transitionCompleteCB);

    public virtual void TransitionReshow(Action<DialogTransitionBase>? transitionCompleteCB) => PostTransition(transitionCompleteCB);

    protected void PostTransition(Action<DialogTransitionBase>? completeCB) => completeCB?.Invoke(this);

    /// <summary>Ends what runs, where it stands and without its callback.</summary>
    protected void Stop() => _running.Kill();

    /// <summary>An empty sequence in the place of what runs. It is in real time: the story that opens the dialog may have stopped its own.</summary>
    protected Tween Restart()
    {
        Stop();
        return _running = Tween.Sequence().InRealTime();
    }
}
