using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Stage;

namespace CV.Praxel;

/// <summary>
/// Runs the transitions of a dialog, one operation at a time. What is asked for meanwhile waits, and takes the place of what waited before.
/// </summary>
public class TransitionManager : ScriptBehaviour
{
    private static readonly string[] _completed = MakeNames("transition_complete_"), _started = MakeNames("transition_started_");

    /// <summary>The transitions that the manager runs: all below it, unless a template names them.</summary>
    public List<DialogTransitionBase> Transitions = [];

    /// <summary>The transitions that still have to end. The manager itself stands in where none takes part.</summary>
    private readonly List<object> _awaited = [];

    private DialogBase? _dialog;
    private bool _isInitialized;
    private Action? _whenComplete, _whenDesiredComplete;

    /// <summary>Begins one operation on a component, which calls back when it is through.</summary>
    public delegate void TransitionEventHandler(Action<DialogTransitionBase> transitionCompleteCB);

    // The operations of those that take part.
    public event TransitionEventHandler? OnOpen;

    public event TransitionEventHandler? OnClose;

    public event TransitionEventHandler? OnStackHidden;

    public event TransitionEventHandler? OnStackReveal;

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

    /// <summary>Stories hear of each change: that what was is over, and that something begins.</summary>
    [Authored(false)]
    public TransitionState CurrentTransitionState
    {
        get;
        set
        {
            Publish(_completed[(int)field]);
            field = value;
            Publish(_started[(int)value]);
        }
    }

    /// <summary>The state that the transitions lead to.</summary>
    [Authored(false)] public TransitionState DesiredTransitionState { get; set; }

    /// <summary>False where there is nothing to do: then it doesn't call back, as below.</summary>
    public bool Reveal(Action? cb)
    {
        Initialize();
        return CurrentTransitionState switch
        {
            TransitionState.lifecycle_hidden => Run(OnOpen, cb, TransitionState.lifecycle_revealing, TransitionState.revealed),
            TransitionState.lifecycle_revealing or TransitionState.revealed or TransitionState.stack_revealing =>
                Stay(TransitionState.revealed, cb),
            _ => Run(OnStackReveal, cb, TransitionState.stack_revealing, TransitionState.revealed),
        };
    }

    public bool Close(Action? cb)
    {
        Initialize();
        return CurrentTransitionState is TransitionState.lifecycle_closing or TransitionState.lifecycle_closed
            ? Stay(TransitionState.lifecycle_closed, cb)
            : Run(OnClose, cb, TransitionState.lifecycle_closing, TransitionState.lifecycle_closed);
    }

    /// <summary>Called when another dialog covers this one.</summary>
    public bool StackHide(Action? cb)
    {
        Initialize();
        return CurrentTransitionState is TransitionState.stack_hiding or TransitionState.stack_hidden
            ? Stay(TransitionState.stack_hidden, cb)
            : Run(OnStackHidden, cb, TransitionState.stack_hiding, TransitionState.stack_hidden);
    }

    /// <summary>
    /// Hides the dialog at once. Transitions that run or wait end without their callbacks, as in <see cref="RevealImmediate"/>.
    /// </summary>
    public void HideImmediate()
    {
        Jump(TransitionState.lifecycle_hidden);
        foreach (DialogTransitionBase transition in Transitions.OfType<DialogTransitionBase>()) transition.HideImmediate();
    }

    public void RevealImmediate()
    {
        Jump(TransitionState.revealed);
        foreach (DialogTransitionBase transition in Transitions.OfType<DialogTransitionBase>()) transition.RevealImmediate();
    }

    /// <summary>Prepares the transitions, once.</summary>
    public void Initialize()
    {
        if (_isInitialized) return;
        _isInitialized = true;
        _dialog = SceneObject.Get<DialogBase>();
        if (Transitions.Count == 0) FindTransitions();
        foreach (DialogTransitionBase? transition in Transitions)
        {
            if (transition is null)
            {
                Log.Error($"The transition manager of '{Name}' has a null transition.");
                continue;
            }

            if (transition.HandleOpen) OnOpen += transition.TransitionOpen;
            if (transition.HandleClose) OnClose += transition.TransitionClose;
            if (transition.HandleHide) OnStackHidden += transition.TransitionHide;
            if (transition.HandleReshow) OnStackReveal += transition.TransitionReshow;
            try
            {
                transition.Initialize();
            }
            catch
            {
                Log.Error($"The transition {transition.GetType().Name} of '{transition.Name}' can't be initialized.");
                throw;
            }
        }
    }

    /// <summary>Takes all that lie below, but for those of another manager.</summary>
    public void FindTransitions()
    {
        Transitions.Clear();
        SceneObject.GetAllBelow(Transitions, includeInactive: true);
        Transitions.RemoveAll(transition =>
            (transition.SceneObject.Get<TransitionManager>() ?? transition.FindInAncestors<TransitionManager>()) != this);
    }

    protected override void WhenWoken() => Initialize();

    private static string[] MakeNames(string prefix) => [.. Enum.GetNames<TransitionState>().Select(name => prefix + name)];

    private void Publish(string name)
    {
        if (GameManager.UX?.Manager is { } manager) Guarded.Run(() => manager.Publish(new NamedEvent(name, (Dictionary<string, object?>?)null), _dialog));
    }

    /// <summary>
    /// Keeps the dialog where it is or goes to, and drops a change that waits, since it would undo that. True if the callback comes at the
    /// end.
    /// </summary>
    private bool Stay(TransitionState end, Action? callback)
    {
        if (DesiredTransitionState == end) return false;
        DesiredTransitionState = end;
        _whenDesiredComplete = null;
        if (_awaited.Count == 0) return false;
        _whenComplete += callback;
        return true;
    }

    private bool Run(TransitionEventHandler? handler, Action? callback, TransitionState progress, TransitionState end)
    {
        (DesiredTransitionState, _whenDesiredComplete) = (end, callback);
        if (_awaited.Count > 0) return true;
        CurrentTransitionState = progress;
        _whenComplete = () => CurrentTransitionState = end;
        _whenComplete += callback;
        if (handler is null)
        {
            _awaited.Add(this);
            Complete(this);
            return true;
        }

        TransitionEventHandler[] operations = [.. Delegate.EnumerateInvocationList(handler)];
        foreach (TransitionEventHandler operation in operations) _awaited.Add(operation.Target ?? operation);
        foreach (TransitionEventHandler operation in operations)
        {
            try
            {
                operation(Complete);
            }
            catch (Exception error)
            {
                // The dialog goes on without it.
                Log.Exception(error);
                if (_awaited.Contains(operation.Target ?? operation)) Complete(operation.Target ?? operation);
            }
        }

        return true;
    }

    private void Complete(object transition)
    {
        if (!_awaited.Remove(transition))
            Log.Error($"SingleTransitionCompleted failed to remove awaited transition: {Name}, {transition.GetType().Name}");
        if (_awaited.Count > 0) return;
        Action? whenComplete = _whenComplete;
        _whenComplete = null;
        Guarded.Raise(whenComplete);
        if (!IsAlive || CurrentTransitionState == DesiredTransitionState || _awaited.Count > 0) return;
        Action? next = _whenDesiredComplete;
        _ = DesiredTransitionState switch
        {
            TransitionState.revealed => Reveal(next),
            TransitionState.stack_hidden => StackHide(next),
            TransitionState.lifecycle_closed => Close(next),
            _ => false,
        };
    }

    private void Jump(TransitionState state)
    {
        Initialize();
        _whenComplete = _whenDesiredComplete = null;
        _awaited.Clear();
        CurrentTransitionState = DesiredTransitionState = state;
    }
}
