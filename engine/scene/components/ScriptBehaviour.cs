using System.Collections;

namespace Stage;

/// <summary>
/// The base of components that do something: frame hooks, routines, timed calls. All hooks run on the main thread, and an error
/// in one of them is logged without stopping the others.
/// </summary>
public abstract class ScriptBehaviour : Behaviour
{
    internal bool IsStarted { get; set; }

    /// <summary>Once in a life, before the first frame hook.</summary>
    protected virtual void WhenStarted()
    {
    }

    /// <summary>As often as fixed steps are due; <see cref="Time.Delta"/> is their length there.</summary>
    protected virtual void EachFixedStep()
    {
    }

    protected virtual void EachFrame()
    {
    }

    /// <summary>After all updates, tweens and animations of the frame.</summary>
    protected virtual void AfterFrame()
    {
    }

    protected virtual void WhenPaused(bool paused)
    {
    }

    protected virtual void WhenFocused(bool focused)
    {
    }

    protected virtual void WhenQuitting()
    {
    }

    /// <summary>
    /// Runs the steps up to their first wait before it returns. They end with the component, or when its object is deactivated,
    /// but go on while only the component is switched off.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Engine.Current.Routines.Start(this, steps);

    public void StopRoutine(Routine? routine) => Engine.Running?.Routines.Stop(routine);

    /// <summary>Stops all routines that the named method of this component made.</summary>
    public void StopRoutine(string method) => Engine.Running?.Routines.Stop(this, method);

    public void StopRoutines() => Engine.Running?.Routines.Stop(this);

    /// <summary>Calls a method of this component once, private ones too, after some scaled time.</summary>
    public void CallAfter(string method, float delay) => Engine.Current.TimedCalls.Add(this, method, delay, null);

    /// <summary>Goes on while the object is inactive; at most one call a frame.</summary>
    public void CallEvery(string method, float delay, float interval) => Engine.Current.TimedCalls.Add(this, method, delay, interval);

    /// <summary>Whether calls are due, of one method or of any.</summary>
    public bool HasCalls(string? method = null) => Engine.Running?.TimedCalls.Has(this, method) ?? false;

    public void CancelCalls(string? method = null) => Engine.Running?.TimedCalls.Cancel(this, method);

    internal void Call(Hooks hook, bool argument = false)
    {
        switch (hook)
        {
            case Hooks.WhenStarted: WhenStarted(); break;
            case Hooks.EachFixedStep: EachFixedStep(); break;
            case Hooks.EachFrame: EachFrame(); break;
            case Hooks.AfterFrame: AfterFrame(); break;
            case Hooks.WhenPaused: WhenPaused(argument); break;
            case Hooks.WhenFocused: WhenFocused(argument); break;
            case Hooks.WhenQuitting: WhenQuitting(); break;
        }
    }
}
