using System;
using System.Collections;
using Stage.Physics;

namespace Stage;

/// <summary>
/// The base of components that do something: frame hooks, routines, timed calls. All of them run on the main thread, and an error
/// in one is logged without stopping the others.
/// </summary>
public abstract class ScriptBehaviour : Behaviour
{
    private const Hooks FrameHooks = Hooks.WhenStarted | Hooks.EachFixedStep | Hooks.EachFrame | Hooks.AfterFrame;

    private static int _turns;

    /// <summary>A number that is new at each enabling; 0 while disabled.</summary>
    internal int TurnNumber { get; private set; }

    internal bool IsStarted { get; private set; }

    /// <summary>How many of its routines run.</summary>
    internal int RoutineCount { get; set; }

    /// <summary>Once in a life, before the first frame hook.</summary>
    protected virtual void WhenStarted()
    {
    }

    /// <summary>As often as fixed steps are due, each <see cref="Time.FixedStep"/> long.</summary>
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

    /// <summary>The window was minimised, or came back.</summary>
    protected virtual void WhenPaused(bool paused)
    {
    }

    protected virtual void WhenFocused(bool focused)
    {
    }

    protected virtual void WhenQuitting()
    {
    }

    /// <summary>A collider of this object and one of another touch, and one of the two is a trigger.</summary>
    protected virtual void WhenTriggerEntered(Collider other)
    {
    }

    /// <summary>The two colliders touch no more: one of them has moved, or was disabled or destroyed.</summary>
    protected virtual void WhenTriggerLeft(Collider other)
    {
    }

    /// <summary>The object's particle system has stopped, and the last particle is gone. Only told where its stop action says so.</summary>
    protected virtual void WhenParticlesEnded()
    {
    }

    /// <summary>
    /// Runs the steps up to their first wait before it returns. They end with the component and when its object is deactivated, but
    /// go on while only the component is switched off.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Engine.Current.Routines.Start(this, steps);

    public void StopRoutine(Routine? routine) => Engine.Running?.Routines.Stop(routine);

    /// <summary>Stops all routines that the named method of this component made.</summary>
    public void StopRoutine(string method) => Engine.Running?.Routines.Stop(this, method);

    public void StopRoutines() => Engine.Running?.Routines.Stop(this);

    /// <summary>Calls a method of this component once, private ones too, after some scaled time.</summary>
    public void CallAfter(string method, float delay) => Engine.Current.TimedCalls.Add(this, method, delay, null);

    /// <summary>
    /// Calls a method of this component again and again, at most once a frame. That goes on while the object is inactive.
    /// </summary>
    public void CallEvery(string method, float delay, float interval) => Engine.Current.TimedCalls.Add(this, method, delay, interval);

    /// <summary>Whether calls are still to come, of one method or of any.</summary>
    public bool HasCalls(string? method = null) => Engine.Running?.TimedCalls.Has(this, method) ?? false;

    public void CancelCalls(string? method = null) => Engine.Running?.TimedCalls.Cancel(this, method);

    internal void Start()
    {
        IsStarted = true;
        Tell(Hooks.WhenStarted);
    }

    private protected override void Run(Hooks hook, object? argument)
    {
        switch (hook)
        {
            case Hooks.WhenStarted: WhenStarted(); break;
            case Hooks.WhenPaused: WhenPaused((bool)argument!); break;
            case Hooks.WhenFocused: WhenFocused((bool)argument!); break;
            case Hooks.WhenQuitting: WhenQuitting(); break;
            case Hooks.WhenTriggerEntered: WhenTriggerEntered((Collider)argument!); break;
            case Hooks.WhenTriggerLeft: WhenTriggerLeft((Collider)argument!); break;
            case Hooks.WhenParticlesEnded: WhenParticlesEnded(); break;
            default: base.Run(hook, argument); break;
        }
    }

    private protected override void SwitchOn()
    {
        TurnNumber = ++_turns;
        if (Kind.Has(FrameHooks)) Engine.Current.Updates.Add(this);
        base.SwitchOn();
    }

    private protected override void SwitchOff()
    {
        TurnNumber = 0;
        base.SwitchOff();
    }

    private protected override void WhenObjectRests()
    {
        if (RoutineCount > 0) StopRoutines();
    }

    internal readonly struct FixedStepHook : IFrameHook
    {
        public static Hooks Hook => Hooks.EachFixedStep;

        public static void Call(ScriptBehaviour component) => component.EachFixedStep();
    }

    internal readonly struct FrameHook : IFrameHook
    {
        public static Hooks Hook => Hooks.EachFrame;

        public static void Call(ScriptBehaviour component) => component.EachFrame();
    }

    internal readonly struct AfterFrameHook : IFrameHook
    {
        public static Hooks Hook => Hooks.AfterFrame;

        public static void Call(ScriptBehaviour component) => component.AfterFrame();
    }
}

/// <summary>Lower numbers start and run earlier in each frame; 0 without it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FrameOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
